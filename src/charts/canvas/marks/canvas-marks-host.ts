import { Listeners } from '@/shared-core/listeners';
import { validateNonEmptyId } from '../checks';
import type { BarReader, OverlayCoordinates, OverlayScope, Point } from '../contract';
import { InvalidationMask } from '../invalidation-mask';
import { cloneMark, type Mark } from './mark';
import { layoutDenseMarks, type MarkInput, type PlacedMark } from './mark-layout';
import { drawMarks, hitDistance, scaledSize } from './mark-shape';

/** Between a bar's end and an icon. */
const EDGE_GAP_PX = 4;
/** Series that show nothing but closes. */
const CLOSE_SERIES = new Set(['line', 'area', 'baseline']);

interface MarksHostOptions {
  isDestroyed(): boolean;
  invalidate(mask: number): void;
  /** Bars of the primary series. */
  store(): BarReader;
  seriesType(): string;
}

export type MarkHit = { mark: Mark; x: number; y: number; cursor: string };

export interface MarksApi {
  /** Replaces those that were set before, not those of studies. */
  set(marks: readonly Mark[]): void;
  clear(): void;
  /** All, in the order of their times. */
  list(): readonly Mark[];
  subscribeHit(listener: (hit: MarkHit | undefined) => void): () => void;
}

const compareMarks = (a: Mark, b: Mark) => a.time - b.time || a.id.localeCompare(b.id, 'zh-CN');

/** The icons at the bars of the main pane: those of the page, and those that studies draw. */
export class CanvasMarksHost {
  readonly api: MarksApi = Object.freeze<MarksApi>({
    set: (marks) => this.#set(marks),
    clear: () => this.#set([]),
    list: () => this.#marks,
    subscribeHit: (listener) => (this.#options.isDestroyed() ? () => {} : this.#hitListeners.add(listener)),
  });
  readonly #options: MarksHostOptions;
  readonly #hitListeners = new Listeners<MarkHit | undefined>();
  readonly #sourceMarks = new Map<string, Mark[]>();
  #hostMarks: Mark[] = [];
  #marks: Mark[] = [];

  constructor(options: MarksHostOptions) {
    this.#options = options;
  }

  /** None end the source. */
  setSourceMarks(sourceId: string, marks: readonly Mark[]): void {
    if (this.#options.isDestroyed()) return;
    validateNonEmptyId(sourceId, 'marks source id');
    const copies = marks.map(cloneMark);
    if (copies.length > 0) this.#sourceMarks.set(sourceId, copies);
    else this.#sourceMarks.delete(sourceId);
    this.#rebuild();
  }

  clearSource(sourceId: string): void {
    if (this.#sourceMarks.delete(sourceId)) this.#rebuild();
  }

  draw(scope: OverlayScope): void {
    drawMarks(scope, this.#placedMarks(scope));
  }

  hitTest(scope: OverlayCoordinates, point: Point): MarkHit | undefined {
    let nearest = Number.POSITIVE_INFINITY;
    let hit: MarkHit | undefined;
    for (const placed of this.#placedMarks(scope)) {
      const distance = hitDistance(point, placed, scaledSize(placed.mark.icon, scope.barSpacing));
      if (distance === undefined || distance >= nearest) continue;
      nearest = distance;
      hit = { mark: placed.mark, x: placed.x, y: placed.y, cursor: 'pointer' };
    }
    return hit;
  }

  emitHit(hit: MarkHit | undefined): void {
    this.#hitListeners.notify(hit);
  }

  destroy(): void {
    this.#marks = [];
    this.#hostMarks = [];
    this.#sourceMarks.clear();
    this.#hitListeners.clear();
  }

  #set(marks: readonly Mark[]): void {
    if (this.#options.isDestroyed()) throw new Error('Canvas chart is destroyed');
    this.#hostMarks = marks.map(cloneMark);
    this.#rebuild();
  }

  #rebuild(): void {
    this.#marks = [this.#hostMarks, ...this.#sourceMarks.values()].flat().sort(compareMarks);
    this.#options.invalidate(InvalidationMask.Series | InvalidationMask.Interaction);
  }

  #placedMarks(scope: OverlayCoordinates): PlacedMark[] {
    const first = this.#marks[0];
    if (!first) return [];
    const from = scope.coordinateToTime(0) ?? Number.NEGATIVE_INFINITY;
    const to = scope.coordinateToTime(scope.width) ?? Number.POSITIVE_INFINITY;
    const inputs: MarkInput[] = [];
    for (let at = this.#firstAtOrAfter(from); at < this.#marks.length; at++) {
      const mark = this.#marks[at]!;
      if (mark.time > to) break;
      const x = scope.timeToCoordinate(mark.time);
      const baseY = this.#baseY(mark, scope);
      if (x !== undefined && baseY !== undefined) inputs.push({ mark, x, baseY });
    }
    return layoutDenseMarks(inputs, scope.timeToCoordinate(first.time));
  }

  #firstAtOrAfter(time: number): number {
    let [low, high] = [0, this.#marks.length];
    while (low < high) {
      const middle = (low + high) >> 1;
      if (this.#marks[middle]!.time < time) low = middle + 1;
      else high = middle;
    }
    return low;
  }

  /** Where the icon stands when nothing else does. */
  #baseY(mark: Mark, scope: OverlayCoordinates): number | undefined {
    const isAbove = mark.placement === 'aboveBar';
    const price = mark.placement === 'price' ? mark.price : this.#edgePrice(mark.time, isAbove);
    if (price === undefined || !Number.isFinite(price)) return undefined;
    const y = scope.priceToCoordinate(price);
    if (y === undefined || mark.placement === 'price') return y;
    const clearance = mark.offsetPx ?? scaledSize(mark.icon, scope.barSpacing) / 2 + EDGE_GAP_PX;
    return isAbove ? y - clearance : y + clearance;
  }

  #edgePrice(time: number, isAbove: boolean): number | undefined {
    const store = this.#options.store();
    const index = store.findIndexAtOrBefore(time);
    if (index < 0) return undefined;
    if (CLOSE_SERIES.has(this.#options.seriesType())) return store.closeAt(index);
    return isAbove ? store.highAt(index) : store.lowAt(index);
  }
}
