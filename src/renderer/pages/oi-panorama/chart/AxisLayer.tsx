/*
 * Draws the grid, the axes and the lines through the origin with ECharts, in an element that fills
 * its positioned parent. The scatter series has no points; it is there to carry the mark lines.
 */
import { useEffect, useRef } from 'react';
import { useEcharts } from '@/components/charts/use-echarts';
import {
  type Gutter,
  ORIGIN_LINES,
  plotWithin,
  quadrantAxes,
} from '../../../shared/market-parts/quadrant/quadrant-axis';
import type { QuadrantDomain } from '../../../shared/market-parts/quadrant/quadrant-domain';

/** Drawn once for a day, beneath the bubbles. */
export function AxisLayer({ domain, gutter }: { domain: QuadrantDomain; gutter: Gutter }) {
  const element = useRef<HTMLDivElement>(null);
  const chart = useEcharts(element);
  // Domain and gutter are compared by reference, so objects built anew on every render would draw
  // the axes every time.
  useEffect(() => {
    chart.renderEcharts({
      animation: false,
      grid: plotWithin(gutter),
      ...quadrantAxes(domain),
      series: [{ type: 'scatter', silent: true, markLine: ORIGIN_LINES, data: [] }],
    });
  }, [chart, domain, gutter]);
  return <div ref={element} className="absolute inset-0" />;
}
