import { useEffect, useState } from 'react';
import type { ChartImp } from '@/charts/candlestick/chart';
import type { Indicator } from '@/charts/candlestick/contract';
import type { HoveredSource } from '../values/kline-price';
import { type IndicatorLegend, readIndicatorLegend } from './read-indicator-legend';

interface Props {
  chart: ChartImp;
  hovered: HoveredSource;
  indicator: Indicator;
}

const isSame = (one: IndicatorLegend, other: IndicatorLegend) =>
  JSON.stringify(one) === JSON.stringify(other);

/** The values of an indicator in its own pane. */
export function IndicatorLegendRow({ chart, hovered, indicator }: Props) {
  const [legend, setLegend] = useState(() => readIndicatorLegend(chart, indicator));
  useEffect(() => {
    const read = () => {
      const next = readIndicatorLegend(chart, indicator, hovered.getSnapshot()?.timestamp);
      setLegend((current) => (isSame(current, next) ? current : next));
    };
    read();
    // Only after the layout do its values belong to the bars on screen.
    chart.subscribeAction('onLayout', read);
    const end = hovered.subscribe(read);
    return () => {
      chart.unsubscribeAction('onLayout', read);
      end();
    };
  }, [chart, hovered, indicator]);
  return (
    <div className="pointer-events-none absolute top-0.5 left-2 z-10 flex gap-2 rounded-sm bg-card/75 text-2xs tabular-nums transition-opacity group-data-pointed/kline-pane:opacity-0">
      <span className="text-muted-foreground">{legend.title}</span>
      {legend.items.map(({ title, text, color }) => (
        <span key={title} style={{ color }}>
          {title}
          {text}
        </span>
      ))}
    </div>
  );
}
