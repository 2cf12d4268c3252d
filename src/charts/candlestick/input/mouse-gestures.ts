import type { AxisRange } from '../axis/axis-contract';
import type { YAxisImp } from '../axis/y-axis';
import type { Coordinate } from '../bar';
import { UpdateLevel, WidgetNameConstants } from '../constants';
import type { LayoutFlags } from '../contract';
import type { ChartPointerEvent, PointerEventName } from '../event-node';
import { ContentPane } from '../pane/content-pane';
import type { DrawPane } from '../pane/pane';
import type { SeparatorPane } from '../pane/separator-pane';
import type { XAxisPane } from '../pane/x-axis-pane';
import type { StoreImp } from '../store/store';
import { YAxisWidget } from '../widget/y-axis-widget';
import { type Found, findWidget } from './find-widget';
import type { HotkeyChart } from './hotkeys';
import { panYAxis, resetYAxes, scaleTargetOf, syncManualYAxes, zoomYAxis } from './y-axis-gestures';

/** What the hands may do with a chart. */
export type SteeredChart = HotkeyChart & {
  getChartStore(): StoreImp;
  getDrawPanes(): readonly DrawPane[];
  getSeparatorPanes(): ReadonlyMap<DrawPane, SeparatorPane>;
  getXAxisPane(): XAxisPane;
  layout(flags: LayoutFlags): void;
  updatePane(level: UpdateLevel): void;
};

const { MAIN, X_AXIS, SEPARATOR } = WidgetNameConstants;
const Y_AXIS_WHEEL_FACTOR = 0.05;
const X_AXIS_DRAG_FACTOR = 10;
const AXIS_LAYOUT: LayoutFlags = { measureWidth: true, update: true, buildYAxisTick: true };
const NOTHING: Found = { pane: null, widget: null };

/** One press, from its beginning to its end. */
type Press = Found & {
  /** Within the widget. */
  start: Coordinate;
  fromPageLeft: number;
  fromPageTop: number;
  /** The main area scrolls; not when a drawing took the press. */
  scrolls: boolean;
  ranges: Map<YAxisImp, AxisRange>;
  xAxisRatio: number;
};

/**
 * Hands every event to the part of the chart under the pointer. What no drawing or button there consumes moves
 * the chart: it scrolls, zooms, scales an axis and places the crosshair.
 */
export abstract class MouseGestures {
  readonly #chart: SteeredChart;
  protected press: Press | null = null;
  #hovered: Found = NOTHING;
  protected stopFling: (() => void) | null = null;

  constructor(chart: SteeredChart) {
    this.#chart = chart;
  }

  stopFlingScroll(): void {
    this.stopFling?.();
    this.stopFling = null;
  }

  protected get store(): StoreImp {
    return this.#chart.getChartStore();
  }

  // ---- Mouse

  mouseDownEvent(event: ChartPointerEvent): void {
    this.stopFlingScroll();
    this.startPress(event);
  }

  mouseMoveEvent(event: ChartPointerEvent): void {
    const found = this.find(event);
    const { pane, widget } = found;
    const local = localTo(found, event);
    this.#hover(found, local);
    const consumed = widget?.dispatchEvent('mouseMoveEvent', local) ?? false;
    if (!widget || !pane || widget.getName() !== MAIN) {
      this.store.setCrosshair();
      return;
    }
    const staysOn = !consumed || widget.getForceCursor() === 'pointer';
    widget.setCursor(consumed ? 'pointer' : 'crosshair');
    this.store.setCrosshair(staysOn ? { x: local.x, y: local.y, paneId: pane.getId() } : undefined);
  }

  pressedMouseMoveEvent(event: ChartPointerEvent): void {
    const press = this.press;
    if (!press?.widget) return;
    const { widget, pane } = press;
    if (widget.getName() === SEPARATOR) {
      widget.dispatchEvent('pressedMouseMoveEvent', event);
      return;
    }
    const local = localTo(press, event);
    if (widget.getName() !== MAIN) {
      this.dragAxis(press, local);
      return;
    }
    if (this.find(event).widget !== widget || !pane) return;
    const consumed = widget.dispatchEvent('pressedMouseMoveEvent', local);
    if (consumed) this.redrawOverlays();
    else this.dragMain(press, local);
    const staysOn = !consumed || widget.getForceCursor() === 'pointer';
    this.store.setCrosshair(staysOn ? { x: local.x, y: local.y, paneId: pane.getId() } : undefined, {
      forceInvalidate: true,
    });
  }

  mouseUpEvent(event: ChartPointerEvent): void {
    this.dispatch('mouseUpEvent', this.press?.widget ? this.press : this.find(event), event);
    this.press = null;
  }

  mouseClickEvent(event: ChartPointerEvent): void {
    this.dispatch('mouseClickEvent', this.find(event), event);
  }

  mouseRightClickEvent(event: ChartPointerEvent): void {
    const found = this.find(event);
    if (found.widget?.getName() !== SEPARATOR) this.dispatch('mouseRightClickEvent', found, event);
  }

  mouseDoubleClickEvent(event: ChartPointerEvent): void {
    const found = this.find(event);
    const { pane, widget } = found;
    if (widget?.getName() === MAIN) this.dispatch('mouseDoubleClickEvent', found, event);
    if (!(widget instanceof YAxisWidget) || !(pane instanceof ContentPane)) return;
    const yAxis = widget.getAxisComponent();
    const target = scaleTargetOf(pane, yAxis);
    if (target.getAutoCalcTickFlag() && yAxis.getAutoCalcTickFlag()) return;
    resetYAxes(pane, target);
    this.#chart.layout(AXIS_LAYOUT);
  }

