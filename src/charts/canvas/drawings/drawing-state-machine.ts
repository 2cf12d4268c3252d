import { validateNonEmptyId } from '../checks';
import {
  copyPoint,
  type Drawing,
  type DrawingPoint,
  type DrawingStyle,
  type DrawingType,
  drawingPointCount,
  pointsText,
  sameDrawing,
  validateDrawingStyle,
  validateDrawingText,
} from './drawing';

const DEFAULT_HISTORY_LIMIT = 100;

type Interaction = { drawingId: string; before?: Drawing; selectionBefore: string | undefined } & (
  | { kind: 'creating' }
  | { kind: 'moving'; pointerOrigin: DrawingPoint }
  | { kind: 'editing-point'; pointIndex: number }
);

/** What was, and what came of it. */
type Side = { drawing: Drawing | undefined; selection: string | undefined };
type HistoryEntry = { id: string; before: Side; after: Side };

type CreateDrawingOptions = {
  type?: DrawingType;
  paneId: string;
  priceScaleId: string;
  point: DrawingPoint;
  id?: string | undefined;
  text?: string | undefined;
  style?: DrawingStyle | undefined;
};

const isRank = (value: number) => Number.isSafeInteger(value) && value >= 0;

function checkedDrawing(drawing: Drawing): Drawing {
  const { id, type, points, zOrder, style } = drawing;
  validateNonEmptyId(id, 'drawing id');
  validateNonEmptyId(drawing.paneId, 'Drawing pane');
  validateNonEmptyId(drawing.priceScaleId, 'Drawing price scale');
  const count = drawingPointCount(type);
  if (points.length !== count) throw new RangeError(`Drawing ${id} requires ${pointsText(count)}`);
  if (!isRank(zOrder)) throw new RangeError(`Drawing zOrder must be a non-negative safe integer: ${id}`);
  const text = validateDrawingText(type, drawing.text);
  return {
    id,
    type,
    paneId: drawing.paneId,
    priceScaleId: drawing.priceScaleId,
    points: points.map(copyPoint),
    zOrder,
    ...(text !== undefined && { text }),
    ...(style && { style: validateDrawingStyle(style) }),
  };
}

/** The drawings of a chart, the one that is selected or being changed, and the way back. */
export class DrawingStateMachine {
  readonly #historyLimit: number;
  readonly #byId = new Map<string, Drawing>();
  #ordered: readonly Drawing[] = [];
  #undoStack: HistoryEntry[] = [];
  #redoStack: HistoryEntry[] = [];
  #selectedId: string | undefined;
  #interaction: Interaction | undefined;
  #nextId = 1;
  #nextZOrder = 0;

  constructor({ historyLimit = DEFAULT_HISTORY_LIMIT }: { historyLimit?: number } = {}) {
    if (!isRank(historyLimit)) {
      throw new RangeError('Drawing history limit must be a non-negative safe integer');
    }
    this.#historyLimit = historyLimit;
  }

  /** The lowest first. */
  get drawings(): readonly Drawing[] {
    return this.#ordered;
  }
  get selectedDrawingId(): string | undefined {
    return this.#selectedId;
  }
  get state(): 'idle' | Interaction['kind'] {
    return this.#interaction?.kind ?? 'idle';
  }
  get canUndo(): boolean {
    return this.#undoStack.length > 0;
  }
  get canRedo(): boolean {
    return this.#redoStack.length > 0;
  }

  drawing(id: string): Drawing {
    const drawing = this.#byId.get(id);
    if (!drawing) throw new Error(`Unknown drawing: ${id}`);
    return drawing;
  }

