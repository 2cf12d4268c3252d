import type { LayerName, OverlayScope, Point } from '../contract';
import type { DrawingInput, PointerParty, PointerPlace } from '../input/pointer-party';
import { InvalidationMask } from '../invalidation-mask';
import { drawDrawing, drawHandles } from './draw-drawings';
import {
  cloneDrawing,
  type Drawing,
  type DrawingPoint,
  type DrawingStyle,
  type DrawingType,
  drawingPointCount,
  pointsText,
} from './drawing';
import { type DrawingHit, DrawingHitTestIndex } from './drawing-hit-test-index';
import { type DrawingOptions, resolveDrawingOptions } from './drawing-options';
import { type DrawingBinding, DrawingPlaces, type DrawingPlacesSource } from './drawing-places';
import { DrawingStateMachine } from './drawing-state-machine';

type Place = { paneId?: string; priceScaleId?: string };
type ToolOptions = Place & { text?: string; style?: DrawingStyle };
type CreateOptions = ToolOptions & { id?: string; type: DrawingType; points: readonly DrawingPoint[] };

export interface DrawingsApi {
  create(options: CreateOptions): Drawing;
  createTrendLine(options: Omit<CreateOptions, 'type' | 'text'>): Drawing;
  /** The user's next presses set its points. */
  begin(type: DrawingType, options?: ToolOptions): void;
  beginTrendLine(): void;
  /** The lowest first. */
  list(): Drawing[];
  selected(): string | undefined;
  select(id?: string): void;
  update(id: string, options: Pick<ToolOptions, 'text' | 'style'>): Drawing;
  remove(id: string): void;
  /** Gives up what is being drawn or moved. */
  cancel(): boolean;
  undo(): boolean;
  redo(): boolean;
}

interface DrawingControllerOptions extends DrawingPlacesSource {
  style: DrawingOptions;
  isDestroyed(): boolean;
  invalidate(mask: number): void;
  pointer(): Point | undefined;
  resolveBinding(paneId?: string, priceScaleId?: string): DrawingBinding;
  /** Nobody wants the pointers any more that drew. */
  onCancelInteraction(): void;
}

