import { expect, it } from 'vitest';
import type { OptionItem } from '@/strategy-core/strategy/option-item';
import { placeLabels } from './place-labels';
import {
  buildStrikeSelectorLayout,
  calculateVisibleMainTicks,
  findNextStrike,
  findStrikeAt,
} from './strike-layout';

const range = (first: number, last: number, step: number) =>
  Array.from({ length: (last - first) / step + 1 }, (_, index) => first + index * step);

it.each([
  ['one strike', [100], 100, { contentWidth: 300, leftPad: 0, initialOffset: 0 }],
  [
    'the densest pair',
    [200, 100, 105, 110],
    undefined,
    { contentWidth: 480, maxOffset: 180, initialOffset: 0 },
  ],
  ['a price in the middle', range(100, 200, 2), 150, { contentWidth: 1200, leftPad: 0, initialOffset: 450 }],
  ['a price below all', range(100, 200, 2), 95, { leftPad: 210, initialOffset: 0 }],
  ['nothing', [], 100, { contentWidth: 300, minStrike: 0, maxOffset: 0 }],
] as const)('lays out %s', (_what, strikes, underlyingPrice, expected) => {
  expect(buildStrikeSelectorLayout({ viewportWidth: 300, strikes, underlyingPrice })).toMatchObject(expected);
});

it('finds the strike at a place, and names as many as have room', () => {
  const strikes = range(100, 200, 5);
  const layout = buildStrikeSelectorLayout({ viewportWidth: 480, strikes, underlyingPrice: 150 });
  expect([-50, 59, 60, 61, 9000].map((x) => findStrikeAt(layout, strikes, x))).toEqual([
    100, 110, 110, 115, 200,
  ]);
  expect([...calculateVisibleMainTicks(strikes, layout)]).toEqual([100, 115, 130, 145, 160, 175, 190]);
});

it("steps over the strikes that a leg's own month lacks", () => {
  const series = { strikes: new Set([100, 110, 120]) };
  const leg = { desiredStrike: 110, instrument: { series } } as unknown as OptionItem;
  expect([-1, 1].map((direction) => findNextStrike(range(105, 125, 5), leg, direction))).toEqual([
    undefined,
    120,
  ]);
});

it('stacks labels that would cover each other, and counts legs that are alike', () => {
  const strikes = range(100, 200, 5);
  const layout = buildStrikeSelectorLayout({ viewportWidth: 300, strikes });
  const leg = (desiredStrike: number, quantity: number, isCall = true) =>
    ({
      ...{ desiredStrike, strike: desiredStrike, isCall, isLong: quantity > 0, size: Math.abs(quantity) },
      instrument: { series: { value: 'M:1' } },
    }) as unknown as OptionItem;
  const legs = [leg(125, 1), leg(125, 1, false), leg(125, 2), leg(130, -1), leg(170, 1), leg(200, 1)];
  expect(
    placeLabels(legs, layout, 0).map(({ edge, x, level, stackCount }) => [edge, x, level, stackCount]),
  ).toEqual([
    ['none', 120, 0, 3],
    ['none', 120, 1, 1],
    ['none', 120, 0, 3],
    ['none', 144, 0, 1],
    ['right', 272, 0, 1],
    ['right', 272, 1, 1],
  ]);
});
