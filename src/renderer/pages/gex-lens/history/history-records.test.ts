import { expect, it } from 'vitest';
import type { GexHistorySnapshot } from '@/http/gamma/gamma-contract';
import { buildDayStrikeModel } from './day-strike-model';
import {
  absExtent,
  historyComparisonRows,
  historyCoverage,
  historyDifference,
  selectHistoryOverviewRows,
} from './history-records';

type Legs = [k: number, call: number | null, put: number | null];
const day = (date: string, legs: Legs[], net: number | null = 1): GexHistorySnapshot => {
  const isWhole = legs.length > 0 && legs.every(([, call, put]) => call !== null && put !== null);
  return {
    date,
    status: isWhole ? 'available' : legs.length > 0 ? 'partial' : 'missing',
    net_gex_bn: net,
    strikes: legs.map(([k, call_gamma_bn, put_gamma_bn]) => ({
      k,
      call_gamma_bn,
      put_gamma_bn,
      status: call_gamma_bn === null || put_gamma_bn === null ? 'partial' : 'available',
    })),
  };
};
const compare = (a: GexHistorySnapshot, b: GexHistorySnapshot) => {
  const rows = historyComparisonRows(a, b);
  return { rows, difference: historyDifference(a, b, rows) };
};

it('never takes an unknown value for 0', () => {
  const a = day('a', [
    [3000, 2, -1],
    [3100, 1, 1],
  ]);
  const b = day('b', [
    [3100, null, 1],
    [3200, 0, 0],
  ]);
  const { rows, difference } = compare(a, b);
  expect(rows).toEqual([
    { k: 3000, a: 1, b: null, delta: null },
    { k: 3100, a: 2, b: null, delta: null },
    { k: 3200, a: null, b: 0, delta: null },
  ]);
  expect(difference).toEqual({ comparable: false, delta: null, largest: null, changedCoverage: 3 });
  expect(historyCoverage([a, b, day('c', [])])).toEqual({ complete: 1, partial: 1, missing: 1 });
  expect(compare(a, day('c', [])).difference).toBeNull();
});

it('finds the lowest of the strikes that have changed most', () => {
  const before = day(
    'a',
    [
      [1, 1, 0],
      [2, 1, 0],
      [3, 1, 0],
    ],
    3,
  );
  const after = day(
    'b',
    [
      [1, 2, 0],
      [2, -2, 0],
      [3, 4, 0],
    ],
    4,
  );
  expect(compare(before, after).difference).toMatchObject({ comparable: true, delta: 1, largest: { k: 2 } });
  expect(compare(before, before).difference).toMatchObject({ delta: 0, largest: { k: 1 } });
});

it('shows the strikes that weigh most, or all of them page by page', () => {
  const rows = Array.from({ length: 25 }, (_, k) => ({ k, a: k === 0 ? null : 1, b: null, delta: null }));
  expect(selectHistoryOverviewRows(rows, 'focus').rows.map(({ k }) => k)).toEqual([
    1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12,
  ]);
  const last = selectHistoryOverviewRows(rows, 'all', 9);
  expect([last.page, last.pageCount, last.rows.map(({ k }) => k)]).toEqual([2, 3, [24]]);
  expect(selectHistoryOverviewRows([], 'all')).toMatchObject({ pageCount: 1, rows: [] });
  expect([absExtent([null, 0]), absExtent([-3, 2])]).toEqual([1, 3]);
});

it('breaks the line of the days where one has no value', () => {
  const days = [day('1', [[1, 1, 0]], 1), day('2', [[1, 1, null]], null), day('3', [[1, -1, 0]], -2)];
  const model = buildDayStrikeModel(days, 378);
  expect(model.netPath).toBe('M116 21M316 51');
  expect(model.shades.map(({ kind }) => kind)).toEqual(['up', 'unknown', 'down']);
});
