import type { YAxis } from '../axis/axis-contract';
import type { Coordinate } from '../bar';
import { PaneIdConstants } from '../constants';
import type {
  ChartPoint,
  ChartStore,
  CreateOverlayFigures,
  Overlay,
  OverlayFigure,
  OverlayPointerInfo,
  Widget,
} from '../contract';
import type { ChartPointerEvent, PointerEventName } from '../eventful';
import type { OverlayStyle } from '../styles/style-types';
import { clone, merge } from '../utils/merge';
import { View } from '../view/view';
import { DrawingInput } from './drawing-input';
import { type DrawingPart, FigureEvents, handleKey } from './figure-events';
import { magnetValue } from './magnet';
import { indexOfPoint, placeAtIndex } from './points';

/** The drawings of a pane, and what the pointer does with them. */
export class OverlayView extends View {
  readonly #events: FigureEvents;

  constructor(widget: Widget) {
    super(widget);
    const pointAt = (overlay: Overlay, event: ChartPointerEvent, isMagnetic: boolean) =>
      this.#pointAt(overlay, event, isMagnetic);
    this.#events = new FigureEvents(widget, pointAt);
    const { handlers } = new DrawingInput(widget, this.#events, pointAt);
    for (const [name, handler] of Object.entries(handlers)) {
      this.registerEvent(name as PointerEventName, handler);
    }
  }

  protected getStore(): ChartStore {
    return this.getWidget().getPane().getChart().getChartStore();
  }

  protected getYAxis(): YAxis | null {
    return this.getWidget().getPane().getYAxisComponentById();
  }

  /** Whether a place across stands for a time. */
  protected hasTimes(): boolean {
    return true;
  }

  /** Nothing finished is touched while another drawing is being placed. */
  override dispatchEvent(name: PointerEventName, event: ChartPointerEvent): boolean {
    return this.getStore().isOverlayDrawing() ? this.onEvent(name, event) : super.dispatchEvent(name, event);
  }

  // ---- Which drawings, and what of them. The axes show marks of them in their own way.

  protected getCompleteOverlays(): Overlay[] {
    return this.getStore().getOverlaysByPaneId(this.getWidget().getPane().getId());
  }

  protected getProgressOverlay(): Overlay | null {
    const progress = this.getStore().getProgressOverlayInfo();
    return progress?.paneId === this.getWidget().getPane().getId() ? progress.overlay : null;
  }

  protected getFigures(overlay: Overlay, coordinates: Coordinate[]): OverlayFigure[] {
    return this.figuresOf(overlay.createPointFigures, overlay, coordinates);
  }

  /** Handles on the points, larger under the pointer. */
  protected drawDefaultFigures(
    ctx: CanvasRenderingContext2D,
    overlay: Overlay,
    coordinates: Coordinate[],
  ): void {
    const hovered = this.getStore().getHoverOverlayInfo();
    const isPointedAt = [hovered, this.getStore().getClickOverlayInfo()].some((info) => isOn(info, overlay));
    if (!overlay.needDefaultPointFigure || !isPointedAt) return;
    const style = this.styleOf('point', overlay);
    coordinates.forEach(({ x, y }, index) => {
      const isActive =
        isOn(hovered, overlay) && hovered.figureType === 'point' && hovered.figure?.key === handleKey(index);
      const [radius, color, border, borderSize] = isActive
        ? [style.activeRadius, style.activeColor, style.activeBorderColor, style.activeBorderSize]
        : [style.radius, style.color, style.borderColor, style.borderSize];
      const edge = { type: 'circle', attrs: { x, y, r: radius + borderSize }, styles: { color: border } };
      const figure: OverlayFigure = { ...edge, key: handleKey(index) };
      this.#drawPart(ctx, { overlay, figureType: 'point', figureIndex: index, figure }, edge);
      this.createFigure({ name: 'circle', attrs: { x, y, r: radius }, styles: { color } })?.draw(ctx);
    });
  }

  hasDrawings(): boolean {
    return this.getCompleteOverlays().length > 0 || this.getProgressOverlay() !== null;
  }

  // ---- Drawing

  protected override drawImp(ctx: CanvasRenderingContext2D): void {
    // Without bars no time and no price has a place.
    if (this.getStore().getDataList().length === 0) return;
    const progress = this.getProgressOverlay();
    for (const overlay of [...this.getCompleteOverlays(), ...(progress ? [progress] : [])]) {
      if (!overlay.visible) continue;
      const coordinates = this.coordinatesOf(overlay);
      if (coordinates.length > 0) this.drawFigures(ctx, overlay, this.getFigures(overlay, coordinates));
      this.drawDefaultFigures(ctx, overlay, coordinates);
    }
  }

  protected figuresOf(
    create: CreateOverlayFigures | null,
    overlay: Overlay,
    coordinates: Coordinate[],
  ): OverlayFigure[] {
    const chart = this.getWidget().getPane().getChart();
    const bounding = this.getWidget().getBounding();
    const axes = { xAxis: chart.getXAxis(), yAxis: this.getYAxis() };
    return [create?.({ chart, overlay, coordinates, bounding, ...axes }) ?? []].flat();
  }

  protected drawFigures(ctx: CanvasRenderingContext2D, overlay: Overlay, figures: OverlayFigure[]): void {
    figures.forEach((figure, figureIndex) => {
      const styles = this.styleOf(figure.type as keyof OverlayStyle, overlay, figure.styles);
      for (const attrs of [figure.attrs].flat())
        this.#drawPart(ctx, { overlay, figureType: 'other', figureIndex, figure }, { attrs, styles });
    });
  }

  protected drawUntouchable(
    ctx: CanvasRenderingContext2D,
    overlay: Overlay,
    type: 'rect' | 'text',
    attrs: object[],
  ): void {
    this.createFigure({ name: type, attrs, styles: this.styleOf(type, overlay) })?.draw(ctx);
  }

  /** Once finished, a drawing can be taken by each of its parts. */
  #drawPart(
    ctx: CanvasRenderingContext2D,
    part: DrawingPart,
    { attrs, styles }: { attrs: unknown; styles: object },
  ): void {
    const handlers = part.overlay.isDrawing() ? undefined : this.#events.of(part);
    this.createFigure({ name: part.figure.type, attrs, styles }, handlers)?.draw(ctx);
  }

