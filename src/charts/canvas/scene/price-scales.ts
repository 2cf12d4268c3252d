import type {
  PriceRange,
  PriceScaleInteraction,
  PriceScaleMode,
  PriceScaleOptions,
  PriceScalePosition,
  ScaleMargins,
} from '../contract';
import { InvalidationMask } from '../invalidation-mask';
import { createChartPriceScale } from '../scales/chart-scales';
import type { Scene } from './scene';
import { syncMainPaneContentBandMargins } from './volume-band';

type AddPriceScaleOptions = PriceScaleOptions & {
  paneId: string;
  position: PriceScalePosition;
  id?: string | undefined;
  mode?: PriceScaleMode;
};
type PriceScaleEntry = {
  id: string;
  paneId: string;
  position: PriceScalePosition;
  scaleMargins: ScaleMargins;
  interaction: PriceScaleInteraction;
  autoScale: boolean;
  range: PriceRange;
};

export type PriceScalesApi = {
  add(options: AddPriceScaleOptions): string;
  remove(id: string): void;
  list(): PriceScaleEntry[];
  setRange(id: string, range: PriceRange): void;
  setAutoScale(id: string, isAutomatic: boolean): void;
  getAutoScale(id: string): boolean;
  setScaleMargins(id: string, margins: ScaleMargins): void;
};

/** The price scales that a chart has beside those that its panes were made with. */
export class PriceScaleControls {
  readonly api: PriceScalesApi = Object.freeze<PriceScalesApi>({
    add: (options) => this.add(options),
    remove: (id) => this.remove(id),
    list: () => this.#list(),
    setRange: (id, range) => this.#move(id, (scale) => scale.setVisibleRange(range)),
    setAutoScale: (id, isAutomatic) => this.setAutoScale(id, isAutomatic),
    getAutoScale: (id) => this.#scene.scales.require(id).autoScale,
    setScaleMargins: (id, margins) => {
      this.#scene.assertMutable();
      this.#scene.scales.require(id).setScaleMargins(margins);
      this.#scene.invalidate(InvalidationMask.All);
    },
  });
  readonly #scene: Scene;
  readonly #emitCrosshairChange: (reason: string) => void;
  #nextId = 1;

  constructor(scene: Scene, emitCrosshairChange: (reason: string) => void) {
    this.#scene = scene;
    this.#emitCrosshairChange = emitCrosshairChange;
  }

  add({ paneId, position, id: givenId, mode = 'linear', ...options }: AddPriceScaleOptions): string {
    const { model, scales, publicScaleIds, plotHeight, assertMutable, changed } = this.#scene;
    assertMutable();
    model.pane(paneId);
    const id = givenId ?? `${paneId}-scale-${this.#nextId++}`;
    // A scale that cannot be is refused before the pane has it.
    const scale = createChartPriceScale(plotHeight(), mode, options);
    model.addPriceScale(paneId, { id, position });
    scales.addIndependent(id, scale, options);
    publicScaleIds.add(id);
    syncMainPaneContentBandMargins(this.#scene);
    changed();
    return id;
  }

  remove(id: string): void {
    const { model, scales, publicScaleIds, priceLines, assertMutable, changed } = this.#scene;
    assertMutable();
    if (!publicScaleIds.has(id))
      throw new Error(`Cannot remove a Canvas price scale not created by chart.priceScales.add: ${id}`);
    const { paneId } = model.priceScale(id);
    if (model.pane(paneId).priceScales.length === 1)
      throw new Error(`Cannot remove the last Canvas price scale from pane: ${paneId}`);
    if (this.#scene.hasBoundDrawing(paneId, id))
      throw new Error(`Cannot remove Canvas price scale with bound drawing: ${id}`);
    model.removePriceScale(id);
    scales.remove(id);
    publicScaleIds.delete(id);
    priceLines.removeOwnedByScale(id);
    changed();
  }

  /** After its last series has gone. */
  removeIfUnused(id: string): void {
    const { model, publicScaleIds } = this.#scene;
    const pane = model.pane(model.priceScale(id).paneId);
    const isUsed =
      pane.series.some(({ priceScaleId }) => priceScaleId === id) || this.#scene.hasBoundDrawing(pane.id, id);
    if (publicScaleIds.has(id) && pane.priceScales.length > 1 && !isUsed) this.remove(id);
  }

  setAutoScale(id: string, isAutomatic: boolean): void {
    const scale = this.#scene.scales.require(id);
    if (isAutomatic || scale.autoScale) this.#move(id, () => scale.setAutoScale(isAutomatic));
    // Else it would reach whole ticks again only when the view moves, with a jump.
    if (isAutomatic) this.#scene.changed();
  }

  #move(id: string, move: (scale: ReturnType<Scene['scales']['require']>) => void): void {
    this.#scene.assertMutable();
    move(this.#scene.scales.require(id));
    this.#scene.invalidate(
      InvalidationMask.Series | InvalidationMask.AutoScale | InvalidationMask.Interaction,
    );
    this.#scene.emitVisibleRangeChange('auto-scale');
    this.#emitCrosshairChange('viewport');
  }

  #list(): PriceScaleEntry[] {
    const { model, scales } = this.#scene;
    return model.panes.flatMap(({ priceScales }) =>
      priceScales.map(({ id, paneId, position }) => {
        const { scaleMargins, interaction, autoScale, visibleRange } = scales.require(id);
        return { id, paneId, position, scaleMargins, interaction, autoScale, range: visibleRange };
      }),
    );
  }
}
