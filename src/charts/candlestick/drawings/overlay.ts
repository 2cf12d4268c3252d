import { OVERLAY_DRAW_STEP_FINISHED, OVERLAY_DRAW_STEP_START } from '../constants';
import type {
  AdjustPoints,
  ChartPoint,
  ChartStore,
  CreateOverlayFigures,
  Overlay,
  OverlayRequest,
  OverlaySettings,
  OverlayTemplate,
} from '../contract';
import { merge } from '../utils/merge';
import { knownFields, movedPoints } from './points';

/** A drawing over one pane. Its points are times and values, so that it stays on its bars. */
export class OverlayImp implements Overlay {
  id = '';
  name = '';
  paneId = '';
  groupId = '';
  totalStep = 1;
  currentStep = OVERLAY_DRAW_STEP_START;
  drawingMode: OverlaySettings['drawingMode'] = 'step';
  lock = false;
  visible = true;
  zLevel = 0;
  fixedZLevel = false;
  needDefaultPointFigure = false;
  needDefaultXAxisFigure = false;
  needDefaultYAxisFigure = false;
  mode = 'normal';
  modeSensitivity = 8;
  points: ChartPoint[] = [];
  styles: OverlaySettings['styles'] = null;
  extendData: unknown = undefined;
  createPointFigures: CreateOverlayFigures | null = null;
  createXAxisFigures: CreateOverlayFigures | null = null;
  createYAxisFigures: CreateOverlayFigures | null = null;
  performEventPressedMove: AdjustPoints | null = null;
  performEventMoveForDrawing: AdjustPoints | null = null;

  #change = { sort: false, draw: false };
  #previousZLevel = 0;
  #press: { at: ChartPoint; points: ChartPoint[] } | null = null;

  constructor(template?: OverlayTemplate) {
    if (template) this.override(template);
  }

  /** The class that a registry keeps for a template. */
  static extend(template: OverlayTemplate): new () => Overlay {
    return class extends OverlayImp {
      constructor() {
        super(template);
      }
    };
  }

  override(request: OverlayRequest): void {
    const { zLevel, visible } = this;
    const before = request.points && JSON.stringify(this.points);
    // How far a drawing has come is nobody else's to say.
    const {
      id,
      name,
      points,
      styles,
      currentStep: _,
      ...others
    } = request as OverlayRequest & Partial<Overlay>;
    merge(this, others);
    this.id ||= id ?? '';
    this.name ||= name ?? '';
    if (styles) {
      this.styles ??= {};
      merge(this.styles, styles);
    }
    if (points && points.length > 0) {
      this.points = points.map((point) => ({ ...point }));
      this.currentStep = OVERLAY_DRAW_STEP_FINISHED;
      if (points.length > 1) this.#adjust(this.performEventPressedMove, points.length - 1);
    }
    const sort = this.zLevel !== zLevel;
    const isMoved = before !== undefined && before !== JSON.stringify(this.points);
    const isRestyled = styles !== undefined || 'extendData' in request;
    this.#change = { sort, draw: sort || this.visible !== visible || isMoved || isRestyled };
  }

  shouldUpdate(): { sort: boolean; draw: boolean } {
    return this.#change;
  }

  getPrevZLevel(): number {
    return this.#previousZLevel;
  }

  setPrevZLevel(level: number): void {
    this.#previousZLevel = level;
  }

  #adjust(adjust: AdjustPoints | null, performPointIndex: number): void {
    const { currentStep, mode, points } = this;
    const performPoint = points[performPointIndex];
    if (performPoint) adjust?.({ currentStep, mode, points, performPointIndex, performPoint });
  }

  // ---- Placing its points

  isDrawing(): boolean {
    return this.currentStep !== OVERLAY_DRAW_STEP_FINISHED;
  }

  isStart(): boolean {
    return this.currentStep === OVERLAY_DRAW_STEP_START;
  }

  isContinuousDrawingMode(): boolean {
    return this.drawingMode === 'continuous';
  }

  nextStep(): void {
    if (this.currentStep === this.totalStep - 1) this.forceComplete();
    else this.currentStep++;
  }

  forceComplete(): void {
    this.currentStep = OVERLAY_DRAW_STEP_FINISHED;
  }

  stepDrawingModeEventMoveForDrawing(point: ChartPoint): void {
    const index = this.currentStep - 1;
    this.points[index] = knownFields(point);
    this.#adjust(this.performEventMoveForDrawing, index);
  }

  startContinuousDrawing(point: ChartPoint): void {
    this.points = [knownFields(point)];
    this.currentStep = OVERLAY_DRAW_STEP_START + 1;
  }

  continuousDrawingModeEventMoveForDrawing(point: ChartPoint): boolean {
    this.points.push(knownFields(point));
    return true;
  }

  // ---- Moving it

  startPressedMove(point: ChartPoint): void {
    this.#press = { at: { ...point }, points: this.points.map((one) => ({ ...one })) };
  }

  eventPressedPointMove(point: ChartPoint, pointIndex: number): void {
    const moved = this.points[pointIndex];
    if (!moved) return;
    Object.assign(moved, knownFields(point));
    this.#adjust(this.performEventPressedMove, pointIndex);
  }

  eventPressedOtherMove(point: ChartPoint, chartStore: ChartStore): void {
    if (!this.#press) return;
    // Always from where they were at the press: no error adds up on the way.
    this.points = movedPoints(this.#press.points, this.#press.at, point, chartStore, this.drawingMode);
  }
}
