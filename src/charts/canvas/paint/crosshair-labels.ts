import { textWidth } from '@/charts/surface/text-width';
import { clamp } from '@/shared-core/format/numbers';
import type { AxisColumn } from '../contract';
import { BADGE_HEIGHT } from './axis-places';
import { placePriceAxisBadges } from './badges';
import type { PaintFrame } from './paint-frame';

/** Half of a figure's height, with some air. */
export const HALF_FIGURE = 8;

type CrosshairLabels = {
  price: AxisColumn & { text: string; y: number };
  /** `left` counts from the chart's edge. */
  time?: { text: string; left: number; width: number } | undefined;
};

/** What the crosshair says on the axes. */
export function placeCrosshairLabels(frame: PaintFrame): CrosshairLabels | undefined {
  const { crosshair, isVerticalVisible, layouts, geometry, scales, plotLeft, plotWidth, fonts } = frame;
  if (!crosshair.visible) return undefined;
  const { point, time } = crosshair;
  const layout = layouts.find(({ top, height }) => point.y >= top && point.y <= top + height) ?? layouts[0];
  const scaleId = layout?.pane.priceScales[0]?.id;
  const column = layout && scaleId !== undefined && geometry.axisColumnForScale(layout.pane, scaleId);
  if (!column) return undefined;
  const value = scales.require(scaleId).coordinateToDisplayValue(point.y - layout.top);
  const price = { ...column, y: point.y, text: scales.format(scaleId, value) };
  if (!isVerticalVisible || time === undefined) return { price };
  const text = frame.formatTime(time);
  const width = Math.ceil(textWidth(text, fonts.axis) + 12);
  const left = plotLeft + clamp(point.x - width / 2, 0, Math.max(0, plotWidth - width));
  return { price, time: { text, left, width } };
}

/** Marks of both axes, and the ids of badges. */
export type CoveredFigures = ReadonlySet<unknown>;

/** The figures of both axes of which these labels would leave a part: half a figure only irritates. */
export function findCoveredFigures(frame: PaintFrame): CoveredFigures {
  const { price, time } = placeCrosshairLabels(frame) ?? {};
  const covered = new Set<unknown>();
  if (!price) return covered;
  const isUnderPrice = ({ position, column, y }: Pick<AxisColumn, 'position' | 'column'> & { y: number }) =>
    position === price.position &&
    column === price.column &&
    Math.abs(y - price.y) < HALF_FIGURE + BADGE_HEIGHT / 2;
  for (const tick of frame.priceTicks) if (isUnderPrice(tick)) covered.add(tick);
  for (const badge of placePriceAxisBadges(frame)) if (isUnderPrice(badge)) covered.add(badge.id);
  for (const tick of time ? frame.timeTicks : []) {
    const distance = Math.abs(frame.plotLeft + tick.x - (time!.left + time!.width / 2));
    if (distance < (time!.width + textWidth(tick.text, frame.fonts.axis)) / 2) covered.add(tick);
  }
  return covered;
}
