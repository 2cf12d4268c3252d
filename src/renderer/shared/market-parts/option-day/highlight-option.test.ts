import { describe, expect, it } from 'vitest';
import type { ChartSeries } from '../smile/chart-description';
import type { VolatilityChart } from '../smile/smile-charts';
import { highlightOptionOnVolChart } from './highlight-option';

describe('a contract on its month’s smile', () => {
  const bar = (name: string): ChartSeries => ({
    name,
    type: 'bar',
    itemStyle: { color: 'ink' },
    data: [[2.95004, 10], [3, 20], 'unreadable'],
  });
  const chart = {
    options: {
      series: [
        { name: '今日波动率', type: 'line', data: [[2.95004, 21]] },
        bar('strike_oid_c@202609'),
        bar('strike_poi_p'),
      ],
    },
  } as unknown as VolatilityChart;
  const opacities = ({ options }: VolatilityChart, index: number) =>
    options.series[index]!.data.map(
      (item) => (item as { itemStyle?: { opacity: number } }).itemStyle?.opacity,
    );

  it('stands out with its side’s bars, once', () => {
    const once = highlightOptionOnVolChart(chart, { right: 'C', strike: '2.95' });
    const twice = highlightOptionOnVolChart(once, { right: 'P', strike: '2.95' });
    expect([opacities(once, 1), opacities(once, 2)]).toEqual([
      [1, 0.22, undefined],
      [0.22, 0.22, undefined],
    ]);
    expect(opacities(twice, 2)).toEqual([1, 0.22, undefined]);
    expect(twice.options.series.slice(3)).toMatchObject([{ label: { formatter: '沽 2.95' } }]);
  });

  it('is not marked where it has no volatility; without a strike nothing is', () => {
    const other = highlightOptionOnVolChart(chart, { right: 'C', strike: '2.9501' });
    expect(other.options.series).toHaveLength(3);
    expect(highlightOptionOnVolChart(chart, { right: 'C', strike: '' })).toBe(chart);
  });
});
