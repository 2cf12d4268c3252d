/*
 * Stores indicators in one array per pane, sorted by level; add, remove and sort all write through
 * #set, which keeps that order.
 */
import type { Indicator, IndicatorFilter } from '../contract';

/** The indicators of a chart by pane, each pane's in drawing order. */
export class IndicatorList {
  readonly #panes = new Map<string, Indicator[]>();

  ofPane(paneId: string): Indicator[] {
    return this.#panes.get(paneId) ?? [];
  }

  find({ id, name, paneId }: IndicatorFilter = {}): Indicator[] {
    const candidates = paneId === undefined ? this.all() : this.ofPane(paneId);
    // An id outweighs the name, which is then ignored; with neither, all candidates match.
    return candidates.filter((one) =>
      id === undefined ? name === undefined || one.name === name : one.id === id,
    );
  }

  all(): Indicator[] {
    return [...this.#panes.values()].flat();
  }

  add(paneId: string, indicator: Indicator): void {
    this.#set(paneId, [...this.ofPane(paneId), indicator]);
  }

  remove(indicator: Indicator): void {
    // Searched by identity through all panes, because the indicator's own paneId may have changed
    // since it was stored.
    for (const [paneId, indicators] of this.#panes) {
      if (indicators.includes(indicator))
        this.#set(
          paneId,
          indicators.filter((one) => one !== indicator),
        );
    }
  }

  /** After levels or panes changed. */
  sort(): void {
    // Gathered before the map is emptied, then spread again by the present paneId of each
    // indicator.
    const indicators = this.all();
    this.#panes.clear();
    for (const indicator of indicators) this.add(indicator.paneId, indicator);
  }

  clear(): void {
    this.#panes.clear();
  }

  #set(paneId: string, indicators: Indicator[]): void {
    // Panes without indicators leave the map. Sorting makes a new array and keeps equal levels in
    // order of adding, so arrays handed out earlier do not change.
    if (indicators.length === 0) this.#panes.delete(paneId);
    else
      this.#panes.set(
        paneId,
        indicators.toSorted((one, other) => one.zLevel - other.zLevel),
      );
  }
}
