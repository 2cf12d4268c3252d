import { useEffect, useState } from 'react';
import type { ChartImp } from '@/charts/candlestick/chart';
import { useLatest } from '@/ui/use-latest';
import { createWidgetMemory, useWidgetMemory } from '../../../ground/desk/tabs/widget-memory';
import { bindIndicatorHighlight } from './indicator-highlight';
import { fitSubPanes, keepLinesBelowLegend, type SubPaneState } from './sub-pane-heights';
import { type IndicatorPane, syncIndicators } from './sync-indicators';

export interface ShownIndicatorPane extends IndicatorPane {
  readonly state: SubPaneState;
}

const paneHeights = createWidgetMemory<Readonly<Record<string, number>>>(
  'pane-heights',
  {},
  (heights) => heights,
);

const NONE: readonly ShownIndicatorPane[] = [];

/** Keeps the chosen indicators on a chart, and their panes within its height. */
export function useIndicatorPanes(
  chart: ChartImp | null,
  indicators: readonly string[],
  params: Readonly<Record<string, readonly number[]>>,
  widgetId = '',
): readonly ShownIndicatorPane[] {
  const [panes, setPanes] = useState(NONE);
  const [heights, rememberHeights] = useWidgetMemory(paneHeights, widgetId);
  const chosen = useLatest({ heights, rememberHeights });
  useEffect(() => {
    if (!chart) return;
    const synced = syncIndicators(chart, indicators, params);
    let height = 0;
    const keepHeights = () => {
      const next = chart.getSize()?.height ?? 0;
      if (next === height) return;
      height = next;
      const states = fitSubPanes(chart, synced, chosen.current.heights);
      setPanes(synced.map((pane, at) => ({ ...pane, state: states[at] ?? 'open' })));
    };
    const noteHeights = () => {
      const dragged = synced.flatMap(({ id, indicator: { paneId } }) => {
        const pane = chart.getPaneOptions(paneId);
        if (!pane?.height || pane.state === 'minimize') return [];
        keepLinesBelowLegend(chart, paneId, pane.height);
        return [[id, pane.height] as const];
      });
      chosen.current.rememberHeights({ ...chosen.current.heights, ...Object.fromEntries(dragged) });
    };
    chart.subscribeAction('onPaneDrag', noteHeights);
    keepHeights();
    chart.subscribeAction('onLayout', keepHeights);
    const endHighlight = bindIndicatorHighlight(chart);
    return () => {
      chart.unsubscribeAction('onPaneDrag', noteHeights);
      chart.unsubscribeAction('onLayout', keepHeights);
      endHighlight();
    };
  }, [chart, indicators, params, chosen]);
  return chart ? panes : NONE;
}
