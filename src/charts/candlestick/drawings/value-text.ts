import type { YAxis } from '../axis/axis-contract';
import { groupedText } from '../axis/axis-text';
import { SymbolDefaultPrecisionConstants } from '../constants';
import type { ChartStore, Overlay } from '../contract';

/** A value beside a drawing: a price among the candles, elsewhere as exact as the pane's indicators. */
export function valueText(
  store: ChartStore,
  { paneId }: Overlay,
  yAxis: YAxis | null,
  value: number,
): string {
  const precision =
    (yAxis?.isInCandle() ?? true)
      ? (store.getSymbol()?.pricePrecision ?? SymbolDefaultPrecisionConstants.PRICE)
      : Math.max(0, ...store.getIndicatorsByPaneId(paneId).map((one) => one.precision));
  return groupedText(store, value.toFixed(precision));
}
