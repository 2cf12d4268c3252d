import { validateNonEmptyId } from '../checks';
import type {
  LayerName,
  Overlay,
  OverlayCoordinates,
  OverlayHit,
  OverlayPointerEvent,
  OverlayScope,
  PluginError,
  Point,
} from '../contract';

const LAYERS: readonly LayerName[] = ['underlay', 'series', 'interaction'];

type OverlayEntry = { pluginId: string; overlay: Overlay; rank: number; sequence: number };
type EntryHit = { entry: OverlayEntry; hit: OverlayHit };

const compareEntries = (a: OverlayEntry, b: OverlayEntry) =>
  a.rank - b.rank || (a.overlay.zOrder ?? 0) - (b.overlay.zOrder ?? 0) || a.sequence - b.sequence;

/** Everything that others paint on the plot. What fails there is reported and stops neither frame nor pointer. */
export class CanvasOverlayHost {
  readonly #reportError: (error: PluginError) => void;
  readonly #entries = new Map<string, OverlayEntry>();
  /** The lowest first. */
  #sorted: OverlayEntry[] = [];
  #sequence = 0;
  #capture: { entry: OverlayEntry; pointerId: number } | undefined;

  constructor(reportError: (error: PluginError) => void) {
    this.#reportError = reportError;
  }

  /** The pointer that an overlay holds. */
  get activePointerId(): number | undefined {
    return this.#capture?.pointerId;
  }

  /** Returns the end. Asks for no repaint. */
  register(pluginId: string, overlay: Overlay): () => void {
    const id = validateNonEmptyId(overlay.id, 'overlay ID');
    const key = `${pluginId}:${id}`;
    const { layer = 'series', zOrder } = overlay;
    if (this.#entries.has(key)) throw new RangeError(`Duplicate Canvas overlay: ${key}`);
    if (zOrder !== undefined && !Number.isFinite(zOrder)) {
      throw new RangeError(`Canvas overlay zOrder must be finite: ${key}`);
    }
    const entry = { pluginId, overlay, rank: LAYERS.indexOf(layer), sequence: this.#sequence++ };
    this.#entries.set(key, entry);
    this.#sort();
    return () => {
      if (this.#entries.get(key) !== entry) return;
      if (this.#capture?.entry === entry) this.#capture = undefined;
      this.#entries.delete(key);
      this.#sort();
    };
  }

  has(layer: LayerName): boolean {
    const rank = LAYERS.indexOf(layer);
    return this.#sorted.some((entry) => entry.rank === rank);
  }

  draw(layer: LayerName, scope: OverlayScope): void {
    const rank = LAYERS.indexOf(layer);
    for (const entry of this.#sorted) {
      if (entry.rank !== rank) continue;
      scope.context.save();
      this.#guard(entry, 'render', () => entry.overlay.draw(scope));
      scope.context.restore();
    }
  }

  /** What was painted last is asked first. */
  hitTest(scope: OverlayCoordinates, point: Point): EntryHit | undefined {
    for (const entry of this.#sorted.toReversed()) {
      const hit = this.#guard(entry, 'hit-test', () => entry.overlay.hitTest?.(scope, point));
      if (hit) return { entry, hit };
    }
    return undefined;
  }

  /** A press. An overlay that listens to pointers holds this one until it is released. */
  begin(scope: OverlayCoordinates, point: Point, pointerId: number): OverlayHit | undefined {
    const found = this.hitTest(scope, point);
    if (found?.entry.overlay.onPointerEvent) {
      this.#capture = { entry: found.entry, pointerId };
      this.#tell(found.entry, { phase: 'down', point, pointerId }, scope);
    }
    return found?.hit;
  }

  move(scope: OverlayCoordinates, point: Point, pointerId: number): boolean {
    if (this.#capture?.pointerId !== pointerId) return false;
    this.#tell(this.#capture.entry, { phase: 'move', point, pointerId }, scope);
    return true;
  }

  finish(scope: OverlayCoordinates, point: Point, pointerId: number, cancelled: boolean): boolean {
    if (this.#capture?.pointerId !== pointerId) return false;
    const { entry } = this.#capture;
    this.#capture = undefined;
    this.#tell(entry, { phase: cancelled ? 'cancel' : 'up', point, pointerId }, scope);
    return true;
  }

  clear(): void {
    this.#capture = undefined;
    this.#entries.clear();
    this.#sorted = [];
  }

  #sort(): void {
    this.#sorted = [...this.#entries.values()].sort(compareEntries);
  }

  #tell(entry: OverlayEntry, event: OverlayPointerEvent, scope: OverlayCoordinates): void {
    this.#guard(entry, 'pointer', () => entry.overlay.onPointerEvent?.(event, scope));
  }

  #guard<T>({ pluginId }: OverlayEntry, stage: PluginError['stage'], action: () => T): T | undefined {
    try {
      return action();
    } catch (error) {
      this.#reportError({ pluginId, stage, error });
      return undefined;
    }
  }
}
