/*
 * Draws one ranking as a chart under a title and a legend. The series becomes rows, the rows and
 * the density become a chart description, and an effect hands that to ECharts once the plot
 * element exists. The same rows set the height of the plot, so that drawing and layout agree.
 */
import { memo, useEffect, useMemo, useRef } from 'react';
import { useEcharts } from '@/components/charts/use-echarts';
import type { PositionRankSeries } from '@/http/seats/seats-contract';
import { cn } from '@/ui/cn';
import { useThemeName } from '@/ui/theme-name';
import { COMPACT_DENSITY, REGULAR_DENSITY, readSeatColors } from './draw-seat';
import { createSeatChart } from './seat-chart';
import { buildRows } from './seat-rows';

interface Props {
  title: string;
  subtitle: string;
  chart: PositionRankSeries;
  compact?: boolean;
}

/** One ranking of the members that hold a future, the largest at the top. */
export const PositionRankChart = memo(function PositionRankChart({
  title,
  subtitle,
  chart,
  compact = false,
}: Props) {
  const plot = useRef<HTMLDivElement>(null);
  const { renderEcharts } = useEcharts(plot);
  const themeName = useThemeName();
  // Both densities are shared constants, so choosing one here gives the effect no new object on
  // each render.
  const density = compact ? COMPACT_DENSITY : REGULAR_DENSITY;
  const { seriesName } = chart.style;
  // Kept while `chart` is the same object, as new rows would draw the chart again.
  const rows = useMemo(() => buildRows(chart), [chart]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the colours are those of the theme
  useEffect(() => {
    // Colours are read from the element at each draw, while the legend takes its own straight from
    // CSS variables and needs no redraw.
    if (plot.current) renderEcharts(createSeatChart(rows, seriesName, density, readSeatColors(plot.current)));
  }, [renderEcharts, rows, seriesName, density, themeName]);

  // The plot grows by one row height for each row; without rows only the padding is left.
  return (
    <section className={compact ? 'p-2' : 'p-3'}>
      <header className="flex flex-wrap items-start justify-between gap-x-2 gap-y-1">
        <div>
          <h3 className={cn('font-medium', compact ? 'text-xs' : 'text-sm')}>{title}</h3>
          <p className="text-2xs text-muted-foreground">{subtitle}</p>
        </div>
        <ul className="flex shrink-0 gap-1">
          <LegendItem color="var(--seat-lots)" label={seriesName} compact={compact} />
          <LegendItem color="var(--seat-added)" label="增" compact={compact} />
          <LegendItem color="var(--seat-removed)" label="减" compact={compact} />
        </ul>
      </header>
      <div ref={plot} style={{ height: rows.length * density.rowHeight + density.padding }} />
    </section>
  );
});

const LegendItem = ({ color, label, compact }: { color: string; label: string; compact: boolean }) => (
  <li
    className={cn(
      'flex items-center gap-1 rounded-full border text-muted-foreground',
      compact ? 'px-1.5 text-2xs' : 'px-2 py-0.5 text-xs',
    )}
  >
    <i aria-hidden="true" className="size-1.5 rounded-full" style={{ background: color }} />
    {label}
  </li>
);
