/*
 * Keeps the structure of a chart and the rules for changing it. Each part is held twice, in a map
 * by id and in an ordered list, and every change must keep the two in step. A price scale needs
 * its pane first, and a series needs a pane and a scale of that same pane. Callers get views,
 * while the owned objects stay inside. Moving, removing, reordering and destroying run under a
 * lock, because the clean-up of a series is foreign code that could call back into the model.
 */
import { clamp } from '@/shared-core/format/numbers';
import type { PaneView, PriceScalePosition, PriceScaleView, SeriesRenderer, SeriesView } from '../contract';
import { OwnedPane, OwnedPriceScale, OwnedSeries } from './views';

/**
 * Shared by all charts of this module. A chart that brings its own id uses up no number.
 */
let chartCount = 0;

type SeriesPlace = { paneId: string; priceScaleId: string; zOrder?: number | undefined };

function requireEntry<T>(entries: ReadonlyMap<string, T>, id: string, kind: string): T {
  const entry = entries.get(id);
  if (!entry) throw new RangeError(`${kind} not found: ${id}`);
  return entry;
}

/**
 * The entry must be in the list: for a missing one indexOf gives -1, and splice would take out the
 * last item instead.
 */
function take<T>(list: T[], entry: T): void {
  list.splice(list.indexOf(entry), 1);
}

/** 0 lies under all others; without a place a series lies on top. */
function insert(list: OwnedSeries[], series: OwnedSeries, zOrder = list.length): void {
  // In a list of three, 1.7 becomes 1, -4 becomes 0 and 99 becomes 3, the top. NaN counts as no
  // place given.
  const place = Number.isNaN(zOrder) ? list.length : clamp(Math.trunc(zOrder), 0, list.length);
  list.splice(place, 0, series);
}

/**
 * Held as plain strings so that a position of any value can be looked up at run time.
 */
const POSITIONS: readonly string[] = ['left', 'right', 'overlay'] satisfies PriceScalePosition[];

/** What a chart is made of: its panes from top to bottom, their price scales, and their series from bottom to top. */
export class ChartModel {
  readonly id: string;
  #panes: OwnedPane[] = [];
  readonly #paneById = new Map<string, OwnedPane>();
  readonly #scaleById = new Map<string, OwnedPriceScale>();
  readonly #seriesById = new Map<string, OwnedSeries>();
  /**
   * These only go up, so a made id such as chart-1-pane-1 doesn't return after its pane is
   * removed.
   */
  readonly #counts = { pane: 0, scale: 0, series: 0 };
  #isDestroyed = false;
  /** While foreign code cleans up after a series, nothing else may change. */
  #isLocked = false;

  constructor({ id }: { id?: string } = {}) {
    this.id = id ?? `chart-${++chartCount}`;
  }

