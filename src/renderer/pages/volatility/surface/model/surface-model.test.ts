/*
 * Tests the model of the surface with small hand-made months whose results can be worked out by
 * hand. Most cases go through `buildSurfaceModel` and then look at one stage: the dataset, the
 * scene mappings, interpolation and the smooth grid, slices, picking with a ray, or the bar
 * layout. NEAR and FAR share only strike 110, so they also cover strikes that a single expiry has.
 */
import { Ray, Vector3 } from 'three';
import { describe, expect, it } from 'vitest';
import { buildSampleIndexes } from '../scene/axis-layer';
import { resolveOpenInterestBarLayout } from './bar-layout';
import { getSurfaceVolAt, interpolateVolByStrike, interpolateVolByTerm } from './row-interpolation';
import type { SurfaceChart } from './surface-charts';
import { getOpenInterestSnapshot } from './surface-dataset';
import { buildSurfaceModel } from './surface-model';
import { pickSurfacePoint } from './surface-pick';
import { mergeSortedUnique, sampleSmoothVol } from './surface-sampling';
import { buildSmoothSurfaceSliceData } from './surface-slices';
import { getColorVolDomain, writeVolColor } from './vol-colors';

type Pairs = readonly unknown[];

/**
 * Two series are decoys: `strike_oid_p` with 999 lots stands before the preferred `strike_poi_p`,
 * and the line with volatility 50 stands before today's. If either figure turns up in a result,
 * the choice of series has gone wrong.
 */
const month = (daysToExpiry: number, vols: Pairs, puts: Pairs = [], calls: Pairs = []): SurfaceChart => ({
  daysToExpiry,
  options: {
    series: [
      { name: 'strike_oid_p', type: 'bar', data: [[100, 999]] },
      { name: 'strike_poi_p@202605', type: 'bar', data: puts },
      { name: 'strike_poi_c@202605', type: 'bar', data: calls },
      { name: '昨日波动率', type: 'line', data: [[100, 50]] },
      { name: '今日波动率', type: 'line', data: vols },
    ],
  },
});

/**
 * The second volatility is a record holding text, so each test with NEAR also covers that form of
 * entry.
 */
const NEAR = month(10, [[100, 20], { value: ['110', '16'] }, [120, 18]], [[100, 30]], [[100, 10]]);
const FAR = month(40, [
  [110, 22],
  [130, 26],
]);

describe('the data of a surface', () => {
  it('takes valid volatilities and yesterday’s open interest from the smiles', () => {
    // In turn: no pair at all, a pair too short, two volatilities that do not count as valid, and
    // a strike that is no number.
    const rubbish = ['x', [100], [90, 100], [90, 0], ['y', 5]];
    const { dataset } = buildSurfaceModel([
      month(
        10,
        [[100, 20], ...rubbish],
        [
          [100, 30],
          [110, 0],
        ],
        [[100, 10]],
      ),
      month(Number.NaN, [[100, 77]]),
      month(50, [], [[120, 60]]),
    ]);
    expect(dataset.surfacePoints).toEqual([{ strike: 100, daysToExpiry: 10, vol: 20 }]);
    // The month at 50 days has no volatility and so makes no row, but its 60 lots are still found
    // and set `maxOi` below.
    expect(dataset.days).toEqual([10]);
    expect(getOpenInterestSnapshot(dataset, 100, 10)).toEqual({ putOi: 30, callOi: 10 });
    expect(getOpenInterestSnapshot(dataset, 120, 50)).toEqual({ putOi: 60, callOi: 0 });
    expect(dataset.domain.maxOi).toBe(60);
  });

  it('lays expiries of one day into one row, where the later smile holds', () => {
    const { dataset } = buildSurfaceModel([
      NEAR,
      month(
        10,
        [
          [90, 30],
          [110, 17],
        ],
        [[100, 5]],
      ),
    ]);
    // At strike 110 the later 17 replaces 16; 90 is added, while 100 and 120 stay as they were.
    expect(dataset.rows).toEqual([{ days: 10, strikes: [90, 100, 110, 120], vols: [30, 20, 17, 18] }]);
    expect(getOpenInterestSnapshot(dataset, 100, 10)).toEqual({ putOi: 35, callOi: 10 });
    // The lookup adds the puts up to 35, but the points stay separate: two of puts and one of
    // calls.
    expect(dataset.oiPoints).toHaveLength(3);
  });

  it('has nothing to show without volatilities, and no surface for a single expiry', () => {
    const empty = buildSurfaceModel([]);
    expect(empty.legendRange).toBeUndefined();
    expect(empty.dataset.domain).toMatchObject({ minVol: 0, maxVol: 0, maxOi: 0 });
    expect(buildSurfaceModel([NEAR]).smoothGrid).toBeUndefined();
  });

  it('puts figures into the scene and reads them back', () => {
    const { mappings } = buildSurfaceModel([NEAR, FAR]).dataset;
    // Strikes run from 100 to 130, days from 10 to 40 and volatilities from 16 to 26, so these
    // three figures are ends of their axes.
    expect([mappings.strikeToX(130), mappings.daysToZ(10), mappings.volToY(16)]).toEqual([0.95, -0.9, 0.18]);
    expect(mappings.yToVol(mappings.volToY(21.3))).toBeCloseTo(21.3);
  });
});

