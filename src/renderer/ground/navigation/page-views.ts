import type { ComponentType } from 'react';
import { createCodeLoader } from './code-loader';
import { lazyPage } from './lazy-page';
import { findPage, findRecordFile, PAGES } from './pages';

type PageModule = { default: ComponentType };

const FILES = import.meta.glob<PageModule>('../../**/*.page-view.tsx');

const loaders = new Map(
  PAGES.map((page) => {
    const load = FILES[findRecordFile(page)?.replace(/\.page\.ts$/, '.page-view.tsx') ?? ''];
    if (!load) throw new Error(`The page ${page.id} has no view.`);
    return [page, createCodeLoader(load)];
  }),
);

/** The path and the component of every page. */
export const PAGE_VIEWS = [...loaders].map(([page, load]) => ({ page, View: lazyPage(load, 'default') }));

/** Has the code of the page at a path at hand before it is opened. */
export async function preloadPage(pathname: string): Promise<void> {
  const page = findPage(pathname);
  await (page && loaders.get(page)?.());
}
