import { isFiniteNumber, toFiniteNumberOrNull } from '@/shared-core/format/numbers';
import { isValidVol } from '@/shared-core/quotes/volatility';
import type { SmilePoint, VolatilityExpiryData } from '../../market-parts/smile/expiry-data';
import {
  type NormalizedOpenInterest,
  normalizeStrikeOpenInterestData,
} from '../../market-parts/smile/strike-open-interest';
import { buildIvPoints, type IvPoint, type SmileRow } from './iv-points';

/** What the chart of one month draws. */
export interface SmileModel {
  readonly minStrike: number;
  readonly maxStrike: number;
  readonly strikes: readonly number[];
  /** In the order of `IV_SERIES`. */
  readonly ivPoints: readonly (readonly IvPoint[])[];
  readonly todayLine: readonly SmilePoint[];
  readonly yesterdayLine: readonly SmilePoint[];
  readonly openInterest: NormalizedOpenInterest;
  readonly deltas: Pick<VolatilityExpiryData, 'delta_tday_call' | 'delta_tday_put'>;
}

/** The strikes worth showing, never more than there are. */
export function getVisibleStrikeRange(
  rows: readonly SmileRow[],
  yesterday: VolatilityExpiryData | null,
): [min: number, max: number] {
  const [lowest, highest] = [rows[0]?.strike ?? 0, rows.at(-1)?.strike ?? 0];
  const [from, to] = (yesterday?.display_strike ?? []).map(toFiniteNumberOrNull);
  if (from == null || to == null) return [lowest, highest];
  return [Math.max(from, lowest), Math.min(to, highest)];
}

const deltasOf = (rows: readonly SmileRow[], side: 'call' | 'put') =>
  rows.flatMap((row): SmilePoint[] => {
    const delta = row[side]?.delta;
    return isFiniteNumber(delta) ? [[row.strike, delta]] : [];
  });

/** `rows` come by ascending strike. */
export function buildSmileModel(
  rows: readonly SmileRow[],
  yesterday: VolatilityExpiryData | null,
): SmileModel | null {
  if (rows.length === 0) return null;
  const [minStrike, maxStrike] = getVisibleStrikeRange(rows, yesterday);
  const isVisible = (strike: unknown) => isFiniteNumber(strike) && strike >= minStrike && strike <= maxStrike;
  const visible = rows.filter(({ strike }) => isVisible(strike));
  return {
    minStrike,
    maxStrike,
    strikes: visible.map(({ strike }) => strike),
    ivPoints: buildIvPoints(visible, maxStrike - minStrike),
    todayLine: visible.flatMap(({ strike, call, put }): SmilePoint[] => {
      const volatility = [call?.iv, put?.iv].find(isValidVol);
      return volatility === undefined ? [] : [[strike, volatility]];
    }),
    yesterdayLine: (yesterday?.theovol_yday ?? []).filter(
      (point) => Array.isArray(point) && isVisible(point[0]) && isValidVol(point[1]),
    ),
    openInterest: normalizeStrikeOpenInterestData(visible, yesterday ?? {}),
    deltas: { delta_tday_call: deltasOf(visible, 'call'), delta_tday_put: deltasOf(visible, 'put') },
  };
}