describe('colours', () => {
  it('leave out single outliers as soon as there are enough volatilities', () => {
    const vols = Array.from({ length: 18 }, (_, index) => 10 + index);
    // Nineteen values keep the full range. The twentieth moves both ends inwards, to places 0.38
    // and 18.62 of the sorted values counted from 0: 10.38 and 28 + 0.62 * 62 = 66.44.
    expect(getColorVolDomain([...vols, 90], 10, 90)).toEqual({ colorMinVol: 10, colorMaxVol: 90 });
    const { colorMinVol, colorMaxVol } = getColorVolDomain([...vols, 28, 90], 10, 90);
    expect(colorMinVol).toBeCloseTo(10.38);
    expect(colorMaxVol).toBeCloseTo(28 + 0.62 * 62);
  });

  it('run from the first stop to the last and stay there', () => {
    const stops = [
      [0, 0, 0],
      [1, 0, 0],
      [1, 1, 0],
    ] as const;
    const colorOf = (vol: number, colorMinVol = 10, colorMaxVol = 30) => {
      const target = new Float32Array(3);
      writeVolColor(target, 0, stops, vol, { colorMinVol, colorMaxVol });
      return [...target];
    };
    // With three stops over 10 to 30 the middle one lies at 20: 15 is halfway to it and 25 halfway
    // past it. The figures 5 and 99 lie outside and take the end colours.
    expect([5, 15, 25, 99].map((vol) => colorOf(vol))).toEqual([
      [0, 0, 0],
      [0.5, 0, 0],
      [1, 0.5, 0],
      [1, 1, 0],
    ]);
    // A range without width must give the first stop, not NaN.
    expect(colorOf(10, 10, 10)).toEqual([0, 0, 0]);
  });
});

describe('volatilities between those of the market', () => {
  const model = buildSurfaceModel([NEAR, FAR]);
  const { dataset, smoothGrid } = model;
  const [near] = dataset.rows;

  it('are read along the strikes and along the days', () => {
    // Halfway between 20 at strike 100 and 16 at 110.
    expect(interpolateVolByStrike(near!, 105)).toBe(18);
    expect(interpolateVolByStrike(near!, 121)).toBeUndefined();
    expect(interpolateVolByStrike(near!, 121, { extrapolate: true })).toBe(18);
    // Day 25 is midway between 10 and 40, so 16 and 22 give 19.
    expect(interpolateVolByTerm(dataset.rows, 110, 25)).toBe(19);
    // Only one of the two expiries has this strike.
    expect(interpolateVolByTerm(dataset.rows, 130, 25)).toBe(26);
    expect(interpolateVolByTerm(dataset.rows, 110, 99)).toBe(22);
    // Neither expiry reaches strike 200, so the lowest volatility of the domain stands in.
    expect(getSurfaceVolAt(200, 25, dataset)).toBe(16);
  });

  it('lie on a surface that runs through every one of the market and never beyond them', () => {
    for (const { days, strikes, vols } of dataset.rows) {
      // Exact equality can be asked for: at a market point the curve's weights are 1 for that
      // point and 0 for its neighbours.
      expect(strikes.map((strike) => sampleSmoothVol(smoothGrid!, strike, days))).toEqual(vols);
    }
    // Beyond its last strike a month keeps that one's.
    expect([90, 130].map((strike) => sampleSmoothVol(smoothGrid!, strike, 10))).toEqual([20, 18]);
    expect(Math.min(...smoothGrid!.vols)).toBe(16);
    expect(Math.max(...smoothGrid!.vols)).toBe(26);
    // Both axes reach the limit of 24 steps per cell: one cell of days gives 24 + 1 = 25 rows,
    // three cells of strikes give 3 * 24 + 1 = 73 columns.
    expect([smoothGrid!.days.length, smoothGrid!.columnCount]).toEqual([25, 73]);
  });

  it('are cut through the hovered point', () => {
    const { smileSlice, termSlice, volMin, volMax } = buildSmoothSurfaceSliceData(dataset, smoothGrid!, {
      strike: 101.01,
      daysToExpiry: 40,
    });
    // Strike 101.01 lies between two grid strikes and has to be inserted once; day 40 is already
    // on the grid and must not appear twice.
    expect(smileSlice.filter(({ x }) => x === 101.01)).toHaveLength(1);
    expect(termSlice.map(({ x }) => x)).toEqual(smoothGrid!.days);
    expect([volMin, volMax]).toEqual([16 - 0.6, 26 + 0.6]);
    expect(mergeSortedUnique([1, 2, 2, 4], 3)).toEqual([1, 2, 3, 4]);
    expect(mergeSortedUnique([1, 2], Number.NaN)).toEqual([1, 2]);
    expect(mergeSortedUnique([1, 2], 5)).toEqual([1, 2, 5]);
  });
});

