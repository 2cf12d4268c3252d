/*
 * Shapes the parts that volatility answers have in common: a month's indicators, its expiry and
 * gaps for missing values.
 */
import type { OptionSeries } from '../../../market/options/series';
import type { MarketView } from '../../market-view';
import { daysLeft, volatilityFigures } from '../../options/option-figures';
import { NO_VOLATILITY } from '../../options/quote-records';
import { dateText } from '../../times';
import type { FieldName } from '../fields';

/** No volatility is a gap here, not a number that stands for one. */
export const volatilityOrGap = (value: number): number | null => (value === NO_VOLATILITY ? null : value);

/**
 * Only a ready_fit of exactly 1 becomes true; the other figures pass unchanged.
 */
export function indicatorsOf(view: MarketView, series: OptionSeries) {
  const figures = volatilityFigures(view, series);
  return { ...figures, ready_fit: figures.ready_fit === 1 };
}

/**
 * Has to list the keys indicatorsOf returns, as answers spread that record whole.
 */
export const indicatorFields = [
  'atmv',
  'atmv_1d_pre',
  'atmv_percentile',
  'skew',
  'skew_percentile',
  'ready_fit',
  'rv22',
] as const satisfies readonly FieldName[];

/**
 * Days are counted from the view's time, so a view set back gives the days left then.
 */
export const monthOf = ({ at }: MarketView, { exp, expDate, expiry }: OptionSeries) => ({
  exp,
  expiry_date: dateText(expDate),
  days_to_expiry: daysLeft(expiry, at),
});
