import type { OverlayCoordinates, Point, PriceAxis, TimeAxis } from '../contract';
import { InvalidationMask } from '../invalidation-mask';
import type { CanvasOverlayHost } from '../layers/canvas-overlay-host';
import type { CanvasPrimitiveHost } from '../layers/canvas-primitive-host';
import type { CanvasMarksHost } from '../marks/canvas-marks-host';
import type { ChartGeometry, ChartPlan } from '../scene/chart-geometry';
import type { ResolvedInteractionOptions } from './interaction-options';
import type { DrawingInput } from './pointer-party';

/** What input reads of a chart, and what it asks of it. Everything is read anew each time. */
export interface InteractionHost {
  /** Receives the events; can have the focus. */
  readonly root: HTMLElement;
  readonly interaction: ResolvedInteractionOptions;
  readonly wheelZoomSensitivity: number;
  readonly timeScale: TimeAxis;
  readonly geometry: Pick<ChartGeometry, 'paneLayouts' | 'paneBoundaryAt' | 'axisScaleAt'>;
  readonly overlayHost: CanvasOverlayHost;
  readonly marksHost: Pick<CanvasMarksHost, 'hitTest' | 'emitHit'>;
  readonly primitiveHost: Pick<CanvasPrimitiveHost, 'emitHit'>;
  readonly drawings?: DrawingInput;
  plan(): Pick<ChartPlan, 'plotLeft' | 'plotWidth' | 'plotHeight'>;
  overlayCoordinates(): OverlayCoordinates;
  requireScale(id: string): PriceAxis;
  setAutoScale(id: string, isOn: boolean): void;
  priceAxisAutoButtonAt(x: number, y: number): string | undefined;
  paneWeight(id: string): number;
  /** Lays the panes out anew and repaints them. */
  setPaneWeights(weights: Readonly<Record<string, number>>): void;
  /** The user has let go of a boundary. */
  notifyPaneLayoutChange(): void;
  /** x from the plot's left edge, y from the chart's top. */
  pointer(): Point | undefined;
  setPointer(point: Point): void;
  invalidate(mask: number): void;
  emitVisibleRangeChange(reason: string): void;
  emitCrosshairChange(reason: string): void;
  clearCrosshair(reason: string): void;
  fitContent(): void;
  scrollToRealtime(): void;
  /** From here on the chart measures how long the user waits for a frame. */
  markInteractionStarted(time: number): void;
}

export function moveCrosshair(host: InteractionHost, { plotX, y }: { plotX: number; y: number }): void {
  host.setPointer({ x: plotX, y });
  host.invalidate(InvalidationMask.Interaction);
  host.emitCrosshairChange('move');
}