describe('a ray through the scene', () => {
  const { dataset, smoothGrid } = buildSurfaceModel([NEAR, FAR]);
  const { strikeToX, daysToZ, volToY } = dataset.mappings;
  // The target's height is sampled from the surface itself, so a ray aimed at it should be met
  // there, within the tolerance below.
  const target = new Vector3(strikeToX(110), volToY(sampleSmoothVol(smoothGrid!, 110, 15)), daysToZ(15));
  const through = (from: Vector3, to = target) =>
    pickSurfacePoint(new Ray(from, to.clone().sub(from).normalize()), dataset, smoothGrid!);

  it.each([
    ['above', [0, 3, -2.7]],
    ['straight above', [target.x, 3, target.z + 0.001]],
    ['below', [0.5, -1, -2]],
  ] as const)('meets the surface from %s', (_side, from) => {
    const point = through(new Vector3(...from));
    expect(point?.distanceTo(target)).toBeLessThan(0.002);
  });

  it('may miss it', () => {
    // The first ray climbs above the highest volatility before it reaches the data; the second
    // stays at height 0.05, under the lowest at 0.18.
    expect(through(new Vector3(-1.7, 0.3, -2.7), new Vector3(1, 3, 1))).toBeUndefined();
    expect(through(new Vector3(0, 0.05, -2), new Vector3(0, 0.05, 2))).toBeUndefined();
  });
});

describe('the scene’s layout', () => {
  // Strikes and days are both one apart, so only their number changes the spacing in the scene.
  const surfaceOf = (strikeCount: number, dayCount: number) => {
    const strikes = Array.from({ length: strikeCount }, (_, index) => [1000 + index, 20]);
    return buildSurfaceModel(Array.from({ length: dayCount }, (_, index) => month(index, strikes))).dataset;
  };

  it.each([
    [20, 6, { barWidth: 0.039, barDepth: 0.03666, xOffset: 0.0225 }],
    [1, 1, { barWidth: 0.034, barDepth: 0.03196, xOffset: 0.01972 }],
    [100, 2, { barWidth: 0.012 }],
  ])('gives %i strikes and %i expiries bars that stand apart', (strikes, days, expected) => {
    // A single strike has no gap to measure: the width stays 0.034, the pair gap is 0.034 * 0.16 =
    // 0.00544, and the offset 0.017 + 0.00272 = 0.01972.
    const layout = resolveOpenInterestBarLayout(surfaceOf(strikes, days));
    for (const [name, size] of Object.entries(expected)) {
      expect(layout[name as keyof typeof layout], name).toBeCloseTo(size, 5);
    }
  });

  it('labels both ends of an axis and some between', () => {
    // Eleven steps over four intervals are 2.75 each; 2.75, 5.5 and 8.25 round to 3, 6 and 8. With
    // fewer entries than labels, every index is returned.
    expect(buildSampleIndexes(12, 5)).toEqual([0, 3, 6, 8, 11]);
    expect(buildSampleIndexes(12, 4)).toEqual([0, 4, 7, 11]);
    expect(buildSampleIndexes(3, 5)).toEqual([0, 1, 2]);
  });
});
