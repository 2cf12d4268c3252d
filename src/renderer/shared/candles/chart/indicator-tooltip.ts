import type { IndicatorTooltipSource } from '@/charts/candlestick/contract';

/** For indicators whose values the widget writes itself. */
export const hideIndicatorTooltip = (): IndicatorTooltipSource => ({
  name: '',
  calcParamsText: '',
  legends: [],
  features: [],
});
