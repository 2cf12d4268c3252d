/*
 * Reduces the smile charts to plain pairs of strike and value, the input of the dataset. For each
 * chart one series is chosen for volatility, one for puts and one for calls; its entries are then
 * parsed, and those that are malformed or do not count are dropped. A chart left without points
 * stays in the list with empty arrays.
 */
import { isValidVol } from '@/shared-core/quotes/volatility';
import type { VolatilityChart } from '../../../../shared/market-parts/smile/smile-charts';

export interface StrikeValue {
  readonly strike: number;
  readonly value: number;
}

/** What the surface takes from the smile of a month. */
export interface NormalizedSurfaceChart {
  readonly daysToExpiry: number;
  readonly volPoints: readonly StrikeValue[];
  readonly putOiPoints: readonly StrikeValue[];
  readonly callOiPoints: readonly StrikeValue[];
}

/** Of the smile's chart, only its series are read. */
export type SurfaceChart = Pick<VolatilityChart, 'daysToExpiry'> & {
  readonly options: { readonly series: readonly SurfaceSeries[] };
};

interface SurfaceSeries {
  readonly name: string;
  readonly type: string;
  readonly data: readonly unknown[];
}

const VOL_SERIES_PRIORITY = ['今日波动率'];
const PUT_OI_SERIES_PRIORITY = ['strike_poi_p', 'strike_oid_p'];
const CALL_OI_SERIES_PRIORITY = ['strike_poi_c', 'strike_oid_c'];

/** Without the month, which stands behind "@". */
const getBaseSeriesName = ({ name }: SurfaceSeries) => name.split('@')[0]!.trim();

function findPreferredSeries(
  series: readonly SurfaceSeries[],
  names: readonly string[],
  standsIn: (series: SurfaceSeries) => boolean,
): SurfaceSeries | undefined {
  for (const name of names) {
    const named = series.find((one) => getBaseSeriesName(one) === name);
    if (named) return named;
  }
  return series.find(standsIn);
}

/** Reads [strike, value], also where the pair is the value of a record. */
function extractStrikeValuePair(entry: unknown): StrikeValue | undefined {
  const pair: unknown = Array.isArray(entry) ? entry : (entry as { value?: unknown } | null)?.value;
  if (!Array.isArray(pair) || pair.length < 2) return undefined;
  // Figures may come as text: ['110', '16'] gives strike 110 and value 16, while ['y', 5] becomes
  // NaN and is dropped.
  const [strike, value] = [Number(pair[0]), Number(pair[1])];
  return Number.isFinite(strike) && Number.isFinite(value) ? { strike, value } : undefined;
}

const pointsOf = (series: SurfaceSeries | undefined, counts: (value: number) => boolean): StrikeValue[] =>
  (series?.data ?? []).flatMap((entry) => {
    const point = extractStrikeValuePair(entry);
    return point && counts(point.value) ? [point] : [];
  });

const toVolPoints = (series?: SurfaceSeries) => pointsOf(series, isValidVol);
const toOiPoints = (series?: SurfaceSeries) => pointsOf(series, (value) => value > 0);

export function normalizeSurfaceCharts(charts: readonly SurfaceChart[]): NormalizedSurfaceChart[] {
  // The days later serve as row key and as a coordinate, so a chart whose days are NaN has to go
  // here.
  return charts
    .filter(({ daysToExpiry }) => Number.isFinite(daysToExpiry))
    .map(({ daysToExpiry, options: { series } }) => {
      // Failing the listed names, the first series whose base name has the side's ending stands
      // in.
      const interest = (names: readonly string[], ending: string) =>
        toOiPoints(findPreferredSeries(series, names, (one) => getBaseSeriesName(one).endsWith(ending)));
      return {
        daysToExpiry,
        volPoints: toVolPoints(
          findPreferredSeries(series, VOL_SERIES_PRIORITY, ({ type }) => type === 'line'),
        ),
        putOiPoints: interest(PUT_OI_SERIES_PRIORITY, '_p'),
        callOiPoints: interest(CALL_OI_SERIES_PRIORITY, '_c'),
      };
    });
}
