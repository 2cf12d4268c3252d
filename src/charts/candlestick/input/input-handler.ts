import type { ChartPointerEvent } from '../eventful';

/** What the hands do on a chart. Places count from the chart's corner. */
export type InputHandler = {
  mouseDownEvent(event: ChartPointerEvent): void;
  mouseMoveEvent(event: ChartPointerEvent): void;
  pressedMouseMoveEvent(event: ChartPointerEvent): void;
  mouseUpEvent(event: ChartPointerEvent): void;
  mouseClickEvent(event: ChartPointerEvent): void;
  mouseRightClickEvent(event: ChartPointerEvent): void;
  mouseDoubleClickEvent(event: ChartPointerEvent): void;
  mouseLeaveEvent(event: ChartPointerEvent): void;
  /** Positive: wider bars. Within ±1. */
  mouseWheelVertEvent(event: ChartPointerEvent, step: number): void;
  mouseWheelHortEvent(event: ChartPointerEvent, distance: number): void;
  touchStartEvent(event: ChartPointerEvent): void;
  touchMoveEvent(event: ChartPointerEvent): void;
  touchEndEvent(event: ChartPointerEvent): void;
  touchCancelEvent(event: ChartPointerEvent): void;
  tapEvent(event: ChartPointerEvent): void;
  doubleTapEvent(event: ChartPointerEvent): void;
  longTapEvent(event: ChartPointerEvent): void;
  pinchStartEvent(event: ChartPointerEvent): void;
  /** The scale since the pinch began. */
  pinchEvent(event: ChartPointerEvent, scale: number): void;
};
