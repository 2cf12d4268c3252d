import type { ChartStore, Overlay, ProgressOverlay, Widget } from '../contract';
import type { ChartPointerEvent, PointerHandlers } from '../eventful';
import {
  checkOverlayFigureEvent,
  type DrawingPart,
  type FigureEvents,
  handleKey,
  nothingAt,
  type PointAt,
} from './figure-events';

/** Places the points of the drawing in progress, and moves finished ones that were pressed. */
export class DrawingInput {
  readonly #widget: Widget;
  readonly #store: ChartStore;
  readonly #paneId: string;
  readonly #figures: FigureEvents;
  readonly #pointAt: PointAt;

  constructor(widget: Widget, figures: FigureEvents, pointAt: PointAt) {
    const pane = widget.getPane();
    this.#widget = widget;
    this.#store = pane.getChart().getChartStore();
    this.#paneId = pane.getId();
    this.#figures = figures;
    this.#pointAt = pointAt;
  }

  readonly handlers: PointerHandlers = {
    mouseMoveEvent: (event) => this.#move(event),
    mouseClickEvent: (event) => this.#click(event),
    mouseDoubleClickEvent: (event) => this.#doubleClick(event),
    mouseRightClickEvent: (event) => {
      const overlay = this.#store.getProgressOverlayInfo()?.overlay;
      return overlay?.isDrawing() ? this.#figures.rightClick(lastHandle(overlay), event) : false;
    },
    mouseDownEvent: (event) => this.#press(event),
    mouseUpEvent: (event) => this.#release(event),
    pressedMouseMoveEvent: (event) => this.#drag(event),
  };

  /** Until its first point is placed, a drawing goes to the pane under the pointer. */
  #followPointer(progress: ProgressOverlay, isChoice: boolean): void {
    if (!progress.overlay.isStart() || progress.appointPaneFlag) return;
    this.#store.updateProgressOverlayInfo(this.#paneId, isChoice);
  }

  #setPoint(overlay: Overlay, event: ChartPointerEvent): void {
    overlay.stepDrawingModeEventMoveForDrawing(this.#pointAt(overlay, event, true));
    this.#figures.tell('onDrawing', { overlay }, event);
  }

  #complete(overlay: Overlay, event: ChartPointerEvent): void {
    this.#store.progressOverlayComplete();
    this.#figures.tell('onDrawEnd', { overlay }, event);
  }

  #move(event: ChartPointerEvent): boolean {
    const progress = this.#store.getProgressOverlayInfo();
    if (!progress) {
      this.#figures.hover(nothingAt(this.#paneId), event);
      this.#widget.setForceCursor(null);
      return false;
    }
    const { overlay } = progress;
    this.#followPointer(progress, false);
    const handle = lastHandle(overlay);
    if (overlay.isDrawing() && progress.paneId === this.#paneId) this.#setPoint(overlay, event);
    return this.#figures.move(handle, event);
  }

  #click(event: ChartPointerEvent): boolean {
    const progress = this.#store.getProgressOverlayInfo();
    if (!progress) {
      this.#figures.select(nothingAt(this.#paneId), event);
      return false;
    }
    const { overlay } = progress;
    this.#followPointer(progress, true);
    const handle = lastHandle(overlay);
    if (overlay.isDrawing() && progress.paneId === this.#paneId) {
      this.#setPoint(overlay, event);
      overlay.nextStep();
      if (!overlay.isDrawing()) this.#complete(overlay, event);
    }
    return this.#figures.click(handle, event);
  }

  #doubleClick(event: ChartPointerEvent): boolean {
    const progress = this.#store.getProgressOverlayInfo();
    if (!progress) return false;
    const { overlay } = progress;
    if (overlay.isDrawing() && progress.paneId === this.#paneId) {
      overlay.forceComplete();
      this.#complete(overlay, event);
    }
    return this.#figures.click(lastHandle(overlay), event);
  }

  // ---- Strokes, and drags of what is finished

  #stroke(): Overlay | null {
    const overlay = this.#store.getProgressOverlayInfo()?.overlay;
    return overlay?.isContinuousDrawingMode() && overlay.isDrawing() ? overlay : null;
  }

  #press(event: ChartPointerEvent): boolean {
    const progress = this.#store.getProgressOverlayInfo();
    const stroke = this.#stroke();
    if (!progress || !stroke?.isStart()) return false;
    this.#followPointer(progress, true);
    if (progress.paneId !== this.#paneId) return false;
    stroke.startContinuousDrawing(this.#pointAt(stroke, event, true));
    this.#figures.tell('onDrawStart', { overlay: stroke }, event);
    return true;
  }

  #drag(event: ChartPointerEvent): boolean {
    const stroke = this.#stroke();
    if (stroke && !stroke.isStart()) {
      stroke.continuousDrawingModeEventMoveForDrawing(this.#pointAt(stroke, event, true));
      this.#figures.tell('onDrawing', { overlay: stroke }, event);
      this.#widget.setForceCursor('pointer');
      return true;
    }
    const { overlay, figure, figureType, figureIndex } = this.#store.getPressedOverlayInfo();
    if (!overlay || overlay.lock || !checkOverlayFigureEvent('onPressedMoving', figure)) {
      this.#widget.setForceCursor(null);
      return false;
    }
    if (figureType === 'point')
      overlay.eventPressedPointMove(this.#pointAt(overlay, event, true), figureIndex);
    else overlay.eventPressedOtherMove(this.#pointAt(overlay, event, false), this.#store);
    const isPrevented = this.#figures.tell(
      'onPressedMoving',
      { overlay, figure: figure ?? undefined },
      event,
    );
    this.#widget.setForceCursor(isPrevented ? null : 'pointer');
    return true;
  }

  #release(event: ChartPointerEvent): boolean {
    const stroke = this.#stroke();
    if (stroke && !stroke.isStart()) {
      stroke.forceComplete();
      this.#complete(stroke, event);
      return true;
    }
    const { overlay, figure } = this.#store.getPressedOverlayInfo();
    if (overlay && checkOverlayFigureEvent('onPressedMoveEnd', figure)) {
      this.#figures.tell('onPressedMoveEnd', { overlay, figure: figure ?? undefined }, event);
    }
    this.#store.setPressedOverlayInfo(nothingAt(this.#paneId));
    return false;
  }
}

/** Stands for the drawing in progress as long as it has no figures that could be pointed at. */
function lastHandle(overlay: Overlay): DrawingPart {
  const figureIndex = overlay.points.length - 1;
  const figure = { key: handleKey(figureIndex), type: 'circle', attrs: {} };
  return { overlay, figureType: 'point', figureIndex, figure };
}
