import type { ChartSeries } from './chart-description';
import { STRIKE_OPEN_INTEREST_SERIES_NAMES, type StrikeOpenInterestBars } from './strike-open-interest';

/** `text` is readable on every theme's tips, where the colours of the bars are too dark. */
export const CHART_OI_COLORS = {
  call: { current: 'var(--oi-call)', previous: 'var(--oi-call-previous)', text: 'var(--zent-red)' },
  put: { current: 'var(--oi-put)', previous: 'var(--oi-put-previous)', text: 'var(--zent-green)' },
} as const;

interface BarOptions {
  barWidth?: number;
  /** The month, where several share a chart. */
  nameSuffix?: string;
  xAxisIndex?: number;
  yAxisIndex?: number;
}

/** For their value axis: a few lots closed at one strike need no room of their own. */
export const openInterestRange = (axisLabel: object) => ({
  min: ({ min }: { min: number }) => Math.min(min, 0),
  // There is no half a lot.
  minInterval: 1,
  axisLabel: { ...axisLabel, showMinLabel: false },
});

const zeroLine = {
  name: 'zero',
  yAxis: 0,
  symbol: 'none',
  label: { show: false },
  lineStyle: { color: 'var(--smile-zero)', width: 1, type: 'solid' },
};

/** Bars under a smile: the day's change first, what was there before on top of it, so that both add up to today. */
export function createStrikeOpenInterestBarSeries(
  data: Partial<StrikeOpenInterestBars> = {},
  { barWidth = 6, nameSuffix, xAxisIndex = 0, yAxisIndex = 1 }: BarOptions = {},
): ChartSeries[] {
  return STRIKE_OPEN_INTEREST_SERIES_NAMES.map((name, index) => {
    const colors = CHART_OI_COLORS[name.endsWith('_c') ? 'call' : 'put'];
    return {
      name: nameSuffix ? `${name}@${nameSuffix}` : name,
      type: 'bar',
      xAxisIndex,
      yAxisIndex,
      barWidth,
      stack: name.endsWith('_c') ? 'OI_C' : 'OI_P',
      itemStyle: { color: name.startsWith('strike_oid') ? colors.current : colors.previous },
      data: data[name] ?? [],
      ...(index === 0 && { markLine: { silent: true, symbol: 'none', data: [zeroLine] } }),
    };
  });
}
