import { useMemo } from 'react';
import { tipRows } from '@/components/charts/tip-markup';
import type { Currency } from '@/shared-core/format/currency';
import { formatCurrencyAmount } from '@/shared-core/format/numbers';
import { SyncedChart } from '../../../shared/market-parts/series/SyncedChart';
import type { GreekSummaryDatum } from './profit-components';

interface Props {
  summaryData: readonly GreekSummaryDatum[];
  currency: Currency;
}

/** What a profit comes from, one bar each. */
export function ProfitAttributionBarChart({ summaryData, currency }: Props) {
  const options = useMemo(() => describeBars(summaryData, currency), [summaryData, currency]);
  return <SyncedChart options={options} />;
}

const describeBars = (bars: readonly GreekSummaryDatum[], currency: Currency) => ({
  animation: false,
  grid: { left: 8, right: 8, top: 20, bottom: 24 },
  tooltip: {
    trigger: 'axis',
    axisPointer: { type: 'shadow' },
    formatter([item]: readonly { dataIndex: number }[]) {
      const bar = bars[item?.dataIndex ?? -1];
      if (!bar) return '';
      return tipRows([[bar.name, { text: formatCurrencyAmount(bar.value, 2, currency), color: bar.color }]]);
    },
  },
  xAxis: {
    type: 'category',
    data: bars.map(({ name }) => name),
    axisLine: { onZero: false, show: false },
    axisLabel: { interval: 0 },
  },
  yAxis: { type: 'value', show: false, boundaryGap: ['15%', '15%'] },
  series: [
    {
      type: 'bar',
      barCategoryGap: '25%',
      data: bars.map(({ value, color }) => ({
        value,
        itemStyle: { color, borderRadius: value < 0 ? [0, 0, 4, 4] : [4, 4, 0, 0] },
        label: { position: value < 0 ? 'bottom' : 'top' },
      })),
      label: {
        show: true,
        fontSize: 11,
        color: 'var(--foreground)',
        formatter: ({ value }: { value: number }) => formatCurrencyAmount(value, 0, currency),
      },
      labelLayout: { hideOverlap: true },
      markLine: {
        silent: true,
        symbol: 'none',
        label: { show: false },
        lineStyle: { color: 'var(--zent-chart-axis)', type: [4, 4], opacity: 0.6 },
        data: [{ yAxis: 0 }],
      },
    },
  ],
});
