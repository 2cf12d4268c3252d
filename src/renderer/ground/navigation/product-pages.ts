import type { PageIcon, PageRecord } from '../records/page-record';
import { SECTIONS, type SectionId } from '../records/sections';
import { findPage, PAGES } from './pages';
import { isPathWithin } from './paths';

export interface ProductPage {
  id: string;
  label: string;
  path: string;
  icon: PageIcon;
  children?: readonly PageRecord[];
}

const byOrder = (one: { order?: number }, other: { order?: number }) => (one.order ?? 0) - (other.order ?? 0);

const listPages = (section: SectionId | undefined) =>
  PAGES.filter((page) => page.section === section && page.order !== undefined).sort(byOrder);

/** The page to which a section leads. */
export function findOpeningPage(section: SectionId): PageRecord | undefined {
  return PAGES.find((page) => page.section === section && page.opensSection) ?? listPages(section)[0];
}

const sectionEntries = (Object.keys(SECTIONS) as SectionId[]).map((id) => {
  const section: { order: number; label: string; icon: PageIcon; path?: string } = SECTIONS[id];
  const path = section.path ?? findOpeningPage(id)?.path ?? '/';
  return { ...section, id, path, children: listPages(id) };
});

/** The product pages in the order of the sidebar; the global search offers the same ones. */
export const PRODUCT_PAGES: readonly ProductPage[] = [...listPages(undefined), ...sectionEntries].sort(
  byOrder,
);

/** Of the sub-pages that `pathname` equals or continues, the path of the one with the longest. */
export function findBestMatchingChildPath(
  children: readonly PageRecord[] | undefined,
  pathname: string,
): string | undefined {
  return children
    ?.map((child) => child.path)
    .filter((path) => isPathWithin(pathname, path))
    .sort((one, other) => other.length - one.length)[0];
}

/** The entry whose page is shown. */
export function findProductPage(pathname: string): ProductPage | undefined {
  const page = findPage(pathname);
  return page && PRODUCT_PAGES.find(({ id }) => id === (page.section ?? page.id));
}