/** Lets users draw on a chart, and shows what they have drawn. */
export class CanvasDrawingController implements DrawingInput {
  readonly api: DrawingsApi = Object.freeze<DrawingsApi>({
    create: (options) => this.#create(options),
    createTrendLine: (options) => this.#create({ ...options, type: 'trend-line' }),
    begin: (type, options) => this.#begin(type, options),
    beginTrendLine: () => this.#begin('trend-line'),
    list: () => this.#state.drawings.map(cloneDrawing),
    selected: () => this.#state.selectedDrawingId,
    select: (id) => this.#change(() => this.#state.select(id)),
    update: (id, options) => this.#change(() => cloneDrawing(this.#state.updateDrawing(id, options))),
    remove: (id) =>
      this.#change(() => {
        this.#state.select(id);
        this.#state.deleteSelected();
      }),
    cancel: () => this.cancel(),
    undo: () => this.#change(() => this.#state.undo()),
    redo: () => this.#change(() => this.#state.redo()),
  });
  readonly #options: DrawingControllerOptions;
  readonly #places: DrawingPlaces;
  readonly #state = new DrawingStateMachine();
  readonly #hits = new DrawingHitTestIndex();
  #tool: { type: DrawingType; binding?: DrawingBinding; text?: string; style?: DrawingStyle } | undefined;
  /** The point of a new drawing that the pointer sets. */
  #createPointIndex = 0;

  constructor(options: DrawingControllerOptions) {
    this.#options = options;
    this.#places = new DrawingPlaces(options);
  }

  get hasTool(): boolean {
    return this.#tool !== undefined;
  }
  get isIdle(): boolean {
    return this.#state.state === 'idle';
  }
  get isEmpty(): boolean {
    return this.#state.drawings.length === 0;
  }

  hasBoundDrawing(paneId: string, priceScaleId?: string): boolean {
    return this.#state.drawings.some(
      (drawing) =>
        drawing.paneId === paneId && (priceScaleId === undefined || drawing.priceScaleId === priceScaleId),
    );
  }

  removeOwnedByPane(paneId: string): void {
    if (this.#tool?.binding?.paneId === paneId) this.cancel();
    this.#state.removeOnPane(paneId);
  }

  /** Throws when one of them is unsound. */
  validate(drawings: readonly Drawing[]): void {
    new DrawingStateMachine().replaceAll(drawings);
  }
  replaceAll(drawings: readonly Drawing[]): void {
    this.assertRestoreAllowed();
    this.#state.replaceAll(drawings);
    this.#repaint();
  }
  assertRestoreAllowed(): void {
    if (this.#tool || !this.isIdle)
      throw new Error('Cannot restore Canvas state during a drawing interaction');
  }

  press(place: PointerPlace): PointerParty | 'handled' | undefined {
    if (this.#tool) return this.#pressTool(place) ?? 'handled';
    this.#indexHits();
    const hit = this.#hitAt(place);
    if (hit) return this.#pressDrawing(hit, place) ?? 'handled';
    if (this.#state.selectedDrawingId !== undefined && this.#places.targetAt(place.plotX, place.y)) {
      this.#state.select(undefined);
      this.#repaint();
    }
    return undefined;
  }

  cursorAt(place: PointerPlace): string | undefined {
    if (this.#tool) return 'crosshair';
    const hit = this.#hitAt(place);
    return hit && (hit.kind === 'handle' ? 'pointer' : 'move');
  }

  cancel(): boolean {
    if (this.#options.isDestroyed() || (!this.#tool && this.isIdle)) return false;
    if (!this.isIdle) this.#state.cancel();
    this.#tool = undefined;
    this.#options.onCancelInteraction();
    this.#repaint();
    return true;
  }

  deleteSelected(): boolean {
    if (this.#tool || !this.isIdle || this.#state.selectedDrawingId === undefined) return false;
    this.#state.deleteSelected();
    this.#repaint();
    return true;
  }

  /** On the series' layer the drawings, on the crosshair's layer the handles of the selected one. */
  draw(layer: LayerName, { context, theme }: OverlayScope): void {
    if (layer === 'underlay' || this.#state.drawings.length === 0) return;
    const options = resolveDrawingOptions(this.#options.style, theme);
    const selectedId = this.#state.selectedDrawingId;
    if (layer === 'series') this.#hits.clear();
    for (const drawing of this.#state.drawings) {
      const isSelected = drawing.id === selectedId;
      const projection = layer === 'series' || isSelected ? this.#places.project(drawing) : undefined;
      if (!projection) continue;
      context.save();
      this.#places.clipToPane(context, drawing);
      if (layer === 'interaction') {
        drawHandles(context, projection.handles, options, theme.surface.overlay, this.#options.pointer());
      } else {
        this.#index(drawing, projection);
        drawDrawing(context, drawing, projection, options, isSelected, this.#options.axisFont());
      }
      context.restore();
    }
  }

  #repaint(): void {
    const { Series, SkipAutoScale, Interaction } = InvalidationMask;
    this.#options.invalidate(Series | SkipAutoScale | Interaction);
  }

  #requireFree(): void {
    if (this.#options.isDestroyed()) throw new Error('Canvas chart has been destroyed');
    if (this.#tool || !this.isIdle) throw new Error('A Canvas drawing interaction is already active');
  }

  #change<Result>(change: () => Result): Result {
    this.#requireFree();
    const result = change();
    this.#repaint();
    return result;
  }

  #create({ type, points, paneId, priceScaleId, ...options }: CreateOptions): Drawing {
    return this.#change(() => {
      const count = drawingPointCount(type);
      const [point, ...others] = points;
      if (points.length !== count || !point)
        throw new RangeError(`Canvas ${type} requires ${pointsText(count)}`);
      const binding = this.#options.resolveBinding(paneId, priceScaleId);
      this.#state.beginCreate({ ...options, type, ...binding, point });
      try {
        others.forEach((other, at) => {
          this.#state.setCreatePoint(at + 1, other);
        });
      } catch (error) {
        this.#state.cancel();
        throw error;
      }
      return cloneDrawing(this.#state.commit());
    });
  }

  #begin(type: DrawingType, { paneId, priceScaleId, text, style }: ToolOptions = {}): void {
    this.#requireFree();
    if (type === 'text' && !text?.trim()) {
      throw new RangeError('Canvas text drawing content must not be empty');
    }
    if (type !== 'text' && text !== undefined) {
      throw new RangeError(`Canvas drawing type ${type} does not accept text`);
    }
    const isBound = paneId !== undefined || priceScaleId !== undefined;
    this.#tool = {
      type,
      ...(isBound && { binding: this.#options.resolveBinding(paneId, priceScaleId) }),
      ...(text !== undefined && { text }),
      ...(style && { style }),
    };
  }

  /** A drawing with three points takes two from the first drag and the last from another press. */
  #pressTool({ plotX, y }: PointerPlace): PointerParty | undefined {
    const tool = this.#tool!;
    const binding = this.isIdle ? tool.binding : this.#activeDrawing();
    const target = this.#places.targetAt(plotX, y, binding);
    if (!target) return undefined;
    const last = drawingPointCount(tool.type) - 1;
    if (this.isIdle) {
      const { type, text, style } = tool;
      this.#state.beginCreate({ type, text, style, ...target });
      this.#createPointIndex = Math.min(1, last);
    } else {
      this.#state.setCreatePoint(this.#createPointIndex, target.point);
    }
    this.#repaint();
    return this.#party(
      'crosshair',
      (point) => this.#state.setCreatePoint(this.#createPointIndex, point),
      () => {
        if (this.#createPointIndex < last) {
          this.#createPointIndex++;
          return;
        }
        this.#state.commit();
        this.#tool = undefined;
      },
    );
  }

  #pressDrawing(hit: DrawingHit, { plotX, y }: PointerPlace): PointerParty | undefined {
    const target = this.#places.targetAt(plotX, y, this.#state.drawing(hit.drawingId));
    if (!target) return undefined;
    this.#state.select(hit.drawingId);
    if (hit.kind === 'handle') this.#state.beginPointEdit(hit.pointIndex);
    else this.#state.beginMove(target.point);
    this.#repaint();
    return this.#party(
      hit.kind === 'handle' ? 'pointer' : 'move',
      (point) => this.#state.update(point),
      () => this.#state.commit(),
    );
  }

  /** Outside of its pane a drawing stays where it was last. */
  #party(cursor: string, move: (point: DrawingPoint) => void, commit: () => void): PointerParty {
    return {
      cursor,
      move: ({ plotX, y }) => {
        const target = this.isIdle ? undefined : this.#places.targetAt(plotX, y, this.#activeDrawing());
        if (!target) return;
        move(target.point);
        this.#repaint();
      },
      end: (_, isCancelled) => {
        if (this.isIdle) return;
        if (isCancelled) {
          this.#state.cancel();
          this.#tool = undefined;
        } else {
          commit();
        }
        this.#repaint();
      },
    };
  }

  #activeDrawing(): Drawing {
    return this.#state.drawing(this.#state.selectedDrawingId!);
  }

  #hitAt({ plotX, y }: PointerPlace): DrawingHit | undefined {
    // With the last drawing gone nothing is painted that would empty the index.
    if (this.isEmpty) return undefined;
    const { hitTolerance = 6 } = this.#options.style;
    return this.#hits.hitTest({ x: plotX, y }, hitTolerance);
  }

  #indexHits(): void {
    this.#hits.clear();
    for (const drawing of this.#state.drawings) {
      const projection = this.#places.project(drawing);
      if (projection) this.#index(drawing, projection);
    }
  }

  #index(
    { id, zOrder }: Drawing,
    { path, text: _, ...shape }: ReturnType<DrawingPlaces['project']> & object,
  ) {
    this.#hits.upsert({ id, zOrder, points: path, ...shape });
  }
}
