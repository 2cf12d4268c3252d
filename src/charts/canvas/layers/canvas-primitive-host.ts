import { Listeners } from '@/shared-core/listeners';
import { validateNonEmptyId } from '../checks';
import type {
  LayerName,
  OverlayCoordinates,
  OverlayHit,
  PluginError,
  Point,
  PriceRange,
  Primitive,
  PrimitiveLayer,
} from '../contract';
import { InvalidationMask } from '../invalidation-mask';
import type { CanvasOverlayHost } from './canvas-overlay-host';

export type PrimitiveHit = {
  kind: 'primitive';
  primitiveId: string;
  payload?: unknown;
  cursor?: string;
  x: number;
  y: number;
};

export const isPrimitiveHit = (hit: OverlayHit): hit is PrimitiveHit => 'primitiveId' in hit;

interface PrimitiveHostOptions {
  overlayHost: CanvasOverlayHost;
  invalidate(mask: number): void;
  isDestroyed(): boolean;
  reportError(error: PluginError): void;
}

export interface ExtensionsApi {
  /** Returns its end. */
  attach(primitive: Primitive): () => void;
  detach(id: string): void;
  get(id: string): Primitive | undefined;
  list(): { id: string; layer: LayerName; zOrder: number }[];
  /** Told at every move of the pointer; none where none is. */
  subscribeHit(listener: (hit: PrimitiveHit | undefined) => void): () => void;
}

const maskOf = (layer?: LayerName) =>
  layer === 'interaction'
    ? InvalidationMask.Interaction
    : InvalidationMask.Series | InvalidationMask.Overlays;

function layersOf(primitive: Primitive): readonly PrimitiveLayer[] {
  const layers = primitive.layers?.() ?? [];
  if (layers.length > 0) return layers;
  const { id, layer, zOrder } = primitive;
  const hitTest =
    primitive.hitTest && ((scope: OverlayCoordinates, point: Point) => primitive.hitTest!(scope, point));
  return [{ id, layer, zOrder, draw: (scope) => primitive.draw?.(scope), hitTest }];
}

function hitOf(
  primitiveId: string,
  layer: PrimitiveLayer,
  scope: OverlayCoordinates,
  point: Point,
): PrimitiveHit | undefined {
  const hit = layer.hitTest?.(scope, point);
  return hit && { ...hit, kind: 'primitive', primitiveId, x: point.x, y: point.y };
}

/** What a page paints on its chart. */
export class CanvasPrimitiveHost {
  readonly api: ExtensionsApi = Object.freeze<ExtensionsApi>({
    attach: (primitive) => this.attach(primitive),
    detach: (id) => this.detach(id),
    get: (id) => this.#entries.get(id)?.primitive,
    list: () =>
      [...this.#entries.values()].map(({ primitive: { id, layer = 'series', zOrder = 0 } }) => ({
        id,
        layer,
        zOrder,
      })),
    subscribeHit: (listener) => this.#hitListeners.add(listener),
  });
  readonly #options: PrimitiveHostOptions;
  readonly #entries = new Map<string, { primitive: Primitive; unregister: () => void }>();
  readonly #hitListeners = new Listeners<PrimitiveHit | undefined>();

  constructor(options: PrimitiveHostOptions) {
    this.#options = options;
  }

  attach(primitive: Primitive): () => void {
    this.#requireChart();
    const id = validateNonEmptyId(primitive.id, 'primitive id');
    if (this.#entries.has(id)) throw new RangeError(`Duplicate Canvas primitive: ${id}`);
    const requestUpdate = (layer?: LayerName) => {
      if (!this.#options.isDestroyed()) this.#options.invalidate(maskOf(layer));
    };
    try {
      primitive.attached?.({ requestUpdate });
    } catch (error) {
      this.#options.reportError({ pluginId: `primitive:${id}`, stage: 'setup', error });
      throw error;
    }
    this.#entries.set(id, { primitive, unregister: this.#registerLayers(primitive) });
    requestUpdate();
    return () => this.detach(id);
  }

  detach(id: string): void {
    this.#requireChart();
    validateNonEmptyId(id, 'primitive id');
    const layer = this.#entries.get(id)?.primitive.layer;
    if (this.#remove(id)) this.#options.invalidate(maskOf(layer));
  }

  /** The prices that the main pane must show for them. */
  collectAutoscalePriceRange(): PriceRange | undefined {
    let min = Number.POSITIVE_INFINITY;
    let max = Number.NEGATIVE_INFINITY;
    for (const { primitive } of this.#entries.values()) {
      const price = this.#priceOf(primitive);
      if (!price) continue;
      if (Number.isFinite(price.min)) min = Math.min(min, price.min);
      if (Number.isFinite(price.max)) max = Math.max(max, price.max);
    }
    return Number.isFinite(min) && Number.isFinite(max) && min <= max ? { min, max } : undefined;
  }

  emitHit(hit: PrimitiveHit | undefined): void {
    this.#hitListeners.notify(hit);
  }

  clear(): void {
    for (const id of [...this.#entries.keys()]) this.#remove(id);
    this.#hitListeners.clear();
  }

  #priceOf(primitive: Primitive): PriceRange | undefined {
    try {
      return primitive.autoscaleInfo?.()?.price;
    } catch (error) {
      this.#options.reportError({ pluginId: `extension:${primitive.id}`, stage: 'render', error });
      return undefined;
    }
  }

  #requireChart(): void {
    if (this.#options.isDestroyed()) throw new Error('Canvas chart is destroyed');
  }

  /** All layers or none: a fault in a later one takes the earlier ones back. */
  #registerLayers(primitive: Primitive): () => void {
    const ends: (() => void)[] = [];
    const unregister = () => {
      for (const end of ends) end();
    };
    try {
      for (const layer of layersOf(primitive)) {
        const overlay = {
          ...layer,
          hitTest: (scope: OverlayCoordinates, point: Point) => hitOf(primitive.id, layer, scope, point),
        };
        ends.push(this.#options.overlayHost.register(`extension:${primitive.id}`, overlay));
      }
    } catch (error) {
      unregister();
      this.#detached(primitive);
      throw error;
    }
    return unregister;
  }

  #remove(id: string): boolean {
    const entry = this.#entries.get(id);
    if (!entry) return false;
    this.#entries.delete(id);
    entry.unregister();
    this.#detached(entry.primitive);
    return true;
  }

  #detached(primitive: Primitive): void {
    try {
      primitive.detached?.();
    } catch (error) {
      this.#options.reportError({ pluginId: `primitive:${primitive.id}`, stage: 'dispose', error });
    }
  }
}
