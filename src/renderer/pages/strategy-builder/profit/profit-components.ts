import { getColorByNumberSign } from '@/shared-core/format/sign-colors';
import { PROFIT_COMPONENT_KEYS } from '@/strategy-core/attribution/position-attribution';
import type { ProfitChartPoint } from './profit-sections';

const LOOKS = {
  deltaProfit: { label: 'Delta', color: 'var(--zent-red)' },
  gammaProfit: { label: 'Gamma', color: 'var(--zent-yellow-amber)' },
  vegaProfit: { label: 'Vega', color: 'var(--zent-green)' },
  thetaProfit: { label: 'Theta', color: 'var(--chart-5)' },
  residualProfit: { label: '未解释', color: 'var(--muted-foreground)' },
};

/** What a profit comes from. */
export const PROFIT_COMPONENT_SPECS = PROFIT_COMPONENT_KEYS.map((key) => ({ key, ...LOOKS[key] }));

/** One bar. */
export interface GreekSummaryDatum {
  name: string;
  value: number;
  color: string;
}

/** The last known profit and its parts. */
export function buildGreekSummaryData(points: readonly ProfitChartPoint[]): GreekSummaryDatum[] {
  const last = points.at(-1);
  if (!last) return [];
  const total = last.totalProfit ?? 0;
  return [
    { name: '合计', value: total, color: getColorByNumberSign(total) },
    ...PROFIT_COMPONENT_SPECS.map(({ key, label, color }) => ({ name: label, value: last[key] ?? 0, color })),
  ];
}