  get panes(): PaneView[] {
    // A new array at each read: changing it doesn't change the order of the panes.
    return this.#panes.map(({ view }) => view);
  }
  get isDestroyed(): boolean {
    return this.#isDestroyed;
  }
  pane(id: string): PaneView {
    return requireEntry(this.#paneById, id, 'Pane').view;
  }
  priceScale(id: string): PriceScaleView {
    return requireEntry(this.#scaleById, id, 'Price scale').view;
  }
  series(id: string): SeriesView {
    return requireEntry(this.#seriesById, id, 'Series').view;
  }

  addPane({ id = this.#nextId('pane') }: { id?: string | undefined } = {}): PaneView {
    this.#assertMutable();
    if (this.#paneById.has(id)) throw new Error(`Pane ID already exists: ${id}`);
    const pane = new OwnedPane(id);
    this.#paneById.set(id, pane);
    this.#panes.push(pane);
    return pane.view;
  }

  addPriceScale(
    paneId: string,
    options: { position: PriceScalePosition; id?: string | undefined },
  ): PriceScaleView {
    this.#assertMutable();
    const { position } = options;
    if (!POSITIONS.includes(position))
      throw new RangeError(`Price scale position must be "left", "right", or "overlay": ${position}`);
    const pane = requireEntry(this.#paneById, paneId, 'Pane');
    const id = options.id ?? this.#nextId('scale');
    if (this.#scaleById.has(id)) throw new Error(`Price scale ID already exists: ${id}`);
    const scale = new OwnedPriceScale(id, paneId, position);
    this.#scaleById.set(id, scale);
    pane.priceScales.push(scale);
    return scale.view;
  }

  addSeries(
    options: SeriesPlace & {
      id?: string;
      implementation: SeriesRenderer;
      destroy?: (implementation: SeriesRenderer) => void;
    },
  ): SeriesView {
    // All checks come before the first change, so a refused series leaves no trace in the pane or
    // the map.
    this.#assertMutable();
    const pane = requireEntry(this.#paneById, options.paneId, 'Pane');
    this.#checkScale(pane, options.priceScaleId);
    const id = options.id ?? this.#nextId('series');
    if (this.#seriesById.has(id)) throw new Error(`Series ID already exists: ${id}`);
    const series = new OwnedSeries({ ...options, id });
    insert(pane.series, series, options.zOrder);
    this.#seriesById.set(id, series);
    return series.view;
  }

  moveSeries(id: string, { paneId, priceScaleId, zOrder }: SeriesPlace): void {
    this.#change(() => {
      const series = requireEntry(this.#seriesById, id, 'Series');
      const target = requireEntry(this.#paneById, paneId, 'Pane');
      this.#checkScale(target, priceScaleId);
      // Must run before paneId changes, as it finds the old pane by it. The series is out of the
      // list when its new place is counted: in a, b, c, moving a to 2 within the pane gives b, c,
      // a.
      take(requireEntry(this.#paneById, series.paneId, 'Pane').series, series);
      series.paneId = paneId;
      series.priceScaleId = priceScaleId;
      insert(target.series, series, zOrder);
    });
  }

  removeSeries(id: string): void {
    this.#change(() => {
      const series = requireEntry(this.#seriesById, id, 'Series');
      // Clean-up goes first. If it throws, the series is still in its pane and in the map, and the
      // removal can be tried again.
      series.destroy();
      this.#detach(series);
    });
  }

  removePriceScale(id: string): void {
    this.#change(() => {
      const scale = requireEntry(this.#scaleById, id, 'Price scale');
      // Looks through the series of the whole chart, so that none is left pointing at a scale that
      // is gone.
      for (const { priceScaleId } of this.#seriesById.values())
        if (priceScaleId === id) throw new Error(`Cannot remove price scale with bound series: ${id}`);
      take(requireEntry(this.#paneById, scale.paneId, 'Pane').priceScales, scale);
      this.#scaleById.delete(id);
      scale.destroy();
    });
  }

  removePane(id: string): void {
    this.#change(() => this.#removePane(requireEntry(this.#paneById, id, 'Pane')));
  }

  reorderPanes(orderedIds: readonly string[]): void {
    this.#change(() => {
      const { length } = this.#panes;
      if (orderedIds.length !== length)
        throw new RangeError(`Pane reorder length mismatch: expected ${length}, got ${orderedIds.length}`);
      const seen = new Set<string>();
      // The new list takes over only when every id has passed. Equal length, no duplicates and no
      // unknown id together mean that each pane occurs exactly once.
      this.#panes = orderedIds.map((id) => {
        if (seen.has(id)) throw new RangeError(`Duplicate pane id in reorder: ${id}`);
        seen.add(id);
        return requireEntry(this.#paneById, id, 'Pane');
      });
    });
  }

  destroy(): void {
    if (this.#isDestroyed) return;
    const errors: unknown[] = [];
    this.#change(() => {
      // Goes over a copy, since #removePane takes each pane out of the list.
      for (const pane of [...this.#panes]) {
        try {
          this.#removePane(pane);
        } catch (error) {
          errors.push(error);
        }
      }
      // Reached even when clean-ups failed, because their panes are gone all the same. The errors
      // are thrown after this, and a second call then does nothing.
      this.#isDestroyed = true;
    });
    if (errors.length > 0) throw new AggregateError(errors, `Chart destruction failed: ${this.id}`);
  }

  /** The pane goes in any case; what failed on the way is told afterwards. */
  #removePane(pane: OwnedPane): void {
    const errors: unknown[] = [];
    // A copy again, as #detach shortens the pane's list during the loop.
    for (const series of [...pane.series]) {
      try {
        series.destroy();
      } catch (error) {
        errors.push(error);
        // Unlike removeSeries, this can't keep the series for another try, because its pane is
        // going. It is marked destroyed without its clean-up having finished.
        series.abandon();
      }
      this.#detach(series);
    }
    // Scales go after the series bound to them. splice(0) empties the pane's list and hands over
    // what was in it.
    for (const scale of pane.priceScales.splice(0)) {
      this.#scaleById.delete(scale.id);
      scale.destroy();
    }
    this.#paneById.delete(pane.id);
    take(this.#panes, pane);
    pane.destroy();
    if (errors.length > 0) throw new AggregateError(errors, `Pane destruction failed: ${pane.id}`);
  }

  #detach(series: OwnedSeries): void {
    take(requireEntry(this.#paneById, series.paneId, 'Pane').series, series);
    this.#seriesById.delete(series.id);
  }

  #checkScale(pane: OwnedPane, scaleId: string): void {
    // Also throws when there is no such scale at all. A series may not use a scale of another
    // pane.
    if (requireEntry(this.#scaleById, scaleId, 'Price scale').paneId !== pane.id)
      throw new Error(`Price scale ${scaleId} is not owned by pane ${pane.id}`);
  }
  #nextId(kind: 'pane' | 'scale' | 'series'): string {
    return `${this.id}-${kind}-${++this.#counts[kind]}`;
  }
  #assertMutable(): void {
    if (this.#isDestroyed) throw new Error(`Chart is destroyed: ${this.id}`);
    if (this.#isLocked) throw new Error(`Chart mutation is already in progress: ${this.id}`);
  }
  #change(run: () => void): void {
    // Stays outside the try: a nested call is refused here, and must not reach the finally, which
    // would open the lock of the outer change.
    this.#assertMutable();
    this.#isLocked = true;
    try {
      run();
    } finally {
      this.#isLocked = false;
    }
  }
}
