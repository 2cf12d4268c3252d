/*
 * Checks the calculations behind the sidebar's heatmap, level list and curve on small inputs,
 * without rendering anything. The heatmap cases share helpers that build only the fields the model
 * reads; the others call their functions directly.
 */
import { expect, it } from 'vitest';
import type { GexLiveStructure } from '@/http/gamma/gamma-contract';
import { buildStrikeExpiryHeatmap, shareLabel, spotLineAfterVisualIndex, strikeLabel } from './heatmap-model';
import { levelRowsOf } from './level-rows';
import { sparkSignedRuns, sparkVerticalRange } from './spark';

/**
 * The whole net sits in the call leg, so call plus put gives back `net`, in billions.
 */
const row = (k: number, net: number) => ({ k, call_gamma_bn: net, put_gamma_bn: 0 });
const month = (code: string, gamma_share: number, dte: number) => ({
  code,
  gamma_share,
  dte,
  has_gamma: true,
});
const build = (expiries: object[], strikes: object, spot: number, strikeHalfWindow = 4) =>
  buildStrikeExpiryHeatmap({ expiries, strikes, spot } as GexLiveStructure, {
    maxColumns: 4,
    strikeHalfWindow,
    spotOverride: null,
  });

it('shows the months that weigh most, by their days to expiry', () => {
  const months = [
    month('A', 0.4, 30),
    month('B', 0.4, 10),
    month('C', 0.1, 60),
    month('D', 0.05, 90),
    month('E', 0.05, 120),
  ];
  // A and B tie on share, as do D and E. Fewer days win a tie, so the limit of four columns drops
  // E.
  const strikes = Object.fromEntries(months.map(({ code }) => [code, [row(100, 1)]]));
  expect(build(months, strikes, 100).columns.map(({ code }) => code)).toEqual(['B', 'A', 'C', 'D']);
});

it('shows the strikes around the price, with the first of the largest values marked', () => {
  // 3975 is equally far from 3950 and 4000, and the lower strike wins. One strike on each side of
  // 3950 leaves 4050 out, so its 9 doesn't count for the peak.
  const rows = [row(3900, 0.01), row(3950, -0.02), row(4000, 0.02), row(4050, 9)];
  const heat = build([month('A', 1, 1)], { A: rows }, 3975, 1);
  expect(heat.strikes).toEqual([3900, 3950, 4000]);
  expect(heat.cells).toEqual([[0.1], [-0.2], [0.2]]);
  expect(heat).toMatchObject({ maxNode: { row: 1, col: 0 }, peakAbs: 0.2 });
  // This net is 0.0001 亿, too faint to be marked, so the peak rests on its floor.
  const faint = build([month('A', 1, 1)], { A: [row(1, 0.00001)] }, 1);
  expect(faint).toMatchObject({ maxNode: null, peakAbs: 0.001 });
});

it.each([
  [4100, -1],
  [4050, 0],
  [4000, 0],
  [3000, 2],
])('puts the price of %s after row %s', (spot, index) => {
  expect(spotLineAfterVisualIndex([3900, 4000, 4100], spot)).toBe(index);
});

it('writes shares and strikes short', () => {
  // 0.0999 is 9.99 percent, still below 10, so it keeps one decimal and rounds to 10.0%.
  expect([0.096, 0.0999, 0.25, 0, -1].map(shareLabel)).toEqual(['9.6%', '10.0%', '25%', '0%', '0%']);
  expect([2.5, 2.125, 3000].map(strikeLabel)).toEqual(['2.5', '2.13', '3000']);
});

it('lists levels from the highest price down, an unknown flip last', () => {
  const kinds = (levels: object, spot: number) =>
    levelRowsOf({ callWall: 4100, putWall: 3900, gammaFlip: null, ...levels }, spot).map(({ kind }) => kind);
  expect(kinds({}, 4000)).toEqual(['call', 'spot', 'put', 'flip']);
  expect(kinds({ gammaFlip: 4200 }, 3900)).toEqual(['flip', 'call', 'put', 'spot']);
});

it('cuts the curve of a day where its sign changes', () => {
  const points = [1, 2, -1].map((v, x) => ({ x, y: -v, v }));
  const runs = sparkSignedRuns(points, 0);
  expect(runs.map(({ isDown }) => isDown)).toEqual([false, true]);
  // Between v = 2 at x = 1 and v = -1 at x = 2, zero lies two thirds of the way along.
  expect(runs[0]?.line.at(-1)?.x).toBeCloseTo(1 + 2 / 3);
  // A flat curve gets 6% of its value as room on both sides: 0.06 * 5 = 0.3.
  expect(sparkVerticalRange([5, 5].map((v) => ({ v, ts: '' })))).toEqual({ glo: 4.7, ghi: 5.3 });
});
