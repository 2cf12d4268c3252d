type Knot = readonly [sample: number, value: number];

/** Runs from knot to knot, with a little unrest between them. */
function seriesThrough(knots: readonly Knot[]): number[] {
  const last = knots.at(-1)![0];
  return Array.from({ length: last + 1 }, (_, sample) => {
    const next = Math.max(
      1,
      knots.findIndex(([at]) => at >= sample),
    );
    const [from, to] = [knots[next - 1]!, knots[next]!];
    const part = (sample - from[0]) / (to[0] - from[0]);
    const unrest = 5 * part * (1 - part) * Math.abs(Math.sin(sample * 2.3));
    return Number((from[1] + (to[1] - from[1]) * part + unrest).toFixed(2));
  });
}

/** A year of gold's volatilities in percent: implied, and realised over 22 days. */
export const HERO_AU_ATMV = seriesThrough([
  [0, 19.82],
  [13, 17.19],
  [20, 22.54],
  [30, 45.57],
  [40, 33.33],
  [44, 31.2],
  [45, 56.19],
  [46, 32.4],
  [60, 23.84],
  [80, 23.02],
  [100, 23.21],
  [120, 23.15],
]);
export const HERO_AU_RV22 = seriesThrough([
  [0, 34.04],
  [16, 12.33],
  [20, 15.54],
  [30, 37.2],
  [31, 61.54],
  [38, 69.7],
  [39, 68.9],
  [40, 68.3],
  [41, 62.1],
  [42, 38.4],
  [44, 38.1],
  [45, 42.39],
  [50, 45.1],
  [55, 42.6],
  [60, 16.54],
  [80, 28.72],
  [100, 23.41],
  [120, 18.76],
]);
export const HERO_AU_MEAN = 25.51;

/** One colour for each month, in both charts. */
export const SAMPLE_MONTHS = [
  {
    month: '2612',
    days: '19天',
    color: 'var(--sample-1)',
    atTheMoney: 22.82,
    smile: [24.68, 23.58, 23.05, 22.87, 22.82, 23.39, 24.55],
  },
  {
    month: '2701',
    days: '50天',
    color: 'var(--sample-2)',
    atTheMoney: 23.08,
    smile: [25.32, 23.54, 22.89, 23.01, 23.23, 23.55, 24.43],
  },
  {
    month: '2702',
    days: '81天',
    color: 'var(--sample-3)',
    atTheMoney: 23.24,
    smile: [23.97, 23.38, 23.15, 23.21, 23.49, 24.12, 25.32],
  },
  {
    month: '2704',
    days: '140天',
    color: 'var(--sample-4)',
    atTheMoney: 23.92,
    smile: [25.67, 24.59, 24.04, 23.9, 24.06, 24.4, 25.25],
  },
] as const;

const PAD = 4;

/** The outline of a line through the values, spread over a field. */
export function heroSeriesToPath(
  values: readonly number[],
  [width, height]: readonly [number, number],
  [least, most]: readonly [number, number],
): string {
  const span = Math.max(most - least, 0.1);
  return values
    .map((value, index) => {
      const x = PAD + (index / Math.max(values.length - 1, 1)) * (width - 2 * PAD);
      const y = height - PAD - ((value - least) / span) * (height - 2 * PAD);
      return `${index ? 'L' : 'M'}${x.toFixed(1)} ${y.toFixed(1)}`;
    })
    .join(' ');
}
