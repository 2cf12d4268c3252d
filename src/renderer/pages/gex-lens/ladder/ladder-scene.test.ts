import { expect, it } from 'vitest';
import { frameMaxAbsBn, layoutLadder, nearestStrikeHover, strikeLegAt } from './ladder-scene';
import { thinMagnitudeLabels } from './paint-ladder';

const AREA = { width: 180, top: 10, bottom: 210, axisHeight: 24 };
/** A pixel for each point of the price, 200 at the top. */
const yOf = (price: number) => 210 - price;
const row = (k: number, call: number, put: number) => ({ k, call_gamma_bn: call, put_gamma_bn: put });
const rows = [row(50, 4, -2), row(100, 3, 1), row(150, 0, -0.001), row(197, 1, 1)];
const scene = layoutLadder(rows, frameMaxAbsBn(rows), AREA, yOf);

it('draws each strike at its price, and none at the edges or too short to see', () => {
  expect(scene.strikes.map(({ row: { k }, y, bars }) => [k, y, bars.length])).toEqual([
    [150, 60, 0],
    [100, 110, 2],
    [50, 160, 2],
  ]);
  const [call, put] = scene.strikes[2]!.bars;
  expect([call!.length, put!.length]).toEqual([46, -23]);
  expect([call!.middle < 160, put!.middle > 160]).toEqual([true, true]);
  // While a month is shown, its lengths stay comparable.
  expect(layoutLadder(rows, 8, AREA, yOf).strikes[2]!.bars[0]!.length).toBe(23);
});

it('leaves the longest bar room for all digits of its figure', () => {
  const longest = (bn: number) => layoutLadder([row(100, bn, 0)], bn, AREA, yOf).strikes[0]!.bars[0]!.length;
  expect([0.5, 5, 50].map(longest)).toEqual([52, 46, 40]);
});

it.each([
  ['call, wherever along its bar', 178, 160, 'C'],
  ['put on the other side', 3, 160, 'P'],
  ['call above', 120, 108, 'C'],
  ['put below, both being on one side', 120, 110, 'P'],
  ['nothing where the strike has no bar', 3, 110, undefined],
  ['nothing between strikes', 120, 135, undefined],
])('picks the %s', (_name, x, y, right) => expect(strikeLegAt(scene, { x, y })).toBe(right));

it('finds no strike outside of the bars', () => {
  expect(nearestStrikeHover(scene, 215)).toBeUndefined();
});

it('keeps the zero of a crowded axis', () => {
  const labels = [50, 20, 60, 100].map((x) => ({ x, text: '0000' }));
  expect(thinMagnitudeLabels(labels, () => 20, 8).map(({ x }) => x)).toEqual([50, 20, 100]);
});
