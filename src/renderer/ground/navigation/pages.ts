import type { PageRecord } from '../records/page-record';
import { isPathWithin } from './paths';

const RECORDS_BY_FILE = import.meta.glob<PageRecord>('../../**/*.page.ts', {
  eager: true,
  import: 'default',
});

/** Every page inside the signed-in frame. */
export const PAGES: readonly PageRecord[] = Object.values(RECORDS_BY_FILE);

/** The page that a path leads to; below "/public-api/docs" it is that one, not "/public-api". */
export function findPage(pathname: string): PageRecord | undefined {
  return PAGES.filter(({ path }) => isPathWithin(pathname, path)).sort(
    (one, other) => other.path.length - one.path.length,
  )[0];
}

const fileByPage = new Map(Object.entries(RECORDS_BY_FILE).map(([file, page]) => [page, file]));

/** The file of a page's record; its view lies beside it. */
export const findRecordFile = (page: PageRecord): string | undefined => fileByPage.get(page);
