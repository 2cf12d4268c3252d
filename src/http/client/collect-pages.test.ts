import { expect, it } from 'vitest';
import { collectPages } from './collect-pages';

type Pagination = { has_more?: boolean; next_offset?: number | string | null };

const read = (pages: readonly (Pagination | undefined)[]) => {
  const asked: (readonly [offset: number, first: string | undefined])[] = [];
  const readPage = async ({ offset }: { offset: number }, first?: string) => {
    asked.push([offset, first]);
    const page = asked.length;
    return { data: [{ page }, null], meta: `snapshot ${page}`, pagination: pages[page - 1] } as never;
  };
  return collectPages<{ page: number }, string>(readPage, 'stuck').then((list) => ({ asked, ...list }));
};

it.each([
  [500, 1000],
  ['500', '1000'],
])('reads all pages of the first one’s snapshot: %j, %j', async (second, third) => {
  const pages = [
    { has_more: true, next_offset: second },
    { next_offset: third },
    { has_more: false, next_offset: null },
  ];
  expect(await read(pages)).toEqual({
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
