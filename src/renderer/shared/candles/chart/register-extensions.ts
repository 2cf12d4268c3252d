import { registerYAxis } from '@/charts/candlestick/axis/y-axis-types';
import type { IndicatorTemplate } from '@/charts/candlestick/contract';
import { registerIndicator } from '@/charts/candlestick/indicators/indicator-registry';
import { areaIndicator } from './area-indicator';
import { ATMV_Y_AXIS_NAME, KLINE_INDICATORS } from './chart-constants';
import { hideIndicatorTooltip } from './indicator-tooltip';
import { preCloseIndicator } from './pre-close-indicator';
import { volumeIndicator } from './volume-indicator';

/** A value that the bars carry themselves. */
const barLine = (
  name: string,
  shortName: string,
  precision: number,
  key: 'openInterest' | 'atmv',
  title: string,
): IndicatorTemplate => ({
  name,
  shortName,
  precision,
  series: 'normal',
  figures: [{ key, title, type: 'line' }],
  createTooltipDataSource: hideIndicatorTooltip,
  calc: (bars) =>
    bars.map((bar) => {
      const value = bar[key];
      return typeof value === 'number' ? { [key]: value } : {};
    }),
});

let isRegistered = false;

/** What the widget's charts draw besides the common indicators. */
export function registerExtensions(): void {
  if (isRegistered) return;
  isRegistered = true;
  const { openInterest, atmv } = KLINE_INDICATORS;
  registerIndicator(areaIndicator);
  registerIndicator(volumeIndicator);
  registerIndicator(preCloseIndicator);
  registerIndicator(barLine(openInterest, 'OI', 0, 'openInterest', '持仓量: '));
  registerIndicator(barLine(atmv, 'ATMV', 2, 'atmv', 'atmv: '));
  // In percent whatever the contract's price step is.
  registerYAxis({
    name: ATMV_Y_AXIS_NAME,
    displayValueToText: (value) => value.toFixed(2),
    minSpan: () => 0.01,
  });
}
