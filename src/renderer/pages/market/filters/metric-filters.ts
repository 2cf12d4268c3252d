import type { CtamapRow } from '@/http/market/ctamap';
import { toFiniteNumberOrNull } from '@/shared-core/format/numbers';
import { calculateDTE } from '@/shared-core/instruments/days-to-expiry';
import {
  EMPTY_MARKET_METRIC_RANGE,
  MARKET_METRIC_FIELD_KEYS,
  type MarketMetricField,
  type MarketMetricFieldConfig,
  type MarketMetricFilters,
  type MarketMetricQuickFilter,
  type MarketMetricRange,
  metricConfig,
} from './metric-fields';

export interface MetricFilterOptions {
  /** A chosen expiry day has settled the days left. */
  skipRemainingDays?: boolean;
}

export const createDefaultMarketMetricFilters = (): MarketMetricFilters =>
  Object.fromEntries(
    MARKET_METRIC_FIELD_KEYS.map((field) => [field, { ...EMPTY_MARKET_METRIC_RANGE }]),
  ) as MarketMetricFilters;

export const isMarketMetricRangeActive = ({ min, max }: MarketMetricRange) =>
  min.trim() !== '' || max.trim() !== '';

export const isMarketMetricRangeEqual = (a: MarketMetricRange, b: MarketMetricRange) =>
  a.min.trim() === b.min.trim() && a.max.trim() === b.max.trim();

export const getActiveMarketMetricFieldKeys = (
  filters: MarketMetricFilters,
  { skipRemainingDays = false }: MetricFilterOptions = {},
): MarketMetricField[] =>
  MARKET_METRIC_FIELD_KEYS.filter(
    (field) => isMarketMetricRangeActive(filters[field]) && !(skipRemainingDays && field === 'remainingDays'),
  );

const patchOf = ({ patch }: MarketMetricQuickFilter) =>
  Object.entries(patch) as [MarketMetricField, MarketMetricRange][];

export const isMarketMetricQuickFilterApplied = (
  current: MarketMetricFilters,
  quick: MarketMetricQuickFilter,
) => patchOf(quick).every(([field, range]) => isMarketMetricRangeEqual(current[field], range));

export function toggleMarketMetricQuickFilter(
  current: MarketMetricFilters,
  quick: MarketMetricQuickFilter,
): MarketMetricFilters {
  const applied = isMarketMetricQuickFilterApplied(current, quick);
  const ranges = patchOf(quick).map(([field, range]) => [
    field,
    { ...(applied ? EMPTY_MARKET_METRIC_RANGE : range) },
  ]);
  return { ...current, ...Object.fromEntries(ranges) };
}

export const toggleMarketMetricFieldPreset = (
  current: MarketMetricRange,
  preset: MarketMetricRange,
): MarketMetricRange => ({
  ...(isMarketMetricRangeEqual(current, preset) ? EMPTY_MARKET_METRIC_RANGE : preset),
});

/** A row's figure as users read it. */
export function getMarketMetricValue(row: CtamapRow, field: MarketMetricField): number | null {
  if (field === 'remainingDays') {
    const expiry = row.expiry_date?.trim();
    return expiry ? Math.round(calculateDTE(expiry)) : null;
  }
  const value = toFiniteNumberOrNull(row[field]);
  if (value === null) return null;
  const { displayScale = 1, round } = metricConfig(field);
  return round ? Math.round(value * displayScale) : value * displayScale;
}

/** Both bounds belong to the range; one that is no number lets nothing through. */
export function matchesNumericRange(value: number | null, { min, max }: MarketMetricRange): boolean {
  if (value === null || !Number.isFinite(value)) return false;
  const isWithin = (bound: string, distance: (limit: number) => number) =>
    bound.trim() === '' || distance(Number(bound)) >= 0;
  return isWithin(min, (limit) => value - limit) && isWithin(max, (limit) => limit - value);
}

export const matchesMarketMetricFilters = (
  row: CtamapRow,
  filters: MarketMetricFilters,
  options?: MetricFilterOptions,
) =>
  getActiveMarketMetricFieldKeys(filters, options).every((field) =>
    matchesNumericRange(getMarketMetricValue(row, field), filters[field]),
  );

export function filterByMarketMetricFilters<T extends CtamapRow>(
  rows: readonly T[],
  filters: MarketMetricFilters,
  options?: MetricFilterOptions,
): T[] {
  if (getActiveMarketMetricFieldKeys(filters, options).length === 0) return [...rows];
  return rows.filter((row) => matchesMarketMetricFilters(row, filters, options));
}

/** 20% ≤ 隐波百分位 ≤ 80% */
export function formatMarketMetricRangeLabel(
  range: MarketMetricRange,
  { label, unit = '' }: Pick<MarketMetricFieldConfig, 'label' | 'unit'>,
): string {
  const [min, max] = [range.min.trim(), range.max.trim()];
  if (min && max) return `${min}${unit} ≤ ${label} ≤ ${max}${unit}`;
  return min ? `${label} ≥ ${min}${unit}` : `${label} ≤ ${max}${unit}`;
}
