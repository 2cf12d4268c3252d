import { formatNumber, toFiniteNumberOrNull } from '@/shared-core/format/numbers';
import type { LightChartIndicators } from '@/shared-core/series/light-chart-header';
import { knownFigure } from '../smile/expiry-data';

type Figure = number | string | null;

/** What the options of a month say about it. Volatilities in percent, ranks from 0 to 100. */
export interface OptionMetrics {
  readonly iv?: Figure;
  /** The same a trading day earlier. */
  readonly iv_1d_pre?: Figure;
  readonly rv?: Figure;
  readonly skew?: Figure;
  readonly ivPercentile?: Figure;
  readonly skewPercentile?: Figure;
  /** The fit behind the figures follows the market. */
  readonly isReadyFit?: boolean;
}

export const toOptionMetrics = (fields: Partial<LightChartIndicators>): OptionMetrics => ({
  iv: fields.atmv,
  iv_1d_pre: fields.atmv_1d_pre,
  rv: fields.rv22,
  skew: fields.skew,
  ivPercentile: fields.atmvPercentile,
  skewPercentile: fields.skewPercentile,
  isReadyFit: fields.isReadyFit,
});

export const parseMetricNumber = toFiniteNumberOrNull;

const formatKnown = (value: unknown, format: (known: number) => string): string => {
  const number = knownFigure(value);
  return number === null ? '--' : format(number);
};

export const formatMetricValue = (value: unknown, precision = 2): string =>
  formatKnown(value, (known) => formatNumber(known, precision));

/** 0 is the lowest of all where the figure that it ranks is known; else the service knows neither. */
export const knownPercentile = (value: unknown, ranked: unknown): number | null =>
  knownFigure(ranked) === null ? knownFigure(value) : toFiniteNumberOrNull(value);

export const formatPercentile = (percentile: number): string => `${Math.round(percentile)}%`;

const toShown = (volatility: number) => Number(formatNumber(volatility, 2));

/** The change of the volatility in a day, as the two read on the screen; none while either is unknown. */
export function volatilityChange({ iv, iv_1d_pre }: OptionMetrics): number | undefined {
  const [today, yesterday] = [knownFigure(iv), knownFigure(iv_1d_pre)];
  return today === null || yesterday === null ? undefined : toShown(today) - toShown(yesterday);
}