  /** All its points lie where the pointer is, until they are set. */
  beginCreate({ type = 'trend-line', point, ...options }: CreateDrawingOptions): string {
    this.#requireIdle();
    const id = options.id ?? this.#generateId();
    const points = Array.from({ length: drawingPointCount(type) }, () => point);
    const drawing = checkedDrawing({ ...options, id, type, points, zOrder: this.#nextZOrder } as Drawing);
    if (this.#byId.has(id)) throw new Error(`Drawing ID already exists: ${id}`);
    this.#put(drawing);
    this.#interaction = { kind: 'creating', drawingId: id, selectionBefore: this.#selectedId };
    this.#selectedId = id;
    return id;
  }

  setCreatePoint(pointIndex: number, point: DrawingPoint): void {
    const { kind, drawingId } = this.#requireInteraction();
    if (kind !== 'creating') throw new Error('Drawing creation is not active');
    const drawing = this.drawing(drawingId);
    if (!drawing.points[pointIndex]) {
      throw new RangeError(`Unknown drawing creation point index: ${pointIndex}`);
    }
    this.#setPoint(drawing, pointIndex, point);
  }

  beginMove(pointer: DrawingPoint): void {
    this.#interaction = { kind: 'moving', ...this.#beginChange(), pointerOrigin: copyPoint(pointer) };
  }

  beginPointEdit(pointIndex: number): void {
    const change = this.#beginChange();
    if (!change.before.points[pointIndex]) throw new RangeError(`Unknown drawing point index: ${pointIndex}`);
    this.#interaction = { kind: 'editing-point', ...change, pointIndex };
  }

  update(point: DrawingPoint): void {
    const interaction = this.#requireInteraction();
    const drawing = this.drawing(interaction.drawingId);
    if (interaction.kind !== 'moving') {
      const last = drawing.points.length - 1;
      this.#setPoint(drawing, interaction.kind === 'creating' ? last : interaction.pointIndex, point);
      return;
    }
    // Always from where it began: the steps of a drag add up no errors.
    const { pointerOrigin, before } = interaction;
    const points = before!.points.map(({ time, price }) =>
      copyPoint({
        time: time + point.time - pointerOrigin.time,
        price: price + point.price - pointerOrigin.price,
      }),
    );
    this.#put({ ...drawing, points });
  }

  commit(): Drawing {
    const { drawingId, before, selectionBefore } = this.#requireInteraction();
    const drawing = this.drawing(drawingId);
    this.#interaction = undefined;
    if (!sameDrawing(before, drawing))
      this.#record(drawingId, { drawing: before, selection: selectionBefore });
    return drawing;
  }

  cancel(): void {
    const { drawingId, before, selectionBefore } = this.#requireInteraction();
    this.#interaction = undefined;
    this.#restore(drawingId, { drawing: before, selection: selectionBefore });
  }

  select(id: string | undefined): void {
    this.#requireIdle();
    if (id !== undefined) this.drawing(id);
    this.#selectedId = id;
  }

  updateDrawing(id: string, { text, style }: { text?: string; style?: DrawingStyle }): Drawing {
    this.#requireIdle();
    const before = this.drawing(id);
    const changed = checkedDrawing({
      ...before,
      ...(text !== undefined && { text }),
      ...(style && { style }),
    });
    if (sameDrawing(before, changed)) return before;
    this.#put(changed);
    this.#record(id, { drawing: before, selection: this.#selectedId });
    return changed;
  }

  deleteSelected(): void {
    this.#requireIdle();
    const id = this.#requireSelected();
    const before = { drawing: this.drawing(id), selection: id };
    this.#restore(id, { drawing: undefined, selection: undefined });
    this.#record(id, before);
  }

  undo(): boolean {
    this.#requireIdle();
    const entry = this.#undoStack.pop();
    if (!entry) return false;
    this.#restore(entry.id, entry.before);
    this.#redoStack.push(entry);
    return true;
  }

  redo(): boolean {
    this.#requireIdle();
    const entry = this.#redoStack.pop();
    if (!entry) return false;
    this.#restore(entry.id, entry.after);
    this.#undoStack.push(entry);
    return true;
  }

  /** Takes all or, when one of them is unsound, none. There is no way back from it. */
  replaceAll(drawings: readonly Drawing[], selectedId?: string): void {
    this.#requireIdle();
    const staged = new Map<string, Drawing>();
    for (const drawing of drawings) {
      if (staged.has(drawing.id)) throw new RangeError(`Duplicate drawing ID: ${drawing.id}`);
      staged.set(drawing.id, checkedDrawing(drawing));
    }
    if (selectedId !== undefined && !staged.has(selectedId)) {
      throw new RangeError(`Unknown selected drawing: ${selectedId}`);
    }
    this.#byId.clear();
    this.#ordered = [];
    this.#undoStack = [];
    this.#redoStack = [];
    this.#nextId = 1;
    this.#nextZOrder = 0;
    for (const drawing of staged.values()) this.#put(drawing);
    this.#selectedId = selectedId;
  }

  /** With the steps that would bring them back: their pane is gone. */
  removeOnPane(paneId: string): void {
    const { drawingId } = this.#interaction ?? {};
    if (drawingId !== undefined && this.drawing(drawingId).paneId === paneId) this.cancel();
    const isElsewhere = ({ before, after }: HistoryEntry) =>
      before.drawing?.paneId !== paneId && after.drawing?.paneId !== paneId;
    this.#undoStack = this.#undoStack.filter(isElsewhere);
    this.#redoStack = this.#redoStack.filter(isElsewhere);
    for (const drawing of this.#ordered) if (drawing.paneId === paneId) this.#byId.delete(drawing.id);
    this.#sort();
    this.#selectIfThere(this.#selectedId);
  }

  #requireIdle(): void {
    if (this.#interaction)
      throw new Error(`Drawing interaction is already active: ${this.#interaction.kind}`);
  }
  #requireInteraction(): Interaction {
    if (!this.#interaction) throw new Error('No drawing interaction is active');
    return this.#interaction;
  }
  #requireSelected(): string {
    if (this.#selectedId === undefined) throw new Error('No drawing is selected');
    return this.#selectedId;
  }

  #beginChange() {
    this.#requireIdle();
    const drawingId = this.#requireSelected();
    return { drawingId, before: this.drawing(drawingId), selectionBefore: drawingId };
  }

  #generateId(): string {
    while (this.#byId.has(`drawing-${this.#nextId}`)) this.#nextId++;
    return `drawing-${this.#nextId++}`;
  }

  #setPoint(drawing: Drawing, at: number, point: DrawingPoint): void {
    this.#put({ ...drawing, points: drawing.points.with(at, copyPoint(point)) });
  }

  #put(drawing: Drawing): void {
    this.#byId.set(drawing.id, drawing);
    this.#nextZOrder = Math.max(this.#nextZOrder, drawing.zOrder + 1);
    this.#sort();
  }

  #sort(): void {
    this.#ordered = [...this.#byId.values()].sort((a, b) => a.zOrder - b.zOrder);
  }

  #restore(id: string, { drawing, selection }: Side): void {
    if (drawing) {
      this.#put(drawing);
    } else {
      this.#byId.delete(id);
      this.#sort();
    }
    this.#selectIfThere(selection);
  }

  #selectIfThere(id: string | undefined): void {
    this.#selectedId = id !== undefined && this.#byId.has(id) ? id : undefined;
  }

  #record(id: string, before: Side): void {
    const after = { drawing: this.#byId.get(id), selection: this.#selectedId };
    this.#redoStack = [];
    this.#undoStack.push({ id, before, after });
    if (this.#undoStack.length > this.#historyLimit) this.#undoStack.shift();
  }
}
