import { textWidth } from '@/charts/surface/text-width';
import type { Coordinate } from '../bar';
import type { Overlay, OverlayFigure } from '../contract';
import type { ChartPointerEvent, PointerEventName } from '../eventful';
import { PeriodTypeCrosshairTooltipFormat } from '../time/formats';
import { fontOf } from '../utils/fonts';
import { wholeLabel, yAxisLabelPlace } from '../view/axis-label';
import { OverlayView } from './overlay-view';
import { valueText } from './value-text';

/** A label near the edge stays whole; one whose point is out of sight goes with it. */
const labelPlace = (place: number, labelSize: number, size: number) =>
  place < 0 || place > size ? place : wholeLabel(place, labelSize, size);

/** Where the points of the selected drawing stand on an axis, and what lies between them. */
abstract class AxisOverlayView extends OverlayView {
  /** A point placed on an axis would lack its time or its price. */
  override dispatchEvent(name: PointerEventName, event: ChartPointerEvent): boolean {
    if (this.getStore().isOverlayDrawing() && name !== 'mouseRightClickEvent') return false;
    return super.dispatchEvent(name, event);
  }

  protected abstract isMarked(overlay: Overlay): boolean;
  protected abstract marksOf(overlay: Overlay, coordinates: Coordinate[]): OverlayFigure[];

  protected override drawDefaultFigures(
    ctx: CanvasRenderingContext2D,
    overlay: Overlay,
    coordinates: Coordinate[],
  ): void {
    if (this.isMarked(overlay)) this.drawUntouchable(ctx, overlay, this.marksOf(overlay, coordinates));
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

  protected override marksOf(overlay: Overlay, coordinates: Coordinate[]): OverlayFigure[] {
    const yAxis = this.getYAxis();
    if (!yAxis) return [];
    const bounding = this.getWidget().getBounding();
    const place = yAxisLabelPlace(yAxis, bounding);
    const style = this.styleOf('text', overlay);
    const labelHeight = style.paddingTop + style.size + style.paddingBottom;
    const labels = overlay.points.flatMap(({ value }, at) => {
      const text = value === undefined ? null : valueText(this.getStore(), overlay, yAxis, value);
      const y = labelPlace(coordinates[at]?.y ?? 0, labelHeight, bounding.height);
      return text === null ? [] : [{ ...place, y, text, baseline: 'middle' }];
    });
    const levels = coordinates.map(({ y }) => y);
    const top = Math.min(...levels);
    const band = { x: 0, y: top, width: bounding.width, height: Math.max(...levels) - top };
    return [...(labels.length > 1 ? [{ type: 'rect', attrs: band }] : []), { type: 'text', attrs: labels }];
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

  protected override marksOf(overlay: Overlay, coordinates: Coordinate[]): OverlayFigure[] {
    const { formatDate } = this.getStore().getInnerFormatter();
    const template = PeriodTypeCrosshairTooltipFormat[this.getStore().getPeriod()?.type ?? 'minute'];
    const { width, height } = this.getWidget().getBounding();
    const style = this.styleOf('text', overlay);
    const labels = overlay.points.flatMap(({ timestamp }, at) => {
      if (timestamp === undefined) return [];
      const text = formatDate(timestamp, template, 'crosshair');
      const labelWidth = style.paddingLeft + textWidth(text, fontOf(style)) + style.paddingRight;
      return [{ x: labelPlace(coordinates[at]?.x ?? 0, labelWidth, width), y: 0, text, align: 'center' }];
    });
    const places = coordinates.map(({ x }) => x);
    const left = Math.min(...places);
    const band = { x: left, y: 0, width: Math.max(...places) - left, height };
    return [
      ...(coordinates.length > 1 ? [{ type: 'rect', attrs: band }] : []),
      { type: 'text', attrs: labels },
    ];
  }
}
