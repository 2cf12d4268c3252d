export interface ChartIndicator {
  /** Also the name of the engine's template. */
  id: string;
  label: string;
  nameZh: string;
  /** Over the candles, or in a pane of its own. */
  placement: 'main' | 'sub';
  params: readonly number[];
}

const indicator = (
  id: string,
  nameZh: string,
  placement: ChartIndicator['placement'],
  ...params: number[]
): ChartIndicator => ({ id, label: id, nameZh, placement, params });

export const CHART_INDICATORS: readonly ChartIndicator[] = [
  indicator('MA', '移动平均', 'main', 5, 10, 30, 60),
  indicator('EMA', '指数移动平均', 'main', 6, 12, 20),
  indicator('SMA', '平滑移动平均', 'main', 12, 2),
  indicator('BOLL', '布林带', 'main', 20, 2),
  indicator('SAR', '抛物线转向', 'main', 2, 2, 20),
  indicator('BBI', '多空指标', 'main', 3, 6, 12, 24),
  indicator('OI', '持仓量', 'sub'),
  indicator('MACD', '平滑异同', 'sub', 12, 26, 9),
  indicator('KDJ', '随机指标', 'sub', 9, 3, 3),
  indicator('RSI', '相对强弱', 'sub', 6, 12, 24),
];

/** The chosen indicators, in the order in which they are offered. */
export function readChartIndicators(value: unknown): string[] {
  const chosen: readonly unknown[] = Array.isArray(value) ? value : [];
  return CHART_INDICATORS.map(({ id }) => id).filter((id) => chosen.includes(id));
}

const isParameterList = (value: unknown): value is number[] =>
  Array.isArray(value) && value.every((item) => Number.isFinite(item) && item > 0);

/** The user's own parameters by indicator; a list with anything unusable in it counts as none. */
export function readIndicatorParams(value: unknown): Record<string, number[]> {
  if (typeof value !== 'object' || value === null) return {};
  const params: Record<string, number[]> = {};
  for (const { id } of CHART_INDICATORS) {
    const given: unknown = Object.getOwnPropertyDescriptor(value, id)?.value;
    if (isParameterList(given)) params[id] = given;
  }
  return params;
}