  mouseLeaveEvent(event: ChartPointerEvent): void {
    this.#hover(NOTHING, event);
    this.store.setCrosshair();
  }

  mouseWheelVertEvent(event: ChartPointerEvent, step: number): void {
    const found = this.find(event);
    const { pane, widget } = found;
    if (widget?.getName() === MAIN) {
      this.store.zoom(step, localTo(found, event), 'main');
      return;
    }
    if (!(widget instanceof YAxisWidget) || !(pane instanceof ContentPane)) return;
    if (!widget.getAxisComponent().scrollZoomEnabled) return;
    const target = scaleTargetOf(pane, widget.getAxisComponent());
    this.#scaleYAxis(pane, target, 1 + Y_AXIS_WHEEL_FACTOR * step, target.getRange());
  }

  mouseWheelHortEvent(_event: ChartPointerEvent, distance: number): void {
    this.store.startScroll();
    this.store.scroll(distance);
  }

  // ---- What moves the chart

  protected startPress(event: ChartPointerEvent): Press {
    const found = this.find(event);
    const { pane, widget } = found;
    const local = localTo(found, event);
    const { fromPageLeft, fromPageTop } = event;
    const consumed = widget?.dispatchEvent('mouseDownEvent', local) ?? false;
    const scrolls = widget?.getName() === MAIN && !consumed;
    const ranges = new Map<YAxisImp, AxisRange>();
    if (pane instanceof ContentPane && scrolls) {
      for (const yAxis of pane.getYAxisComponents()) {
        if (!yAxis.getAutoCalcTickFlag()) ranges.set(yAxis, yAxis.getRange());
      }
    }
    if (pane instanceof ContentPane && widget instanceof YAxisWidget) {
      const target = scaleTargetOf(pane, widget.getAxisComponent());
      ranges.set(target, target.getRange());
    }
    if (scrolls) this.store.startScroll();
    else if (consumed) this.redrawOverlays();
    const start = { x: local.x, y: local.y };
    this.press = { ...found, start, fromPageLeft, fromPageTop, scrolls, ranges, xAxisRatio: 1 };
    return this.press;
  }

  protected dragMain({ scrolls, ranges, start, widget }: Press, event: ChartPointerEvent): void {
    if (!scrolls || !widget) return;
    const { height } = widget.getBounding();
    for (const [yAxis, range] of ranges) {
      if (yAxis.getAutoCalcTickFlag() || !yAxis.scrollZoomEnabled) continue;
      event.preventDefault?.();
      panYAxis(yAxis, event.y - start.y, height, range);
      this.#chart.layout(AXIS_LAYOUT);
    }
    this.store.scroll(event.x - start.x);
  }

  protected dragAxis(press: Press, event: ChartPointerEvent): void {
    const { widget, pane } = press;
    if (widget?.dispatchEvent('pressedMouseMoveEvent', event)) {
      this.redrawOverlays();
      return;
    }
    if (widget?.getName() === X_AXIS) {
      if (!this.#chart.getXAxisPane().getXAxisComponent().scrollZoomEnabled) return;
      const ratio = press.fromPageLeft / event.fromPageLeft;
      // Past the window's left edge there is no ratio to speak of.
      if (!(ratio > 0) || !Number.isFinite(ratio)) return;
      const step = (ratio - press.xAxisRatio) * X_AXIS_DRAG_FACTOR;
      press.xAxisRatio = ratio;
      this.store.zoom(step, press.start, 'xAxis');
      return;
    }
    if (!(widget instanceof YAxisWidget) || !(pane instanceof ContentPane) || press.fromPageTop <= 0) return;
    const yAxis = widget.getAxisComponent();
    const target = scaleTargetOf(pane, yAxis);
    const range = press.ranges.get(target);
    if (!range || !yAxis.scrollZoomEnabled) return;
    event.preventDefault?.();
    this.#scaleYAxis(pane, target, event.fromPageTop / press.fromPageTop, range);
  }

  #scaleYAxis(pane: ContentPane, target: YAxisImp, factor: number, range: AxisRange): void {
    zoomYAxis(target, factor, range);
    syncManualYAxes(pane, target);
    this.#chart.layout(AXIS_LAYOUT);
  }

  // ---- Who gets an event

  protected find(event: ChartPointerEvent): Found {
    const { size } = this.store.getStyles().separator;
    return findWidget(event, this.#chart.getDrawPanes(), this.#chart.getSeparatorPanes().values(), size);
  }

  protected dispatch(name: PointerEventName, found: Found, event: ChartPointerEvent): boolean {
    const consumed = found.widget?.dispatchEvent(name, localTo(found, event)) ?? false;
    if (consumed) this.redrawOverlays();
    return consumed;
  }

  #hover(found: Found, event: ChartPointerEvent): void {
    const { widget } = this.#hovered;
    if (widget === found.widget) return;
    this.#hovered = found;
    found.widget?.dispatchEvent('mouseEnterEvent', event);
    widget?.dispatchEvent('mouseLeaveEvent', event);
    // Whatever was lit up under the pointer there is no longer. A drawing being placed keeps its last point.
    if (widget?.getName() === MAIN && !this.store.isOverlayDrawing()) {
      widget.dispatchEvent('mouseMoveEvent', OUTSIDE);
    }
  }

  protected redrawOverlays(): void {
    this.#chart.updatePane(UpdateLevel.Overlay);
  }
}

const OUTSIDE: ChartPointerEvent = { x: -1e6, y: -1e6, fromPageLeft: -1e6, fromPageTop: -1e6 };

export function localTo({ widget }: Found, event: ChartPointerEvent): ChartPointerEvent {
  if (!widget) return event;
  const { left, top } = widget.getBounding();
  return { ...event, x: event.x - left, y: event.y - top };
}
