import { Listeners } from '@/shared-core/listeners';
import type { PriceScaleInteraction, PriceScalePosition } from '../contract';
import { InvalidationMask } from '../invalidation-mask';
import { createChartPriceScale } from '../scales/chart-scales';
import { computePaneLayouts, MAIN_PANE_ID } from './chart-geometry';
import { DEFAULT_SECONDARY_PANE_HEIGHT_WEIGHT, type PaneLayoutRecord, requireWeight } from './pane-weights';
import { forgetPane, type Scene, scaleIdsOf } from './scene';

type AddPaneOptions = {
  id?: string;
  heightWeight?: number;
  priceScalePosition?: PriceScalePosition;
  interaction?: PriceScaleInteraction;
};
type PaneMarks = { id: string; heightWeight: number; collapsed: boolean; maximized: boolean };

export type PanesApi = {
  add(options?: AddPaneOptions): string;
  remove(id: string): void;
  setHeightWeight(id: string, weight: number): void;
  setCollapsed(id: string, isCollapsed: boolean): void;
  setMaximized(id?: string): void;
  /** All panes, from top to bottom. */
  reorder(ids: readonly string[]): void;
  exportLayout(): PaneLayoutRecord;
  restoreLayout(layout: PaneLayoutRecord): void;
  subscribeLayoutChange(listener: (layout: PaneLayoutRecord) => void): () => void;
  list(): (PaneMarks & { seriesCount: number; priceScaleIds: string[] })[];
  layoutBounds(plotHeight: number): (PaneMarks & { top: number; height: number })[];
};

/** The panes of a chart and their heights. */
export class PaneControls {
  readonly api: PanesApi = Object.freeze<PanesApi>({
    add: (options) => this.#add(options),
    remove: (id) => this.#remove(id),
    setHeightWeight: (id, weight) => this.#arrange([id], () => this.#scene.weights.set(id, weight)),
    setCollapsed: (id, isCollapsed) =>
      this.#arrange([id], () => this.#scene.weights.setCollapsed(id, isCollapsed)),
    setMaximized: (id) =>
      this.#arrange(id === undefined ? [] : [id], () => this.#scene.weights.setMaximized(id)),
    reorder: (ids) => this.#arrange([], () => this.#scene.model.reorderPanes(ids)),
    exportLayout: () => this.#export(),
    restoreLayout: (layout) => this.#arrange([], () => this.#scene.weights.restore(layout)),
    subscribeLayoutChange: (listener) => this.#listeners.add(listener),
    list: () =>
      this.#scene.model.panes.map((pane) => ({
        ...this.marksOf(pane.id),
        seriesCount: pane.series.length,
        priceScaleIds: scaleIdsOf(pane),
      })),
    layoutBounds: (plotHeight) =>
      computePaneLayouts(this.#scene.model.panes, this.#scene.weights.weightOf, Math.max(1, plotHeight)).map(
        ({ pane, top, height }) => ({ ...this.marksOf(pane.id), top, height }),
      ),
  });
  readonly #scene: Scene;
  readonly #listeners = new Listeners<PaneLayoutRecord>();
  #nextId = 1;

  constructor(scene: Scene) {
    this.#scene = scene;
  }

  /** The user has moved a boundary. */
  readonly notifyLayoutChange = (): void => this.#listeners.notify(this.#export());

  marksOf(id: string): PaneMarks {
    const { weights } = this.#scene;
    return {
      id,
      heightWeight: weights.weightOf(id),
      collapsed: weights.isCollapsed(id),
      maximized: weights.maximizedId === id,
    };
  }

  #add(options: AddPaneOptions = {}): string {
    const { model, scales, weights, plotHeight, assertMutable } = this.#scene;
    assertMutable();
    const id = options.id ?? `pane-${this.#nextId++}`;
    const { heightWeight = DEFAULT_SECONDARY_PANE_HEIGHT_WEIGHT, priceScalePosition = 'right' } = options;
    requireWeight(heightWeight);
    const { interaction } = options;
    const scale = createChartPriceScale(plotHeight(), 'linear', interaction ? { interaction } : {});
    model.addPane({ id });
    try {
      const scaleId = model.addPriceScale(id, {
        id: `${id}-${priceScalePosition}`,
        position: priceScalePosition,
      }).id;
      scales.addIndependent(scaleId, scale);
    } catch (error) {
      // A pane without a scale would fail later, with the first series on it.
      model.removePane(id);
      throw error;
    }
    weights.set(id, heightWeight);
    this.#finish();
    return id;
  }

  #remove(id: string): void {
    const { model, assertMutable } = this.#scene;
    assertMutable();
    if (id === MAIN_PANE_ID) throw new RangeError('Canvas main pane cannot be removed');
    const pane = model.pane(id);
    if (pane.series.length > 0) throw new Error(`Cannot remove Canvas pane with bound series: ${id}`);
    if (this.#scene.hasBoundDrawing(id))
      throw new Error(`Cannot remove Canvas pane with bound drawing: ${id}`);
    const scaleIds = scaleIdsOf(pane);
    model.removePane(id);
    for (const scaleId of scaleIds) this.#scene.publicScaleIds.delete(scaleId);
    forgetPane(this.#scene, id, scaleIds);
    this.#finish();
  }

  /** `change` may say that nothing is different. */
  #arrange(paneIds: readonly string[], change: () => unknown): void {
    this.#scene.assertMutable();
    for (const id of paneIds) this.#scene.model.pane(id);
    if (change() !== false) this.#finish();
  }
  #finish(): void {
    this.#scene.changed();
    this.#scene.invalidate(InvalidationMask.All);
    this.notifyLayoutChange();
  }
  #export(): PaneLayoutRecord {
    return this.#scene.weights.export(this.#scene.model.panes.map(({ id }) => id));
  }
}
