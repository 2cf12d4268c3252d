/*
 * Sizes the put and call bars from the spacing of strikes and expiries in the scene. Default sizes
 * follow the number of values on an axis; the narrowest gap found through the dataset's mappings
 * then caps them.
 */
import { clamp } from '@/shared-core/format/numbers';
import type { SurfaceDataset } from './surface-dataset';

const SMALLEST_WIDTH = 0.012;

/** Of the bars of open interest, put and call side by side. */
export interface OpenInterestBarLayout {
  readonly barWidth: number;
  readonly barDepth: number;
  /** From the strike to the middle of a bar. */
  readonly xOffset: number;
}

/** The smallest distance between neighbours in the scene. */
function getMinAdjacentGap(
  values: readonly number[],
  mapValue: (value: number) => number,
): number | undefined {
  const gaps = values.slice(1).map((value, index) => mapValue(value) - mapValue(values[index]!));
  // Gaps of zero are left out. With fewer than two values `Math.min` gets nothing and returns
  // Infinity, which becomes undefined.
  const smallest = Math.min(...gaps.filter((gap) => gap > 0));
  return Number.isFinite(smallest) ? smallest : undefined;
}

const defaultSize = (count: number) => (count > 1 ? clamp(1.9 / count, 0.014, 0.042) : 0.034);

export function resolveOpenInterestBarLayout({
  strikes,
  days,
  mappings,
}: SurfaceDataset): OpenInterestBarLayout {
  const [width, depth] = [defaultSize(strikes.length), defaultSize(days.length)];
  const strikeGap = getMinAdjacentGap(strikes, mappings.strikeToX);
  const daysGap = getMinAdjacentGap(days, mappings.daysToZ);
  const pairGap = strikeGap === undefined ? width * 0.16 : strikeGap * 0.06;
  // Twenty strikes lie 0.1 apart: the pair gap is 0.006, so a bar gets at most (0.084 - 0.006) / 2
  // = 0.039, less than the default 0.042.
  const widest = strikeGap === undefined ? width : Math.max((strikeGap * 0.84 - pairGap) / 2, SMALLEST_WIDTH);
  const barWidth = Math.min(width, widest);
  const deepest = daysGap === undefined ? depth : Math.min(depth, daysGap * 0.28);
  return {
    barWidth,
    barDepth: Math.min(Math.max(barWidth * 0.94, SMALLEST_WIDTH), deepest),
    xOffset: barWidth / 2 + pairGap / 2,
  };
}
