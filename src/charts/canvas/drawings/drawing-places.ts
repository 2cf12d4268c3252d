import { textWidth } from '@/charts/surface/text-width';
import type { PriceAxis, TimeAxis } from '../contract';
import type { ChartGeometry, ChartPlan } from '../scene/chart-geometry';
import type { Drawing, DrawingPoint } from './drawing';
import { type DrawingProjection, projectDrawing } from './project-drawing';

export type DrawingBinding = { paneId: string; priceScaleId: string };
type DrawingTarget = DrawingBinding & { point: DrawingPoint };

export interface DrawingPlacesSource {
  geometry: Pick<ChartGeometry, 'paneLayouts' | 'paneLayout'>;
  timeScale: TimeAxis;
  plan(): Pick<ChartPlan, 'plotWidth'>;
  requireScale(id: string): PriceAxis;
  axisFont(): string;
}

/** From places on the chart to times and prices of a pane, and back. */
export class DrawingPlaces {
  readonly #source: DrawingPlacesSource;

  constructor(source: DrawingPlacesSource) {
    this.#source = source;
  }

  /** `x` counts from the plot's left edge. With a binding there is nothing outside of its pane. */
  targetAt(x: number, y: number, binding?: DrawingBinding): DrawingTarget | undefined {
    const { geometry, timeScale, plan, requireScale } = this.#source;
    if (x < 0 || x > plan().plotWidth) return undefined;
    const layouts = binding ? [geometry.paneLayout(binding.paneId)] : geometry.paneLayouts();
    const layout = layouts.find((one) => one && y >= one.top && y <= one.top + one.height);
    const priceScaleId = binding?.priceScaleId ?? layout?.pane.priceScales[0]?.id;
    if (!layout || priceScaleId === undefined) return undefined;
    const time = timeScale.coordinateToTime(x);
    const price = requireScale(priceScaleId).coordinateToPrice(y - layout.top);
    if (time === undefined || !Number.isFinite(price)) return undefined;
    return { paneId: layout.pane.id, priceScaleId, point: { time, price } };
  }

  project(drawing: Drawing): DrawingProjection | undefined {
    const { geometry, timeScale, plan, requireScale, axisFont } = this.#source;
    const layout = geometry.paneLayout(drawing.paneId);
    if (!layout?.pane.priceScales.some(({ id }) => id === drawing.priceScaleId)) return undefined;
    const scale = requireScale(drawing.priceScaleId);
    return projectDrawing(drawing, {
      plotWidth: plan().plotWidth,
      plotHeight: layout.height,
      plotTop: layout.top,
      defaultFont: axisFont(),
      timeToCoordinate: (time) => timeScale.timeToCoordinate(time),
      // A logarithmic scale has no place for a price below zero.
      priceToCoordinate: (price) =>
        scale.mode === 'logarithmic' && price <= 0 ? undefined : layout.top + scale.priceToCoordinate(price),
      measureTextWidth: textWidth,
    });
  }

  /** Cuts what follows at the edges of a drawing's pane. */
  clipToPane(context: CanvasRenderingContext2D, { paneId }: Drawing): void {
    const layout = this.#source.geometry.paneLayout(paneId);
    if (!layout) return;
    context.beginPath();
    context.rect(0, layout.top, this.#source.plan().plotWidth, layout.height);
    context.clip();
  }
}
