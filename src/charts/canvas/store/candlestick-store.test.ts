import { expect, test } from 'vitest';
import type { Bar } from '../contract';
import { CandlestickStore } from './candlestick-store';
import { CHUNK_CAPACITY } from './chunk';

const START = Date.UTC(2026, 2, 2);
const bar = (at: number, close = 10): Bar => ({
  time: START + at,
  open: 10,
  high: 20,
  low: 1,
  close,
  volume: at,
});
const bars = (from: number, to: number, step = 1) =>
  Array.from({ length: Math.ceil((to - from) / step) }, (_, at) => bar(from + at * step));
const filled = (data: Bar[]) => {
  const store = new CandlestickStore();
  store.setData(data);
  return store;
};

test('changes at any place leave the same bars as a list would hold', () => {
  const count = CHUNK_CAPACITY * 3 + 7;
  const store = filled(bars(10_000, 10_000 + count * 2, 2));
  let list = store.toArray();
  const replace = (from: number, to: number, data: Bar[]) => {
    store.replaceRange(START + from, START + to, data);
    list = [
      ...list.filter(({ time }) => time < START + from),
      ...data,
      ...list.filter(({ time }) => time > START + to),
    ];
  };
  // A late bar, a long stretch, the seams of chunks, the end.
  replace(10_001, 10_001, [bar(10_001)]);
  replace(10_100, 13_000, bars(10_100, 10_400));
  replace(12_046, 12_050, []);
  replace(10_000 + count * 2 - 2, 90_000, bars(20_000, 20_005));
  store.prependData(bars(0, 30));
  list = [...bars(0, 30), ...list];
  expect(store.toArray()).toEqual(list);
  expect(store.findIndexAtOrAfter(list[500]!.time)).toBe(500);
  expect(store.findIndexAtOrBefore(list[500]!.time + 0.5)).toBe(500);
  expect(store.lastMutationDiagnostics.copiedDataPoints).toBeLessThan(CHUNK_CAPACITY * 2);
});

test('a live bar replaces the last priced one, fills a kept place, or comes after all', () => {
  const store = filled([bar(1), bar(2), { time: START + 3 }, { time: START + 4 }]);
  expect(store.updateData(bar(2, 15))).toBe('replace-last');
  expect(store.closeAt(1)).toBe(15);
  expect(store.updateData(bar(4))).toBe('append');
  expect([store.length, store.closeAt(3), store.closeAt(2)]).toEqual([4, 10, Number.NaN]);
  expect(store.updateData(bar(9))).toBe('append');
  expect(store.length).toBe(5);
  expect(() => store.updateData(bar(3))).toThrow('strictly increasing');
});

test.each<[string, (store: CandlestickStore) => void]>([
  ['strictly increasing time', (store) => store.appendData([bar(20), bar(20)])],
  ['earlier than the current first', (store) => store.prependData([bar(1)])],
  ['strictly increasing time', (store) => store.replaceRange(START + 2, START + 2, [bar(2), bar(3)])],
  ['fromTime <= toTime', (store) => store.replaceRange(5, 4, [])],
  ['finite numbers', (store) => store.appendData([bar(20), { ...bar(21), close: Number.NaN }])],
  ['high must be greater', (store) => store.appendData([bar(20, 30)])],
  ['non-negative number', (store) => store.appendData([{ ...bar(20), volume: -1 } as Bar])],
  ['Unix millisecond', (store) => store.appendData([{ time: 1_772_400_000 }])],
])('refuses what is not %s, and stays as it was', (message, change) => {
  const store = filled(bars(1, 5));
  const before = [store.version, store.toArray()];
  expect(() => change(store)).toThrow(message);
  expect([store.version, store.toArray()]).toEqual(before);
});

test('a copy takes changes without touching the original, which can become it', () => {
  const store = filled(bars(0, CHUNK_CAPACITY + 5));
  const before = store.toArray();
  const copy = store.clone();
  copy.updateData(bar(CHUNK_CAPACITY + 4, 3));
  copy.appendData(bars(90_000, 90_003));
  copy.removeRange(START, START + 2);
  expect(store.toArray()).toEqual(before);
  store.adopt(copy);
  expect(store.toArray()).toEqual(copy.toArray());
});

test('ranges leave out times without prices', () => {
  const store = filled([{ time: START }, bar(1), { time: START + 2 }]);
  expect([store.priceRange(0, 2), store.priceRange(0, 0), store.liveIndex]).toEqual([
    { min: 1, max: 20 },
    undefined,
    1,
  ]);
  expect(store.barAt(0)).toEqual({ time: START });
});
