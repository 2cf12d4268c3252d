/*
 * Checks the calculations behind the chart without rendering anything: the span of the axes, sizes
 * and places of bubbles, readings, label places and preview codes. Small hand-made frames and
 * boxes keep the expected numbers easy to work out.
 */
import { expect, it } from 'vitest';
import type { OiFrame } from '@/http/panorama/panorama-contract';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { bubbleRadius } from './bubbles';
import { OI_DENSITY } from './density';
import { collectDomain } from './domain';
import { bubblesOf } from './frame-bubbles';
import { placeLabels } from './label-places';
import { resolveOiPreviewCode } from './preview-code';
import { describeMemberReading } from './readings';

/**
 * Both lists are read by the same index, one entry for each product.
 */
const frame = (x: (number | null)[], y: (number | null)[]): OiFrame => ({ ts: 0, oi_chg_pct: x, chg_pct: y });

// The ends lie 15 % beyond the largest change: 10 gives 11.5, 2 gives 2.3. In the second case 40
// has a null price change and 50 has none, so neither counts. Even an empty day has a span above
// zero.
it.each([
  ['the largest change of the whole day', [frame([2], [1]), frame([-10], [3])], 11.5, 1],
  ['only where both are known', [frame([2, 40, 50], [1, null])], 2.3, 1],
  ['an empty day', [], 0.575, 1],
  ['a quiet day', [frame([0.02], [0])], 0.5, 0.01],
])('spans %s', (_, frames, half, threshold) => {
  expect(collectDomain(frames, 'symbol')).toMatchObject({ xMin: -half, xMax: half, xL: threshold });
});

it.each([
  [
    [1, 2, 5],
    [10, 29, 48],
  ],
  [
    [3, 3],
    [10, 10],
  ],
  [
    [0, 1, 5],
    [10, 10, 48],
  ],
])('draws %j in sizes %j', (notionals, sizes) => {
  // Zeros stay out of the range, as in toScatter; otherwise 1 would not get the smallest size in
  // the last case.
  const known = notionals.filter((notional) => notional > 0);
  const [least, most] = [Math.min(...known), Math.max(...known)];
  expect(notionals.map((notional) => bubbleRadius(notional, least, most, 1))).toEqual(sizes);
});

it('places a product between the ends of the axes, and leaves out hidden and incomplete ones', () => {
  const bundle = { trading_day: '', symbols: ['M', 'A', 'CU'], names_cn: [], sector_names: [], frames: [] };
  // M is complete, A is hidden below, and CU lacks its notional, so one bubble is left.
  const now = { ...frame([-10, 1, 1], [0, 1, 1]), notional: [5, 5, null] };
  const shown = { mode: 'symbol', hidden: ['A'], cfg: OI_DENSITY.desktop } as const;
  // M changes by -10 in interest, the left end, and by 0 in price, the middle. As the largest
  // notional shown it also glows.
  const domain = { xMin: -10, xMax: 10, yMin: -1, yMax: 1, xL: 1, yL: 1 };
  expect(bubblesOf(bundle, now, { ...shown, domain })).toMatchObject([
    { id: 'M', x: 0, y: 0.5, glows: true },
  ]);
});

it.each([
  [0, 1.2, '价格上涨 · 持仓持平 · 幅度居中'],
  [-0.1, 0.1, '上涨且减仓 · 变化接近零'],
  [0.5, -0.5, '下跌且增仓 · 幅度较小'],
  [2, 1, '上涨且增仓 · 幅度居中'],
  [-3, -2, '下跌且减仓 · 幅度较大'],
])('reads %f % more interest at %f % in price', (interest, price, reading) => {
  // The median is 2 in each case. An interest change of 0 reads as unchanged, while -0.1 still has
  // a direction but is called close to zero.
  expect(describeMemberReading(interest, price, 2)).toBe(reading);
});

// With a median of 0 the part about the size is dropped and the direction remains.
it('reads no size without anything to compare with', () => {
  expect(describeMemberReading(2, 1, 0)).toBe('上涨且增仓');
});

const label = (left: number, top: number) => ({
  bubble: { left, top, width: 10, height: 10 },
  width: 30,
  height: 10,
});

it('puts labels to the right where there is room, else aside, above, below or to the left', () => {
  const room = { width: 200, height: 100 };
  // Gives the corner of each label relative to its bubble's: 14 to the right is the width of 10
  // and a gap of 4.
  const sideOf = (...items: ReturnType<typeof label>[]) =>
    placeLabels(items, room).map(({ left, top }, index) => {
      const { bubble } = items[index]!;
      return [left - bubble.left, top - bubble.top];
    });
  expect(sideOf(label(50, 50))).toEqual([[14, 0]]);
  // The second bubble starts at 59 and the first label would end at 60; moved up by 3 it ends at
  // 57.
  expect(sideOf(label(50, 50), label(72, 59)), 'a little higher').toEqual([
    [14, -3],
    [14, 0],
  ]);
  // On the right it would end at 195 + 14 + 30 = 239, beyond 200. On the left it starts at -(30 +
  // 4).
  expect(sideOf(label(195, 50)), 'never cut off').toEqual([[-34, 0]]);
  // The neighbour blocks the right side. Above, the label is centred, (10 - 30) / 2 = -10, and
  // ends 4 above the bubble.
  expect(sideOf(label(50, 50), label(70, 50)), 'above').toEqual([
    [-10, -14],
    [14, 0],
  ]);
});

it('leaves out a label that would lie on others', () => {
  const heap = Array.from({ length: 9 }, () => label(50, 50));
  const covered = placeLabels(heap, { width: 200, height: 100 }).map(({ isCovered }) => isCovered);
  // Labels are placed in the order given, so the first ones find room. Those between the fourth
  // and the last are left open.
  expect(covered.slice(0, 4)).toEqual([false, false, false, false]);
  expect(covered.at(-1)).toBe(true);
});

it('asks for the line of the front month, however the symbol is written', () => {
  const profile = { productUnd: 'm', productOpt: 'm_o', frontMonthExp: '202605' };
  const profiles = [{ ...profile, availableExpirations: [{ exp: '202605' }] }] as unknown as ProductProfile[];
  expect(resolveOiPreviewCode('M', profiles)).toBe('M:202605');
  expect(resolveOiPreviewCode('M_O', profiles)).toBe('M:202605');
  // No profile matches, and OiTipTrend renders nothing for null once the profiles are there.
  expect(resolveOiPreviewCode('BC', profiles)).toBeNull();
});
