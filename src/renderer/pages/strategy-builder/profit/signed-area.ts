import { isFiniteNumber } from '@/shared-core/format/numbers';

const UP = 'var(--zent-chart-up-color)';
const DOWN = 'var(--zent-chart-down-color)';

export const colorOfSide = (isUp: boolean): string => (isUp ? UP : DOWN);

/** Read as #rrggbb, to which this adds how dense it is: under the pointer a chart animates no other notation of CSS. */
const veil = (color: string, share: number) =>
  color +
  Math.round(share * 255)
    .toString(16)
    .padStart(2, '0');

const downwards = (colorStops: readonly (readonly [offset: number, color: string])[]) => ({
  type: 'linear',
  x: 0,
  y: 0,
  x2: 0,
  y2: 1,
  colorStops: colorStops.map(([offset, color]) => ({ offset, color })),
});

/** Where between the highest and the lowest value the base lies, from 0 at the top to 1 at the bottom. */
function splitAt(base: number, highest: number, lowest: number): number {
  return Math.min(1, Math.max(0, (highest - base) / (highest - lowest)));
}

/**
 * A line in the colour of a rise above its base and in that of a fall below, with the ground between them filled. What
 * never leaves its base has no side of its own.
 */
export function signedAreaStyles(values: readonly (number | null)[], base: number, isFlatUp: boolean) {
  const known = values.filter(isFiniteNumber);
  const highest = Math.max(...known);
  const lowest = Math.min(...known);
  if (!(highest > lowest)) {
    const color = colorOfSide(highest > base || (isFlatUp && highest === base));
    return { lineStyle: { color, width: 2 }, areaStyle: { color: veil(color, 0.2), origin: base } };
  }
  const line = splitAt(base, highest, lowest);
  const area = splitAt(base, Math.max(highest, base), Math.min(lowest, base));
  return {
    lineStyle: {
      color: downwards([
        [0, UP],
        [line, UP],
        [line, DOWN],
        [1, DOWN],
      ]),
      width: 2,
    },
    areaStyle: {
      color: downwards([
        [0, veil(UP, 0.4)],
        [area, veil(UP, 0.05)],
        [area, veil(DOWN, 0.05)],
        [1, veil(DOWN, 0.4)],
      ]),
      origin: base,
    },
  };
}
