import type { ChartImp } from '@/charts/candlestick/chart';
import { PaneIdConstants } from '@/charts/candlestick/constants';
import type { Indicator } from '@/charts/candlestick/contract';
import { CHART_INDICATORS, type ChartIndicator } from '../settings/chart-indicators';
import { KLINE_INDICATORS } from './chart-constants';
import { hideIndicatorTooltip } from './indicator-tooltip';

export interface IndicatorPane {
  /** In the catalogue of indicators. */
  readonly id: string;
  readonly indicator: Indicator;
  readonly element: HTMLElement;
}

const candlePane = PaneIdConstants.CANDLE;
const ALWAYS_THERE = [KLINE_INDICATORS.area, KLINE_INDICATORS.volume];

const engineName = ({ id }: ChartIndicator) => (id === 'OI' ? KLINE_INDICATORS.openInterest : id);
const isSame = (one: readonly number[], other: readonly number[]) =>
  one.length === other.length && one.every((value, at) => value === other[at]);

/** Puts the chosen indicators on the chart and takes the others off. Returns the panes below the candles. */
export function syncIndicators(
  chart: ChartImp,
  indicators: readonly string[],
  params: Readonly<Record<string, readonly number[]>>,
): IndicatorPane[] {
  const wanted = CHART_INDICATORS.filter(({ id }) => indicators.includes(id));
  const kept = new Set<string>([
    ...ALWAYS_THERE,
    KLINE_INDICATORS.atmv,
    KLINE_INDICATORS.preClose,
    ...wanted.map(engineName),
  ]);
  for (const { name, id } of chart.getIndicators()) if (!kept.has(name)) chart.removeIndicator({ id });
  for (const name of ALWAYS_THERE) {
    if (chart.getIndicators({ name }).length === 0) chart.createIndicator({ name, paneId: candlePane }, true);
  }
  for (const row of wanted) putOn(chart, row, [...(params[row.id] ?? row.params)]);

  return CHART_INDICATORS.flatMap((row) => {
    const [indicator] = row.placement === 'sub' ? chart.getIndicators({ name: engineName(row) }) : [];
    const element = indicator && chart.getDom(indicator.paneId);
    return indicator && element ? [{ id: row.id, indicator, element }] : [];
  });
}

function putOn(chart: ChartImp, row: ChartIndicator, calcParams: number[]): void {
  const name = engineName(row);
  const [present] = chart.getIndicators({ name });
  if (present) {
    if (!isSame(present.calcParams, calcParams)) chart.overrideIndicator({ id: present.id, calcParams });
  } else if (row.placement === 'main') {
    chart.createIndicator({ name, calcParams, paneId: candlePane }, true);
  } else {
    chart.createIndicator({ name, calcParams, createTooltipDataSource: hideIndicatorTooltip });
  }
}
