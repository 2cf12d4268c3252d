/*
 * Reads strike and value pairs back out of a chart's series, found by base name, and leaves an
 * empty list when no series matches.
 */
import { isFiniteNumber } from '@/shared-core/format/numbers';
import type { ChartSeries } from '../smile/chart-description';
import { seriesBaseName } from '../smile/strike-open-interest';

export interface SharePoint {
  readonly strike: number;
  readonly value: number;
}

function extractPair(entry: unknown): SharePoint[] {
  // An entry is either the bare pair or an object that holds it under value; null and other shapes
  // end as undefined figures, which the check drops.
  const pair: unknown = Array.isArray(entry) ? entry : (entry as { value?: unknown } | null)?.value;
  const [strike, value] = Array.isArray(pair) ? pair : [];
  return isFiniteNumber(strike) && isFiniteNumber(value) ? [{ strike, value }] : [];
}

/** The points of the first series of that name, by ascending strike. */
export function readSeriesPoints(series: readonly ChartSeries[], baseName: string): SharePoint[] {
  const found = series.find(({ name }) => seriesBaseName(name).trim() === baseName);
  return (found?.data ?? []).flatMap(extractPair).sort((a, b) => a.strike - b.strike);
}
