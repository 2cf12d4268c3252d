import type { OutputType } from '../strategy/output-type';
import type { Strategy } from '../strategy/strategy';

export interface LineStyle {
  dashArray?: string;
  opacity: number;
}

interface ValueDomain {
  /** Top and bottom, with a margin. */
  extent: [top: number, bottom: number];
  minY: number;
  maxY: number;
}

const MARGIN = 0.1;
const SAMPLES = 25;

/** Days to expiry of the profit lines: from the start down to expiry, for more lines with stations between. */
function getLineDtes(strategy: Strategy, count: number, start?: number | null): number[] {
  const earliest = strategy.earliestSeries?.dte ?? 0;
  const first = start ?? earliest;
  if (first === 0) return [0];
  const stations = [
    [4, earliest * 0.5],
    [3, earliest * 0.25],
    [2, 0],
  ] as const;
  const others = stations.filter(([lines, dte]) => count >= lines && dte <= first).map(([, dte]) => dte);
  return [first, ...others];
}

/** The nearer a line is to expiry, the fainter and the more broken. */
function getStyle(index: number, count: number): LineStyle {
  const fromEnd = count - index;
  if (fromEnd === 3 && count > 3) return { dashArray: '8', opacity: 0.8 };
  if (fromEnd === 2 && count > 2) return { dashArray: '5', opacity: 0.6 };
  if (fromEnd === 1 && count > 1) return { dashArray: '1 5', opacity: 0.4 };
  return { opacity: 1 };
}

/** The values that the lines take between two prices. */
function getYDomain(
  strategy: Strategy,
  dtes: readonly number[],
  upper: number,
  lower: number,
  outputType: OutputType,
): ValueDomain {
  const step = (upper - lower) / SAMPLES;
  const prices = Array.from({ length: SAMPLES }, (_, index) => lower + index * step);
  const strikes = strategy.strikes.filter((strike) => strike >= lower && strike <= upper);
  let minY = Number.POSITIVE_INFINITY;
  let maxY = Number.NEGATIVE_INFINITY;
  for (const dte of new Set([strategy.earliestSeries?.dte ?? 0, ...dtes])) {
    for (const price of [...prices, upper, ...strikes]) {
      const value = strategy.getTheoreticalAs(price, dte, outputType);
      if (value < minY) minY = value;
      if (value > maxY) maxY = value;
    }
  }
  const margin = MARGIN * (maxY - minY);
  return { extent: [maxY + margin, minY - margin], minY, maxY };
}

export const StrategyChartLines = { getLineDtes, getStyle, getYDomain } as const;
