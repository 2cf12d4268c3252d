import { recordsIn, toFigureOrNull } from '@/shared-core/records';
import type { ResearchPage, ResearchReply } from './business-contract';

const PAGE_SIZE = 500;

/**
 * Reads a list of market research to its end, page by page, and keeps what the first page tells of it. One that leads
 * nowhere fails with `stuck`: a part of a list is never taken for the whole.
 */
export async function collectPages<Row extends object, Meta>(
  readPage: (place: { offset: number; limit: number }, first?: Meta) => Promise<ResearchPage<Row, Meta>>,
  stuck: string,
): Promise<ResearchReply<Row[], Meta>> {
  const data: Row[] = [];
  let first: Meta | undefined;
  for (let offset = 0; ; ) {
    const page = await readPage({ offset, limit: PAGE_SIZE }, first);
    first ??= page.meta;
    data.push(...recordsIn(page.data));
    const { has_more: hasMore, next_offset: given } = page.pagination ?? {};
    const next = toFigureOrNull(given);
    if (!(hasMore ?? next !== null)) return { data, meta: first };
    if (next === null || next <= offset) throw new Error(stuck);
    offset = next;
  }
}
