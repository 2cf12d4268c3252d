import type { OverlayPoint, OverlaySeries } from '@/http/spreads/spreads-api';
import { clamp } from '@/shared-core/format/numbers';
import { type Plot, type Range, rangeOf, valueRange } from './plot';

/** For a wide place and for a narrow one, where the drawing shrinks to half its size. */
const DENSITY = {
  sheet: { width: 920, height: 286, left: 64, right: 886, top: 26, bottom: 244 },
  sidebar: { width: 920, height: 520, left: 96, right: 880, top: 28, bottom: 450 },
} as const;

export type OverlayDensity = keyof typeof DENSITY;

/** As large as the small texts around the drawing, in the pixels of the page. */
const TEXT_SIZE = 11;

/** The drawing for a place of that width: its texts shrink and grow with it, within what has room beside the lines. */
export function overlayPlot(density: OverlayDensity, shownWidth: number): Plot {
  const plot = DENSITY[density];
  return { ...plot, textSize: clamp((TEXT_SIZE * plot.width) / shownWidth, 10, 26) };
}

type PricedPoint = OverlayPoint & { spread: number };
const isPriced = (point: OverlayPoint): point is PricedPoint => point.spread !== null;

/** A year keeps its colour while others are hidden. */
export const yearColor = ({ selected }: OverlaySeries, index: number): string =>
  selected ? 'var(--primary-ink)' : `var(--spread-year-${(index % 6) + 1})`;

/** The days of all years, and the values of those that are shown; none without a single value. */
export function overlayRanges(
  series: readonly OverlaySeries[],
  isMuted: (year: number) => boolean,
): { days: Range; values: Range } | undefined {
  const all = series.flatMap(({ points }) => points.filter(isPriced));
  if (all.length === 0) return undefined;
  const shown = series.filter(({ year }) => !isMuted(year)).flatMap(({ points }) => points.filter(isPriced));
  return {
    days: rangeOf(all.map((point) => point.relative_day)),
    values: valueRange((shown.length > 0 ? shown : all).map(({ spread }) => spread)),
  };
}

/** The last value of the year that is looked at. */
export function latestPoint(series: readonly OverlaySeries[]): PricedPoint | undefined {
  const points = series.find(({ selected }) => selected)?.points.filter(isPriced) ?? [];
  return points.reduce<PricedPoint | undefined>(
    (last, point) => (last && last.relative_day > point.relative_day ? last : point),
    undefined,
  );
}

const NEAREST_DAYS = 3;

/** What a year cost around a day; none when it has no value near it. */
export function readingAt({ points }: OverlaySeries, day: number): PricedPoint | undefined {
  let best: PricedPoint | undefined;
  let distance = NEAREST_DAYS + 1;
  for (const point of points) {
    const own = Math.abs(point.relative_day - day);
    if (own < distance && isPriced(point)) [best, distance] = [point, own];
  }
  return best;
}

/** The day below a place in the drawing; none beside the plot. */
export function dayAt(x: number, { left, right }: Plot, { low, high }: Range): number | null {
  if (x < left || x > right) return null;
  return Math.round(low + ((x - left) / (right - left)) * (high - low));
}

/** The first step begins at the last day. */
export const stepDay = (cursor: number | null, step: number, { low, high }: Range): number =>
  clamp((cursor ?? high) + step, low, high);
