import { useEffect, useMemo, useState } from 'react';
import type { CanvasChart } from '@/charts/canvas/canvas-chart';
import type { GexEvent } from '@/http/gamma/gamma-contract';
import type { ChartWindow } from '@/shared-core/calendar/chart-timeframes';
import { useThemeName } from '@/ui/theme-name';
import type { BarsFeed, BarsState } from '../../../shared/candles/loader/bars-feed';
import { DayLines } from '../../../shared/canvas-chart/day-lines';
import { buildDayBoundaryMs, displayBarForEventTs } from '../bars/chart-bar';
import { getGexPalette } from '../records/gex-palette';
import type { GexChartOverlay } from '../structure/live-structure';
import { BarsOnChart } from './bars-on-chart';
import { buildGexEventMarks } from './event-marks';
import { GexOverlay, syncKeyLevelPriceLines } from './gex-overlay';
import { syncStudies } from './sync-studies';

export interface ChartContent {
  feed: BarsFeed;
  state: BarsState;
  chartWindow: ChartWindow;
  /** So many bars are shown: in a replay those that had ended by then. */
  count: number;
  levels: GexChartOverlay;
  /** Of the trading day whose bars these are. */
  events: readonly GexEvent[];
  /** When the event happened that the user has looked up. */
  locateTs: string | null;
  /** Above it the last price has risen. */
  preClose: number | undefined;
  withVolume: boolean;
  withIv: boolean;
  /** There is room for the names of events. */
  withTags: boolean;
  enabledStudies: readonly string[];
}

/** What the page paints on its chart itself. */
export function useChartPrimitives() {
  const [own] = useState(() => ({ overlay: new GexOverlay(), dayLines: new DayLines() }));
  const extensions = useMemo(() => [own.overlay.primitive, own.dayLines.primitive], [own]);
  return { ...own, extensions };
}

/** Keeps bars, levels, events and studies on whatever chart there is. Prices go past React. */
export function useChartLayers(
  chart: CanvasChart | null,
  { overlay, dayLines }: { overlay: GexOverlay; dayLines: DayLines },
  content: ChartContent,
): void {
  const { feed, state, chartWindow, count, levels, events, locateTs, preClose, enabledStudies } = content;
  const { withVolume, withIv, withTags } = content;
  const { bars, key, freq } = state;
  const theme = useThemeName();
  // biome-ignore lint/correctness/useExhaustiveDependencies: the colours are read from the document
  const palette = useMemo(() => getGexPalette(), [theme]);

  const view = useMemo(() => chart && new BarsOnChart(chart), [chart]);
  useEffect(() => {
    if (!view) return;
    const ivColor = palette.volatility;
    const show = () => view.show({ key, bars: feed.getBars(), count, withVolume, withIv, ivColor });
    show();
    return feed.subscribeBars(show);
  }, [view, feed, key, count, withVolume, withIv, palette]);

  const locateTime = (locateTs && displayBarForEventTs(bars, locateTs)?.time) || null;
  useEffect(() => {
    overlay.setModel(levels, locateTime, palette);
    if (chart) syncKeyLevelPriceLines(chart, levels, palette);
  }, [chart, overlay, levels, locateTime, palette]);

  useEffect(() => {
    chart?.marks.set(buildGexEventMarks(events, bars, palette, withTags));
  }, [chart, events, bars, palette, withTags]);

  useEffect(() => {
    dayLines.setBoundaries(chartWindow === '1D' || freq === '1D' ? [] : buildDayBoundaryMs(bars));
  }, [dayLines, bars, chartWindow, freq]);

  useEffect(() => chart?.setLastPriceReference(preClose), [chart, preClose]);
  useEffect(() => {
    if (chart) syncStudies(chart.studies, enabledStudies);
  }, [chart, enabledStudies]);
}