  /** The chart's style for a kind of figure, the drawing's own over it, the figure's own over both. */
  protected styleOf<Type extends keyof OverlayStyle>(
    type: Type,
    overlay: Overlay,
    own?: object,
  ): OverlayStyle[Type] {
    const styles = clone({ ...this.getStore().getStyles().overlay[type] });
    merge(styles, overlay.styles?.[type] ?? {});
    merge(styles, own ?? {});
    return styles;
  }

  // ---- Places in the chart and on the screen

  protected coordinatesOf(overlay: Overlay): Coordinate[] {
    return overlay.points.map((point) => this.#coordinateOf(overlay, point));
  }

  #coordinateOf(overlay: Overlay, point: ChartPoint): Coordinate {
    const store = this.getStore();
    const index = indexOfPoint(point, store, overlay.drawingMode);
    const y = point.value === undefined ? undefined : this.getYAxis()?.convertToPixel(point.value);
    return { x: index === undefined ? 0 : store.dataIndexToCoordinate(index), y: y ?? 0 };
  }

  #pointAt(overlay: Overlay, { x, y }: Coordinate, isMagnetic: boolean): ChartPoint {
    const store = this.getStore();
    const { drawingMode, mode } = overlay;
    const index =
      drawingMode === 'continuous' ? store.coordinateToFloatIndex(x) : store.coordinateToDataIndex(x);
    const place = this.hasTimes() ? placeAtIndex(index, store, drawingMode) : {};
    const yAxis = this.getYAxis();
    if (!yAxis) return place;
    const value = yAxis.convertFromPixel(y);
    const bar = yAxis.paneId === PaneIdConstants.CANDLE ? store.getDataList()[index] : undefined;
    const isDrawn = isMagnetic && mode !== 'normal' && bar;
    return { ...place, value: isDrawn ? magnetValue(value, bar, yAxis, overlay) : value };
  }
}

const isOn = ({ overlay, figureType }: OverlayPointerInfo, one: Overlay) =>
  overlay?.id === one.id && figureType !== 'none';
