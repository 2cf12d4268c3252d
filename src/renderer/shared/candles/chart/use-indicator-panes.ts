import { useEffect, useState } from 'react';
import type { ChartImp } from '@/charts/candlestick/chart';
import { bindIndicatorHighlight } from './indicator-highlight';
import { fitSubPanes, type SubPaneState } from './sub-pane-heights';
import { type IndicatorPane, syncIndicators } from './sync-indicators';

export interface ShownIndicatorPane extends IndicatorPane {
  readonly state: SubPaneState;
}

const NONE: readonly ShownIndicatorPane[] = [];

/** Keeps the chosen indicators on a chart, and their panes within its height. */
export function useIndicatorPanes(
  chart: ChartImp | null,
  indicators: readonly string[],
  params: Readonly<Record<string, readonly number[]>>,
): readonly ShownIndicatorPane[] {
  const [panes, setPanes] = useState(NONE);
  useEffect(() => {
    if (!chart) return;
    const synced = syncIndicators(chart, indicators, params);
    let height = 0;
    const keepHeights = () => {
      const next = chart.getSize()?.height ?? 0;
      if (next === height) return;
      height = next;
      const states = fitSubPanes(chart, synced);
      setPanes(synced.map((pane, at) => ({ ...pane, state: states[at] ?? 'open' })));
    };
    keepHeights();
    chart.subscribeAction('onLayout', keepHeights);
    const endHighlight = bindIndicatorHighlight(chart);
    return () => {
      chart.unsubscribeAction('onLayout', keepHeights);
      endHighlight();
    };
  }, [chart, indicators, params]);
  return chart ? panes : NONE;
}
