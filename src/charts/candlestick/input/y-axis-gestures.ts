import type { AxisRange } from '../axis/axis-contract';
import type { YAxisImp } from '../axis/y-axis';
import type { ContentPane } from '../pane/content-pane';

/** What a drag or wheel on a y-axis scales: a manual axis goes with the pane's default one. */
export const scaleTargetOf = (pane: ContentPane, yAxis: YAxisImp): YAxisImp =>
  (pane.isManualYAxis(yAxis.id) ? pane.getYAxisComponentById() : null) ?? yAxis;

/** Widens the range about its middle. It neither turns over nor gets narrower than the axis can show. */
function zoomYAxis(yAxis: YAxisImp, factor: number, base: AxisRange): void {
  if (!(factor > 0) || !Number.isFinite(factor)) return;
  const half = (base.range * factor - base.range) / 2;
  const range = yAxis.rangeOfValues(base.from - half, base.to + half, base);
  if (range.realRange >= yAxis.getMinSpan()) yAxis.setRange(range);
}

/** Moves the range with the pointer. */
export function panYAxis(yAxis: YAxisImp, distance: number, height: number, base: AxisRange): void {
  if (height <= 0) return;
  const shift = (base.range * (yAxis.reverse ? -distance : distance)) / height;
  yAxis.setRange(yAxis.rangeOfValues(base.from + shift, base.to + shift, base));
}

/** Manual axes show the same values as the one just scaled. */
function syncManualYAxes(pane: ContentPane, source: YAxisImp): void {
  const { from, to } = source.getRange();
  for (const yAxis of pane.getYAxisComponents()) {
    if (yAxis !== source && pane.isManualYAxis(yAxis.id)) {
      yAxis.setRange(yAxis.rangeOfValues(from, to, yAxis.getRange()));
    }
  }
}

/** The pane's axes that go together, by hand. */
export function scaleYAxes(pane: ContentPane, target: YAxisImp, factor: number, base: AxisRange): void {
  zoomYAxis(target, factor, base);
  syncManualYAxes(pane, target);
}

/** Back to the range of the data. */
export function resetYAxes(pane: ContentPane, target: YAxisImp): void {
  for (const yAxis of pane.getYAxisComponents()) {
    if (yAxis === target || pane.isManualYAxis(yAxis.id)) yAxis.setAutoCalcTickFlag(true);
  }
}
