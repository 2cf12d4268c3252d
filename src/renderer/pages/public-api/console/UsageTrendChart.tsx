import { useEffect, useMemo, useRef } from 'react';
import { useEcharts } from '@/components/charts/use-echarts';
import type { OpenApiUsageOverview } from '@/http/public-api/public-api-contract';

const describe = (daily: OpenApiUsageOverview['daily']) => ({
  grid: { top: 12, right: 12, bottom: 24, left: 36 },
  tooltip: {
    trigger: 'axis',
    formatter: ([point]: { name: string; value?: number }[]) =>
      point ? `日期 ${point.name}<br>调用量 <b>${point.value ?? '-'}</b>` : '',
  },
  xAxis: {
    type: 'category',
    data: daily.map(({ date }) => date),
    axisLine: { show: false },
    axisLabel: { formatter: (date: string) => date.slice(5) },
  },
  yAxis: {
    type: 'value',
    minInterval: 1,
    splitLine: { lineStyle: { type: [4, 4], opacity: 0.7 } },
  },
  series: [
    {
      type: 'line',
      smooth: true,
      smoothMonotone: 'x',
      data: daily.map(({ count }) => count),
      symbol: 'circle',
      symbolSize: 6,
      lineStyle: { width: 2.5, color: 'var(--primary)' },
      itemStyle: { color: 'var(--card)', borderColor: 'var(--primary)', borderWidth: 2 },
      emphasis: { scale: 5 / 3 },
    },
  ],
});

/** How often the key was used on each of the last days. */
export function UsageTrendChart({ daily }: Pick<OpenApiUsageOverview, 'daily'>) {
  const element = useRef<HTMLDivElement>(null);
  const chart = useEcharts(element);
  const options = useMemo(() => describe(daily), [daily]);
  useEffect(() => {
    chart.renderEcharts(options, false, true);
  }, [chart, options]);
  return <div ref={element} className="h-62.5 w-full" role="img" aria-label="近 7 日调用量" />;
}
