import type { ChartStore } from '../contract';
import type { YAxis } from './axis-contract';

/** Any number as the chart writes it: thousands grouped, long runs of zeros folded. */
export const groupedText = (store: ChartStore, text: string): string =>
  store.getDecimalFold().format(store.getThousandsSeparator().format(text));

/** A value as an axis writes it: on a percentage axis 104 reads "4.00%". */
export function axisText(
  axis: YAxis,
  store: ChartStore,
  value: number,
  precision: number,
  abbreviate = false,
): string {
  const context = { range: axis.getRange() };
  const shown = axis.realValueToDisplayValue(axis.valueToRealValue(value, context), context);
  const text = axis.displayValueToText(shown, precision);
  return groupedText(store, abbreviate ? store.getInnerFormatter().formatBigNumber(text) : text);
}
