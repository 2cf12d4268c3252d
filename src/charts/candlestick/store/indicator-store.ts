/*
 * Adds the indicators to the bar store and ties them to its hooks: changed bars start a
 * calculation, a changed symbol renews the precisions. Requests gather in #pending, one microtask
 * starts them all, and the task scheduler's callback leads to the layout. Releasing ends this for
 * good.
 */
import { SymbolDefaultPrecisionConstants } from '../constants';
import type { Indicator, IndicatorFilter, IndicatorRequest } from '../contract';
import { indicatorClasses } from '../registries';
import { BarStore } from './bar-store';
import { IndicatorList } from './indicator-list';
import { TaskScheduler } from './task-scheduler';

/** The chart's indicators, calculated anew whenever the bars or their settings change. */
export abstract class IndicatorStore extends BarStore {
  readonly #indicators = new IndicatorList();
  readonly #pending = new Map<string, Indicator>();
  #flushScheduled = false;
  #destroyed = false;
  readonly #tasks = new TaskScheduler(() => this.#layoutData());

  protected override dataChanged(): void {
    const indicators = this.#indicators.all();
    // With indicators the layout waits for their results; without any, nothing would bring it, so
    // it is asked for directly.
    if (indicators.length > 0) this.#calculate(indicators);
    else this.#layoutData();
  }

  protected override symbolChanged(): void {
    for (const indicator of this.#indicators.all()) this.#synchronizePrecision(indicator);
  }

  #layoutData(): void {
    // Calculations under way may still finish after the release and must not reach the chart.
    if (!this.#destroyed) this.chart.layout({ measureWidth: true, update: true, buildYAxisTick: true });
  }

  getIndicatorsByPaneId(paneId: string): Indicator[] {
    return this.#indicators.ofPane(paneId);
  }

  getIndicatorsByFilter(filter: IndicatorFilter): Indicator[] {
    return this.#indicators.find(filter);
  }

  /** Takes the place of the pane's indicators, or joins them when stacked. */
  addIndicator(request: IndicatorRequest & { name: string; paneId: string }, isStack: boolean): boolean {
    const IndicatorClass = indicatorClasses.get(request.name);
    // Looks in the requested pane: by id if there is one, otherwise by name. The same name may
    // therefore stand in another pane.
    if (!IndicatorClass || this.#indicators.find(request).length > 0) return false;
    const indicator = new IndicatorClass();
    this.#synchronizePrecision(indicator);
    // Comes after the symbol's precision, so the request has the last word on what both set.
    indicator.override(request);
    // Done after the checks, so a refused request leaves the pane as it was, and before adding, or
    // the new indicator would be removed too.
    if (!isStack) this.removeIndicator({ paneId: request.paneId });
    this.#indicators.add(request.paneId, indicator);
    this.#calculate([indicator]);
    return true;
  }

  removeIndicator(filter: IndicatorFilter = {}): boolean {
    const found = this.#indicators.find(filter);
    for (const indicator of found) {
      this.#indicators.remove(indicator);
      // Otherwise the queued flush would still calculate it.
      this.#pending.delete(indicator.id);
    }
    return found.length > 0;
  }

  /** True when a redraw is due; a new calculation brings its own. */
  overrideIndicator(request: IndicatorRequest): boolean {
    let changed = false;
    let unsorted = false;
    for (const indicator of this.#indicators.find(request)) {
      indicator.override(request);
      const { calc, draw, sort } = indicator.shouldUpdateImp();
      // One that is calculated anew does not count as changed, as its redraw comes with the
      // result.
      if (calc) this.#calculate([indicator]);
      else changed ||= draw;
      unsorted ||= sort;
    }
    if (unsorted) this.#indicators.sort();
    return changed || unsorted;
  }

  #synchronizePrecision(indicator: Indicator): void {
    const symbol = this.getSymbol();
    // Without a symbol the precision stays; symbolChanged makes up for it later. A precision of 0
    // counts as given, because the defaults step in just for null and undefined.
    if (!symbol) return;
    const { PRICE, VOLUME } = SymbolDefaultPrecisionConstants;
    if (indicator.series === 'price') indicator.setSeriesPrecision(symbol.pricePrecision ?? PRICE);
    if (indicator.series === 'volume') indicator.setSeriesPrecision(symbol.volumePrecision ?? VOLUME);
  }

  /** Once each after the present piece of work, however many changes it brings. */
  #calculate(indicators: Indicator[]): void {
    for (const indicator of indicators) this.#pending.set(indicator.id, indicator);
    // Further calls before the flush join the waiting one: a new bar and two changed settings lead
    // to one calculation.
    if (this.#flushScheduled || this.#pending.size === 0) return;
    this.#flushScheduled = true;
    queueMicrotask(this.#flush);
  }

  readonly #flush = (): void => {
    this.#flushScheduled = false;
    if (this.#pending.size === 0) return;
    // The bars are fetched here, so changes made after the request are included.
    const bars = this.getDataList();
    const tasks = Object.fromEntries(
      [...this.#pending].map(([id, indicator]) => [id, Promise.resolve(indicator.calcImp(bars))]),
    );
    this.#pending.clear();
    this.#tasks.add(tasks);
  };

  protected releaseIndicators(): void {
    this.#destroyed = true;
    this.#pending.clear();
    this.#tasks.clear();
    this.#indicators.clear();
  }
}
