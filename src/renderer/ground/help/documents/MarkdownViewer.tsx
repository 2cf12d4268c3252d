import { Suspense } from 'react';
import { Loading } from '@/components/query-state/Loading';
import { createCodeLoader } from '../../navigation/code-loader';
import { lazyPage } from '../../navigation/lazy-page';
import type { MarkdownViewerProps } from './markdown-viewer-props';

/** The typesetter is heavy, so it comes with the first document that somebody reads, or is about to open. */
export const loadTypesetter = createCodeLoader(() => import('./MarkdownArticle'));

const MarkdownArticle = lazyPage(loadTypesetter, 'default');

export function MarkdownViewer(props: MarkdownViewerProps) {
  if (!props.content) return null;
  return (
    <Suspense fallback={<Loading className="h-24" />}>
      <MarkdownArticle {...props} />
    </Suspense>
  );
}
