/*
 * Draws an intraday price and volume chart, a scrolling crowd of sixty small charts, and gauges
 * that include a missing value. The ECharts samples share one computed price series and follow the
 * same path: a ref names the element, useEcharts returns a render function for it, and an effect
 * passes the options once the element exists.
 */
import { useEffect, useRef } from 'react';
import { GaugeChart } from '@/components/charts/GaugeChart';
import { useEcharts } from '@/components/charts/use-echarts';
import { WarningTips } from '@/components/values/WarningTips';
import { Sample } from '../Sample';

/**
 * One label every five minutes over four hours: index 0 is 9:00, index 13 is 10:05 and index 47 is
 * 12:55.
 */
const HOURS = Array.from({ length: 48 }, (_, index) => {
  const minutes = String((index % 12) * 5).padStart(2, '0');
  return `${9 + Math.floor(index / 12)}:${minutes}`;
});
/**
 * Two waves around 3880 keep every price between 3852 and 3908, and the chart looks the same on
 * each load. Index 0 gives 3880 + 0 + 6 = 3886.
 */
const PRICES = HOURS.map((_, index) =>
  Math.round(3880 + Math.sin(index / 6) * 22 + Math.cos(index / 2.3) * 6),
);

function Intraday() {
  const element = useRef<HTMLDivElement>(null);
  const { renderEcharts } = useEcharts(element);
  // The bars use the second axis because their values lie far below the prices: at index 0 the
  // volume is 6 * 40 + 0 = 240 against a price of 3886. On one axis the price line would be
  // pressed flat.
  useEffect(() => {
    renderEcharts({
      animation: false,
      grid: { left: 44, right: 40, top: 28, bottom: 24 },
      legend: { top: 0 },
      tooltip: { trigger: 'axis' },
      xAxis: { type: 'category', data: HOURS },
      yAxis: [
        { type: 'value', scale: true },
        { type: 'value', splitLine: { show: false } },
      ],
      series: [
        { name: '豆粕 2605', type: 'line', showSymbol: false, color: 'var(--zent-future)', data: PRICES },
        {
          name: '成交量',
          type: 'bar',
          yAxisIndex: 1,
          color: 'var(--zent-volume)',
          data: PRICES.map((price, index) => Math.round(Math.abs(price - 3880) * 40 + (index % 5) * 90)),
        },
      ],
    });
  }, [renderEcharts]);
  return <div ref={element} role="img" aria-label="豆粕分时" className="h-60 w-full" />;
}

/**
 * The number varies the curve by adding 0 to 6 to each price: for number 3, point 5 gets 15 % 7 =
 * 1. Numbers that differ by a multiple of 7 draw the same curve.
 */
function Sketch({ number }: { number: number }) {
  const element = useRef<HTMLDivElement>(null);
  // This option defers drawing until the chart is near the visible part, which matters with sixty
  // of them in one scroll box.
  const { renderEcharts } = useEcharts(element, { drawWithin: 80 });
  useEffect(() => {
    renderEcharts({
      grid: { left: 4, right: 4, top: 4, bottom: 4 },
      xAxis: { type: 'category', show: false },
      yAxis: { type: 'value', scale: true, show: false },
      series: [
        { type: 'line', showSymbol: false, data: PRICES.map((price, at) => price + ((at * number) % 7)) },
      ],
    });
  }, [renderEcharts, number]);
  return <div ref={element} className="h-24 rounded-sm border" />;
}

function Content() {
  return (
    <>
      <Sample label="Chart in the theme's colours" className="block">
        <Intraday />
      </Sample>
      <Sample label="Sixty charts, each drawn when it comes near the view" className="block">
        <div className="grid h-60 grid-cols-6 gap-2 overflow-y-auto" data-testid="crowd">
          {Array.from({ length: 60 }, (_, number) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: they never move
            <Sketch key={number} number={number} />
          ))}
        </div>
      </Sample>
      <Sample label="Gauges; a missing value" className="gap-6">
        {[0, 12, 50, 83, 100].map((value) => (
          <GaugeChart key={value} value={value} />
        ))}
        <GaugeChart value={Number.NaN} />
        <GaugeChart value={64} height={36} valueColor="var(--zent-skew)" />
        <WarningTips />
      </Sample>
    </>
  );
}

export const section = { title: 'Charts', Content };
