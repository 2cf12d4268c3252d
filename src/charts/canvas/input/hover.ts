import { InvalidationMask } from '../invalidation-mask';
import { isPrimitiveHit, type PrimitiveHit } from '../layers/canvas-primitive-host';
import type { MarkHit } from '../marks/canvas-marks-host';
import { draggableScaleAt } from './axis-drag';
import { type InteractionHost, moveCrosshair } from './interaction-host';
import { isOnPaneBoundary } from './pane-resize';
import type { PointerPlace } from './pointer-party';

type Hits = { mark?: MarkHit | undefined; primitive?: PrimitiveHit | undefined; cursor?: string | undefined };

const isSame = (one: object = {}, two: object = {}) =>
  Object.keys({ ...one, ...two }).every((key) => one[key as never] === two[key as never]);

/** What a mouse without a pressed button points at. */
export class Hover {
  readonly #host: InteractionHost;
  readonly #setCursor: (cursor: string) => void;
  #place: PointerPlace | undefined;
  #autoButtonId: string | undefined;
  #hits: Hits = {};

  constructor(host: InteractionHost, setCursor: (cursor: string) => void) {
    this.#host = host;
    this.#setCursor = setCursor;
  }

  move(place: PointerPlace): void {
    this.#place = place;
    this.#test(place);
    moveCrosshair(this.#host, place);
  }

  /** After data, marks or view have moved under a pointer that stands still. */
  refresh(): void {
    if (this.#place) this.#test(this.#place);
  }

  /** The pointer has left, or somebody has pressed it. */
  end(): void {
    this.#place = undefined;
    this.#setAutoButton(undefined);
  }

  clearHits(): void {
    this.#publish({});
  }

  #test(place: PointerPlace): void {
    const autoButtonId = this.#host.priceAxisAutoButtonAt(place.x, place.y);
    this.#setAutoButton(autoButtonId);
    const hits = this.#hitsAt(place);
    this.#publish(hits);
    this.#setCursor(hits.cursor ?? (autoButtonId === undefined ? this.#plainCursor(place) : 'pointer'));
  }

  #plainCursor(place: PointerPlace): string {
    const drawing = this.#host.drawings?.cursorAt(place);
    if (drawing) return drawing;
    if (draggableScaleAt(this.#host, place) !== undefined) return 'ns-resize';
    return isOnPaneBoundary(this.#host, place) ? 'row-resize' : 'crosshair';
  }

  #hitsAt({ plotX, y }: PointerPlace): Hits {
    const { plotWidth, plotHeight } = this.#host.plan();
    if (plotX < 0 || plotX > plotWidth || y < 0 || y > plotHeight) return {};
    const scope = this.#host.overlayCoordinates();
    const point = { x: plotX, y };
    const mark = this.#host.marksHost.hitTest(scope, point);
    if (mark) return { mark, cursor: mark.cursor };
    const hit = this.#host.overlayHost.hitTest(scope, point)?.hit;
    if (!hit) return {};
    return { primitive: isPrimitiveHit(hit) ? hit : undefined, cursor: hit.cursor ?? 'pointer' };
  }

  #publish(hits: Hits): void {
    const { mark, primitive } = this.#hits;
    this.#hits = hits;
    if (!isSame(mark, hits.mark)) this.#host.marksHost.emitHit(hits.mark);
    if (!isSame(primitive, hits.primitive)) this.#host.primitiveHost.emitHit(hits.primitive);
  }

  #setAutoButton(id: string | undefined): void {
    if (id === this.#autoButtonId) return;
    this.#autoButtonId = id;
    this.#host.invalidate(InvalidationMask.Series | InvalidationMask.SkipAutoScale);
  }
}
