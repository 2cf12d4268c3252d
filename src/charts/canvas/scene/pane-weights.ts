import { MAIN_PANE_ID } from './chart-geometry';

const MAIN_WEIGHT = 7;
export const DEFAULT_SECONDARY_PANE_HEIGHT_WEIGHT = 2;
const COLLAPSED_PANE_WEIGHT = 0.4;
const MAXIMIZED = { pane: 20, main: 2, other: COLLAPSED_PANE_WEIGHT };

export type PaneLayoutRecord = {
  weights: Record<string, number>;
  collapsedIds: string[];
  maximizedId?: string | undefined;
};

export function requireWeight(weight: number): void {
  if (!(Number.isFinite(weight) && weight > 0))
    throw new RangeError(`Canvas option pane heightWeight must be a positive finite number: ${weight}`);
}

/** What share of the height each pane gets: its own, unless it is folded up, or another one is enlarged. */
export class PaneWeights {
  readonly #own = new Map<string, number>([[MAIN_PANE_ID, MAIN_WEIGHT]]);
  /** Given to panes that are folded up or beside an enlarged one; they last until the next of these. */
  readonly #passing = new Map<string, number>();
  readonly #collapsedIds = new Set<string>();
  #maximizedId: string | undefined;

  get maximizedId(): string | undefined {
    return this.#maximizedId;
  }
  isCollapsed(id: string): boolean {
    return this.#collapsedIds.has(id);
  }

  readonly weightOf = (id: string): number =>
    this.#passing.get(id) ?? this.#imposed(id) ?? this.#own.get(id) ?? 1;

  set(id: string, weight: number): void {
    requireWeight(weight);
    const isImposed = this.#imposed(id) !== undefined;
    if (isImposed) this.#passing.set(id, weight);
    // A pane that comes beside an enlarged one has none of its own yet.
    if (!isImposed || !this.#own.has(id)) this.#own.set(id, weight);
  }
  remove(id: string): void {
    this.#own.delete(id);
    this.#passing.delete(id);
    this.#collapsedIds.delete(id);
    if (this.#maximizedId === id) this.setMaximized(undefined);
  }

  /** False when nothing changes. */
  setCollapsed(id: string, isCollapsed: boolean): boolean {
    if (this.isCollapsed(id) === isCollapsed) return false;
    if (isCollapsed) this.#collapsedIds.add(id);
    else this.#collapsedIds.delete(id);
    if (isCollapsed && this.#maximizedId === id) this.#maximizedId = undefined;
    this.#passing.clear();
    return true;
  }
  setMaximized(id: string | undefined): boolean {
    if (this.#maximizedId === id) return false;
    this.#maximizedId = id;
    if (id !== undefined) this.#collapsedIds.delete(id);
    this.#passing.clear();
    return true;
  }

  export(paneIds: readonly string[]): PaneLayoutRecord {
    return {
      weights: Object.fromEntries(paneIds.map((id) => [id, this.#own.get(id) ?? 1])),
      collapsedIds: [...this.#collapsedIds],
      maximizedId: this.#maximizedId,
    };
  }
  restore({ weights, collapsedIds, maximizedId }: PaneLayoutRecord): void {
    for (const weight of Object.values(weights)) requireWeight(weight);
    this.#passing.clear();
    this.#collapsedIds.clear();
    for (const id of collapsedIds) this.#collapsedIds.add(id);
    this.#maximizedId = maximizedId;
    for (const [id, weight] of Object.entries(weights)) this.#own.set(id, weight);
  }

  #imposed(id: string): number | undefined {
    if (this.#maximizedId !== undefined) {
      if (id === this.#maximizedId) return MAXIMIZED.pane;
      return id === MAIN_PANE_ID ? MAXIMIZED.main : MAXIMIZED.other;
    }
    return this.#collapsedIds.has(id) ? COLLAPSED_PANE_WEIGHT : undefined;
  }
}
