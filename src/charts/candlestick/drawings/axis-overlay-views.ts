import type { Coordinate } from '../bar';
import type { Overlay, OverlayFigure } from '../contract';
import type { ChartPointerEvent, PointerEventName } from '../eventful';
import type { RectAttrs } from '../figures/rect';
import type { TextAttrs } from '../figures/text';
import { PeriodTypeCrosshairTooltipFormat } from '../time/formats';
import { type Band, bandAt, labelLevel, timeLabel, yAxisLabelPlace } from '../view/axis-label';
import { OverlayView } from './overlay-view';
import { valueText } from './value-text';

type AxisLabel = { attrs: TextAttrs; band: Band };

/** Where the points of the selected drawing stand on an axis, and what lies between them. */
abstract class AxisOverlayView extends OverlayView {
  /** A point placed on an axis would lack its time or its price. */
  override dispatchEvent(name: PointerEventName, event: ChartPointerEvent): boolean {
    if (this.getStore().isOverlayDrawing() && name !== 'mouseRightClickEvent') return false;
    return super.dispatchEvent(name, event);
  }

  protected abstract isMarked(overlay: Overlay): boolean;
  protected abstract labelsOf(overlay: Overlay, coordinates: Coordinate[]): AxisLabel[];
  /** Between its points. */
  protected abstract stretchOf(coordinates: Coordinate[]): RectAttrs;

  /** What the labels of the selected drawing cover of the axis. */
  getCovered(): Band[] {
    if (this.getStore().getDataList().length === 0) return [];
    const marked = this.getCompleteOverlays().filter((overlay) => overlay.visible && this.isMarked(overlay));
    return marked.flatMap((overlay) =>
      this.labelsOf(overlay, this.coordinatesOf(overlay)).map(({ band }) => band),
    );
  }

  protected override drawDefaultFigures(
    ctx: CanvasRenderingContext2D,
    overlay: Overlay,
    coordinates: Coordinate[],
  ): void {
    if (!this.isMarked(overlay)) return;
    const labels = this.labelsOf(overlay, coordinates).map(({ attrs }) => attrs);
    if (coordinates.length > 1) this.drawUntouchable(ctx, overlay, 'rect', [this.stretchOf(coordinates)]);
    this.drawUntouchable(ctx, overlay, 'text', labels);
  }
}

export class OverlayYAxisView extends AxisOverlayView {
  protected override hasTimes(): boolean {
    return false;
  }

  protected override getFigures(overlay: Overlay, coordinates: Coordinate[]): OverlayFigure[] {
    return this.figuresOf(overlay.createYAxisFigures, overlay, coordinates);
  }

  protected override isMarked(overlay: Overlay): boolean {
    const { overlay: selected, paneId } = this.getStore().getClickOverlayInfo();
    const isHere = selected?.id === overlay.id && paneId === this.getWidget().getPane().getId();
    return overlay.needDefaultYAxisFigure && isHere;
  }

  protected override labelsOf(overlay: Overlay, coordinates: Coordinate[]): AxisLabel[] {
    const yAxis = this.getYAxis();
    if (!yAxis) return [];
    const bounding = this.getWidget().getBounding();
    const place = yAxisLabelPlace(yAxis, bounding);
    const style = this.styleOf('text', overlay);
    return overlay.points.flatMap(({ value }, at) => {
      const text = value === undefined ? null : valueText(this.getStore(), overlay, yAxis, value);
      const level = coordinates[at]?.y ?? 0;
      // One whose point is out of sight goes with it.
      const y = level < 0 || level > bounding.height ? level : labelLevel(level, bounding, style);
      return text === null
        ? []
        : [{ attrs: { ...place, y, text, baseline: 'middle' }, band: bandAt(y, style) }];
    });
  }

  protected override stretchOf(coordinates: Coordinate[]): RectAttrs {
    const levels = coordinates.map(({ y }) => y);
    const top = Math.min(...levels);
    const { width } = this.getWidget().getBounding();
    return { x: 0, y: top, width, height: Math.max(...levels) - top };
  }
}

export class OverlayXAxisView extends AxisOverlayView {
  /** The time axis belongs to all panes. */
  protected override getCompleteOverlays(): Overlay[] {
    return this.getStore().getOverlaysByPaneId();
  }

  protected override getProgressOverlay(): Overlay | null {
    return this.getStore().getProgressOverlayInfo()?.overlay ?? null;
  }

  protected override getFigures(overlay: Overlay, coordinates: Coordinate[]): OverlayFigure[] {
    return this.figuresOf(overlay.createXAxisFigures, overlay, coordinates);
  }

  protected override isMarked(overlay: Overlay): boolean {
    return overlay.needDefaultXAxisFigure && this.getStore().getClickOverlayInfo().overlay?.id === overlay.id;
  }

  protected override labelsOf(overlay: Overlay, coordinates: Coordinate[]): AxisLabel[] {
    const { formatDate } = this.getStore().getInnerFormatter();
    const template = PeriodTypeCrosshairTooltipFormat[this.getStore().getPeriod()?.type ?? 'minute'];
    const style = this.styleOf('text', overlay);
    return overlay.points.flatMap(({ timestamp }, at) => {
      if (timestamp === undefined) return [];
      const text = formatDate(timestamp, template, 'crosshair');
      return [timeLabel(coordinates[at]?.x ?? 0, text, style, this.getWidget().getBounding())];
    });
  }

  protected override stretchOf(coordinates: Coordinate[]): RectAttrs {
    const places = coordinates.map(({ x }) => x);
    const left = Math.min(...places);
    const { height } = this.getWidget().getBounding();
    return { x: left, y: 0, width: Math.max(...places) - left, height };
  }
}
