import type { Bar, PriceScaleMode } from '../contract';
import { firstFiniteClose, hasPrices } from './bars';

export type PriceDataRules = {
  /** Of a market's calendar, where the axis leaves its closed hours out. */
  marketCalendar: { isTradingTime(time: number): boolean } | undefined;
  priceScaleMode: PriceScaleMode;
  /** Changes in per cent count from the first close. */
  automaticBaseValue: boolean;
};

const hasOnlyPositivePrices = (bar: Bar) =>
  !hasPrices(bar) || (bar.open > 0 && bar.high > 0 && bar.low > 0 && bar.close > 0);

export function checkPositivePrices(bars: readonly Bar[], scale: string): void {
  if (!bars.every(hasOnlyPositivePrices)) throw new RangeError(`${scale} requires positive OHLC prices`);
}

/** Whether the chart's own axes can show these bars of the primary series. */
export function validateCanvasPriceData(
  bars: readonly Bar[],
  { marketCalendar, priceScaleMode, automaticBaseValue }: PriceDataRules,
  needsAutomaticBase: boolean,
): void {
  if (marketCalendar && !bars.every(({ time }) => marketCalendar.isTradingTime(time)))
    throw new RangeError('Market mode bar timestamps must fall within a configured trading session');
  if (priceScaleMode === 'logarithmic') checkPositivePrices(bars, 'Logarithmic Canvas price scale');
  if (automaticBaseValue && needsAutomaticBase && firstFiniteClose(bars) === 0)
    throw new RangeError(`${priceScaleMode} Canvas price scale requires a non-zero first close`);
}
