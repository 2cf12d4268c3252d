import type {
  ChartPoint,
  ChartStore,
  Overlay,
  OverlayCallbackName,
  OverlayEvent,
  OverlayFigure,
  OverlayPointerHandler,
  OverlayPointerInfo,
  Widget,
} from '../contract';
import type { ChartPointerEvent, PointerHandlers } from '../eventful';

/** A figure of a drawing: one of its handles, or whatever else its kind draws. */
export type DrawingPart = {
  overlay: Overlay;
  figureType: 'point' | 'other';
  figureIndex: number;
  figure: OverlayFigure;
};

/** The pointer's place in chart terms; with the drawing's magnet where a single point is set. */
export type PointAt = (overlay: Overlay, event: ChartPointerEvent, isMagnetic: boolean) => ChartPoint;

const OVERLAY_FIGURE_KEY_PREFIX = 'overlay_figure_';
export const handleKey = (pointIndex: number) => `${OVERLAY_FIGURE_KEY_PREFIX}point_${pointIndex}`;

/** Whether a figure lets a callback be called. */
export function checkOverlayFigureEvent(name: OverlayCallbackName, figure: OverlayFigure | null): boolean {
  const ignored = figure?.ignoreEvent ?? false;
  return Array.isArray(ignored) ? !ignored.includes(name) : !ignored;
}

export const nothingAt = (paneId: string): OverlayPointerInfo => ({
  paneId,
  overlay: null,
  figureType: 'none',
  figureIndex: -1,
  figure: null,
});

/** What happens to the figures of finished drawings under the pointer. */
export class FigureEvents {
  readonly #widget: Widget;
  readonly #store: ChartStore;
  readonly #pointAt: PointAt;

  constructor(widget: Widget, pointAt: PointAt) {
    this.#widget = widget;
    this.#store = widget.getPane().getChart().getChartStore();
    this.#pointAt = pointAt;
  }

  of(part: DrawingPart): PointerHandlers {
    return {
      mouseMoveEvent: (event) => this.move(part, event),
      mouseDownEvent: (event) => this.#press(part, event),
      mouseClickEvent: (event) => this.click(part, event),
      mouseDoubleClickEvent: (event) => {
        if (!checkOverlayFigureEvent('onDoubleClick', part.figure)) return false;
        this.tell('onDoubleClick', part, event);
        return !part.overlay.isDrawing();
      },
      mouseRightClickEvent: (event) => this.rightClick(part, event),
    };
  }

  /** Calls back, and tells whether the callback wants no default reaction. */
  tell(
    name: OverlayCallbackName,
    { overlay, figure }: { overlay: Overlay; figure?: OverlayFigure },
    event: ChartPointerEvent,
  ): boolean {
    let isPrevented = false;
    const record: OverlayEvent = { ...event, chart: this.#widget.getPane().getChart(), overlay };
    record.preventDefault = () => {
      isPrevented = true;
    };
    if (figure) record.figure = figure;
    overlay[name]?.(record);
    return isPrevented;
  }

  move(part: DrawingPart, event: ChartPointerEvent): boolean {
    const accepts = !part.overlay.isDrawing() && checkOverlayFigureEvent('onMouseMove', part.figure);
    if (accepts) {
      const isPrevented = this.tell('onMouseMove', part, event);
      this.#widget.setForceCursor(isPrevented ? null : 'pointer');
    }
    this.hover(this.#infoOf(part), event);
    return accepts;
  }

  hover(info: OverlayPointerInfo, event: ChartPointerEvent): void {
    const [enter, leave] = [this.#teller('onMouseEnter', event), this.#teller('onMouseLeave', event)];
    this.#store.setHoverOverlayInfo(info, enter, leave);
  }

  /** Calls back where somebody listens, and says whether anybody did. */
  #teller(name: OverlayCallbackName, event: ChartPointerEvent): OverlayPointerHandler {
    return (overlay, figure) => {
      if (!overlay[name] || !checkOverlayFigureEvent(name, figure)) return false;
      this.tell(name, { overlay, figure: figure ?? undefined }, event);
      return true;
    };
  }

  #press(part: DrawingPart, event: ChartPointerEvent): boolean {
    const { overlay, figure } = part;
    if (overlay.lock) return false;
    overlay.startPressedMove(this.#pointAt(overlay, event, false));
    if (!checkOverlayFigureEvent('onPressedMoveStart', figure)) return false;
    this.tell('onPressedMoveStart', part, event);
    this.#store.setPressedOverlayInfo(this.#infoOf(part));
    return !overlay.isDrawing();
  }

  click(part: DrawingPart, event: ChartPointerEvent): boolean {
    const accepts = !part.overlay.isDrawing() && checkOverlayFigureEvent('onClick', part.figure);
    if (accepts) this.tell('onClick', part, event);
    this.select(this.#infoOf(part), event);
    return accepts;
  }

  select(info: OverlayPointerInfo, event: ChartPointerEvent): void {
    const [select, deselect] = [this.#teller('onSelected', event), this.#teller('onDeselected', event)];
    this.#store.setClickOverlayInfo(info, select, deselect);
  }

  /** Removes the drawing, or gives up the one that is being placed. */
  rightClick(part: DrawingPart, event: ChartPointerEvent): boolean {
    const { overlay, figure } = part;
    if (!checkOverlayFigureEvent('onRightClick', figure)) return false;
    const isPlaced = !overlay.isDrawing();
    if (!this.tell('onRightClick', part, event)) this.#store.removeOverlay({ id: overlay.id });
    return isPlaced;
  }

  #infoOf(part: DrawingPart): OverlayPointerInfo {
    return { paneId: this.#widget.getPane().getId(), ...part };
  }
}
