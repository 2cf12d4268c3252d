import { lazy, Suspense } from 'react';
import { Loading } from '@/components/query-state/Loading';
import type { MarkdownViewerProps } from './markdown-viewer-props';

/** The typesetter is heavy, so it comes with the first document that somebody reads, or is about to open. */
export const loadTypesetter = () => import('./MarkdownArticle');

const MarkdownArticle = lazy(loadTypesetter);

export function MarkdownViewer(props: MarkdownViewerProps) {
  if (!props.content) return null;
  return (
    <Suspense fallback={<Loading className="h-24" />}>
      <MarkdownArticle {...props} />
    </Suspense>
  );
}
