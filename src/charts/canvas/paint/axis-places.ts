import type { AxisColumn, PaneLayout, PaneView } from '../contract';
import type { LabelAxis, PaintFrame } from './paint-frame';

export const AXIS_PADDING = 8;
export const BADGE_HEIGHT = 18;

type Places = Pick<PaintFrame, 'geometry' | 'scales'>;

/** The pane's own column: of its first scale at the right, else at the left. */
function hostAxisColumn({ geometry }: Places, pane: PaneView): AxisColumn | undefined {
  const host =
    pane.priceScales.find(({ position }) => position === 'right') ??
    pane.priceScales.find(({ position }) => position === 'left');
  return host && geometry.axisColumnForScale(pane, host.id);
}

/** The axis column that shows a value of a scale. */
export function axisColumnForLabel(
  frame: Places,
  pane: PaneView,
  scaleId: string,
  labelAxis: LabelAxis,
): AxisColumn | undefined {
  const own = labelAxis === 'host' ? undefined : frame.geometry.axisColumnForScale(pane, scaleId);
  return own ?? (labelAxis === 'own' ? undefined : hostAxisColumn(frame, pane));
}

/** Counted from the chart's top; none when the pane doesn't show the value, or the scale doesn't know it. */
export function paneY(
  { scales }: Pick<PaintFrame, 'scales'>,
  { top, height }: PaneLayout,
  scaleId: string,
  value: number,
): number | undefined {
  const scale = scales.require(scaleId);
  if (!Number.isFinite(value) || (scale.mode === 'logarithmic' && value <= 0)) return undefined;
  const y = scale.priceToCoordinate(value);
  return y >= 0 && y <= height ? top + y : undefined;
}
