import { expect, it } from 'vitest';
import type { RankingPage } from './flow-api';
import { flowKeys, flowQueries, nextRankingPage } from './flow-queries';

const page = (number: number, rows: number, totalCount: number) =>
  ({ data: Array(rows).fill({}), page: number, pageSize: 2, totalCount }) as RankingPage;

it.each([
  ['more to come', [page(1, 2, 5)], 2],
  ['all loaded', [page(1, 2, 4), page(2, 2, 4)], undefined],
  ['a short page', [page(1, 1, 9)], undefined],
])('loads the ranking until it ends: %s', (_case, pages, next) => {
  expect(nextRankingPage(pages.at(-1)!, pages)).toBe(next);
});

it('takes no condition and an empty list of them for the same', () => {
  const params = { page: 1, pageSize: 50 };
  expect(flowQueries.rankingPage(params).queryKey).toEqual(
    flowKeys.rankingPage({ ...params, conditions: [] }),
  );
});

it('never shows the rows of one scanner under the name of another', () => {
  const { placeholderData } = flowQueries.scannerPage({ scannerType: 'covered', page: 2 });
  const rows = page(1, 2, 5) as never;
  const of = (scannerType: string) => ({ queryKey: flowKeys.scannerPage({ scannerType }) }) as never;
  const stand = placeholderData as (rows: never, query: never) => unknown;
  expect([stand(rows, of('covered')), stand(rows, of('naked'))]).toEqual([rows, undefined]);
});
