import { calculateChangePercentage } from '../format/numbers';
import type { DailyOhlcRecord } from './history-bars';

export interface LightChartPriceInfo {
  currentPrice: number;
  percentageChange: number;
  preClose?: number;
  preClose1w?: number;
}

/** What the page's header takes from a last bar; the close before the five-day window is sent by some. */
export function buildLightChartPriceInfo(
  bar: DailyOhlcRecord & { pre_close_1w?: number | null },
): Partial<LightChartPriceInfo> {
  const { close, pre_close, pre_close_1w } = bar;
  return {
    ...(close && { currentPrice: close, percentageChange: calculateChangePercentage(pre_close, close) }),
    ...(pre_close && { preClose: pre_close }),
    ...(pre_close_1w && { preClose1w: pre_close_1w }),
  };
}

export interface LightChartIndicators {
  skew: number;
  skewPercentile: number;
  atmv: number;
  atmv_1d_pre: number;
  atmvPercentile: number;
  rv22: number;
  isReadyFit: boolean;
}

const INDICATOR_FIELDS = {
  skew: 'skew',
  skew_percentile: 'skewPercentile',
  atmv: 'atmv',
  atmv_1d_pre: 'atmv_1d_pre',
  atmv_percentile: 'atmvPercentile',
  rv22: 'rv22',
} as const;

/** Only what the record carries; null when it carries none of it. */
export function formatLightChartIndicatorUpdates(
  record: Readonly<Record<string, unknown>>,
): Partial<LightChartIndicators> | null {
  const updates: Partial<LightChartIndicators> = {};
  for (const [source, field] of Object.entries(INDICATOR_FIELDS)) {
    if (source in record) updates[field] = Number(record[source] ?? 0);
  }
  if ('ready_fit' in record) updates.isReadyFit = Boolean(record.ready_fit ?? false);
  return Object.keys(updates).length > 0 ? updates : null;
}

/** The same for the screen: new options have a volatility before it has a rank, and 0 would be the lowest of all. */
export function readOptionIndicators(
  record: Readonly<Record<string, unknown>>,
): Partial<LightChartIndicators> | null {
  const updates = formatLightChartIndicatorUpdates(record);
  if (updates && record.atmv_percentile === null) updates.atmvPercentile = Number.NaN;
  if (updates && record.skew_percentile === null) updates.skewPercentile = Number.NaN;
  return updates;
}
