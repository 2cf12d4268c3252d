import { expect, it } from 'vitest';
import { collectPages } from './collect-pages';

type Pagination = { has_more?: boolean; next_offset?: number | null };

const read = (pages: readonly (Pagination | undefined)[]) => {
  const asked: (readonly [offset: number, first: string | undefined])[] = [];
  const readPage = async ({ offset }: { offset: number }, first?: string) => {
    asked.push([offset, first]);
    const page = asked.length;
    return { data: [{ page }, null], meta: `snapshot ${page}`, pagination: pages[page - 1] } as never;
  };
  return collectPages<{ page: number }, string>(readPage, 'stuck').then((list) => ({ asked, ...list }));
};

it('reads all pages of the first one’s snapshot', async () => {
  const more = (next_offset: number) => ({ has_more: true, next_offset });
  expect(await read([more(500), { next_offset: 1000 }, { has_more: false, next_offset: null }])).toEqual({
    asked: [
      [0, undefined],
      [500, 'snapshot 1'],
      [1000, 'snapshot 1'],
    ],
    data: [{ page: 1 }, { page: 2 }, { page: 3 }],
    meta: 'snapshot 1',
  });
  expect((await read([undefined])).data).toHaveLength(1);
});

it.each([
  { has_more: true, next_offset: null },
  { has_more: true, next_offset: 500 },
])('takes no part of a list for the whole: %o', async (last) => {
  await expect(read([{ has_more: true, next_offset: 500 }, last])).rejects.toThrow('stuck');
});
