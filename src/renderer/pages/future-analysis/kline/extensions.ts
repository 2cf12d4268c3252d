import { registerYAxis } from '@/charts/candlestick/axis/y-axis-types';
import { registerIndicator } from '@/charts/candlestick/indicators/indicator-registry';
import { isFiniteNumber } from '@/shared-core/format/numbers';
import { ATMV_AXIS_NAME, ATMV_INDICATOR_NAME } from './constants';

let isIndicatorRegistered = false;
let isYAxisRegistered = false;

/** A line through the volatilities that the bars carry. */
export function ensureAtmvIndicatorRegistered(): void {
  if (isIndicatorRegistered) return;
  isIndicatorRegistered = true;
  registerIndicator({
    name: ATMV_INDICATOR_NAME,
    shortName: '平值隐波',
    precision: 2,
    series: 'normal',
    figures: [{ key: 'atmv', title: '平值隐波: ', type: 'line' }],
    calc: (bars) => bars.map(({ atmv }) => (isFiniteNumber(atmv) ? { atmv } : {})),
  });
}

/** In percent, whatever the contract's price step is. */
export function ensureYAxisRegistered(): void {
  if (isYAxisRegistered) return;
  isYAxisRegistered = true;
  registerYAxis({
    name: ATMV_AXIS_NAME,
    displayValueToText: (value) => `${value.toFixed(2)}%`,
    minSpan: () => 0.01,
  });
}
