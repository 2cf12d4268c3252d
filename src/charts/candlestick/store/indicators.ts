/*
 * Manages the chart's indicators as a closure over a list and a calculation queue. Adding and
 * changing put indicators into the queue, and its callback asks for a new layout. The bars and the
 * symbol are fetched through the passed functions when needed, so the owner has to call
 * recalculate and takePrecisions when these change.
 */
import type { Bar, ChartSymbol } from '../bar';
import { SymbolDefaultPrecisionConstants } from '../constants';
import type { Indicator, IndicatorFilter, IndicatorRequest } from '../contract';
import { indicatorClasses } from '../registries';
import { IndicatorCalculation } from './indicator-calculation';
import { IndicatorList } from './indicator-list';

type IndicatorsNeeds = {
  getDataList: () => readonly Bar[];
  getSymbol: () => ChartSymbol | null;
  relayout: () => void;
};

/** The chart's indicators, calculated anew whenever the bars or their settings change. */
export function createIndicators({ getDataList, getSymbol, relayout }: IndicatorsNeeds) {
  const list = new IndicatorList();
  let released = false;
  const calculated = () => {
    // Results may arrive after the release; by then the layout must be left alone.
    if (!released) relayout();
  };
  const calculation = new IndicatorCalculation({ getDataList, calculated });

  function takePrecision(indicator: Indicator): void {
    const symbol = getSymbol();
    // An indicator added before the symbol is known keeps its own precision until takePrecisions
    // runs.
    if (!symbol) return;
    const { PRICE, VOLUME } = SymbolDefaultPrecisionConstants;
    if (indicator.series === 'price') indicator.setSeriesPrecision(symbol.pricePrecision ?? PRICE);
    if (indicator.series === 'volume') indicator.setSeriesPrecision(symbol.volumePrecision ?? VOLUME);
  }

  function removeIndicator(filter: IndicatorFilter = {}): boolean {
    const found = list.find(filter);
    for (const indicator of found) {
      list.remove(indicator);
      // Taken out of the queue as well, so that a waiting flush does not calculate what is no
      // longer shown.
      calculation.remove(indicator);
    }
    return found.length > 0;
  }

  return {
    getIndicatorsByPaneId: (paneId: string) => list.ofPane(paneId),
    getIndicatorsByFilter: (filter: IndicatorFilter) => list.find(filter),

    /** Takes the place of the pane's indicators, or joins them when stacked. */
    addIndicator(request: IndicatorRequest & { name: string; paneId: string }, isStack: boolean): boolean {
      const IndicatorClass = indicatorClasses.get(request.name);
      // An unknown name or an indicator already in that pane ends it here, before anything is
      // removed. With an id in the request the name plays no part in this search.
      if (!IndicatorClass || list.find(request).length > 0) return false;
      const indicator = new IndicatorClass();
      takePrecision(indicator);
      indicator.override(request);
      // Has to come before the adding, since the filter matches whatever stands in the pane.
      if (!isStack) removeIndicator({ paneId: request.paneId });
      list.add(request.paneId, indicator);
      calculation.add([indicator]);
      return true;
    },

    removeIndicator,

    /** True when a redraw is due; a new calculation brings its own. */
    overrideIndicator(request: IndicatorRequest): boolean {
      let changed = false;
      let unsorted = false;
      for (const indicator of list.find(request)) {
        indicator.override(request);
        const { calc, draw, sort } = indicator.shouldUpdateImp();
        // For a changed calculation the result stays false unless the order changed too: the
        // caller need not redraw, the layout comes by itself.
        if (calc) calculation.add([indicator]);
        else changed ||= draw;
        unsorted ||= sort;
      }
      // Sorted once after the loop, since sorting rebuilds the panes; this also moves indicators
      // whose pane was changed.
      if (unsorted) list.sort();
      return changed || unsorted;
    },

    takePrecisions(): void {
      for (const indicator of list.all()) takePrecision(indicator);
    },
    /** With other bars; the layout follows when all are done. */
    recalculate(): void {
      const indicators = list.all();
      // An empty list would start no calculation and so no layout; the callback is called directly
      // instead.
      if (indicators.length > 0) calculation.add(indicators);
      else calculated();
    },
    releaseIndicators(): void {
      // Set first and never taken back, so a late result finds it.
      released = true;
      calculation.clear();
      list.clear();
    },
  };
}
