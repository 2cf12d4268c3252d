import type { ComponentType } from 'react';
import type { PageRecord } from '../records/page-record';
import { createCodeLoader } from './code-loader';
import { lazyPage } from './lazy-page';
import { findPage, findRecordFile, PAGES } from './pages';

type PageModule = { default: ComponentType };

const FILES = import.meta.glob<PageModule>('../../**/*.page-view.tsx');

const loaders = new Map(
  PAGES.flatMap((page) => {
    const load = FILES[findRecordFile(page)?.replace(/\.page\.ts$/, '.page-view.tsx') ?? ''];
    return load ? [[page, createCodeLoader(load)] as const] : [];
  }),
);

/** The component of a page; undefined while the page is still to come. */
export function lazyPageView(page: PageRecord): ComponentType | undefined {
  const load = loaders.get(page);
  return load && lazyPage(load, 'default');
}

/** Has the code of the page at a path at hand before it is opened. */
export async function preloadPage(pathname: string): Promise<void> {
  const page = findPage(pathname);
  await (page && loaders.get(page)?.());
}
