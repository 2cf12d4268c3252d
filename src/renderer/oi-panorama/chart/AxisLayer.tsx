/*
 * Draws the axes and origin lines of the chart on a layer of their own, so moving bubbles do not
 * cause them to be drawn again.
 */
import { useEffect, useRef } from 'react';
import { useEcharts } from '@/components/charts/use-echarts';
import { type Gutter, ORIGIN_LINES, plotWithin, valueAxis } from '../../market-parts/quadrant/quadrant-axis';
import type { OiDomain } from './domain';

/** Drawn once for a day, beneath the bubbles. */
export function AxisLayer({ domain, gutter }: { domain: OiDomain; gutter: Gutter }) {
  const element = useRef<HTMLDivElement>(null);
  const chart = useEcharts(element);
  // Domain and gutter are compared by reference: a caller that builds new objects at each render
  // redraws the axes each time.
  useEffect(() => {
    chart.renderEcharts({
      animation: false,
      grid: plotWithin(gutter),
      xAxis: valueAxis(domain.xMin, domain.xMax, domain.xL),
      yAxis: valueAxis(domain.yMin, domain.yMax, domain.yL),
      series: [{ type: 'scatter', silent: true, markLine: ORIGIN_LINES, data: [] }],
    });
  }, [chart, domain, gutter]);
  return <div ref={element} className="absolute inset-0" />;
}
