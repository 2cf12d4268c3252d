import { isFiniteNumber } from '@/shared-core/format/numbers';
import { calculateDTE } from '@/shared-core/instruments/days-to-expiry';
import type { MarketRow } from './live-market';

export const NEAR_EXPIRY_MAX_DAYS = 7;

/** An expired month is near expiry, too. */
export const isNearExpiry = (expiryDate: string) =>
  Math.round(calculateDTE(expiryDate)) <= NEAR_EXPIRY_MAX_DAYS;

export interface OverviewSummary {
  /** Products with a change of both price and volatility; what stands still counts as rising. */
  count: number;
  upCount: number;
  downCount: number;
  ivUpCount: number;
  ivDownCount: number;
  nearExpiryCount: number;
  sectorCount: number;
  meanAtmvPercentile: number | null;
  meanSkewPercentile: number | null;
}

function mean(values: readonly unknown[]): number | null {
  const known = values.filter(isFiniteNumber);
  return known.length > 0 ? known.reduce((sum, value) => sum + value, 0) / known.length : null;
}

/** The market at a glance. */
export function buildOverviewSummary(rows: readonly MarketRow[]): OverviewSummary {
  const moving = rows.filter((row) => isFiniteNumber(row.ctn) && isFiniteNumber(row.atmv_1dchg));
  const countOf = (test: (row: MarketRow) => boolean) => moving.filter(test).length;
  const upCount = countOf((row) => Number(row.ctn) >= 0);
  const ivUpCount = countOf((row) => Number(row.atmv_1dchg) >= 0);
  return {
    count: moving.length,
    upCount,
    downCount: moving.length - upCount,
    ivUpCount,
    ivDownCount: moving.length - ivUpCount,
    nearExpiryCount: countOf(
      ({ expiry_date }) => Boolean(expiry_date?.trim()) && isNearExpiry(expiry_date!.trim()),
    ),
    sectorCount: new Set(rows.map(({ sector }) => sector?.trim()).filter(Boolean)).size,
    meanAtmvPercentile: mean(rows.map((row) => row.atmv_percentile)),
    meanSkewPercentile: mean(rows.map((row) => row.skew_percentile)),
  };
}
