import { stableTextWidth } from '@/charts/surface/text-width';
import { AXIS_PADDING, axisColumnForLabel } from './axis-places';
import { readLatestPrice } from './latest-price';
import type { PaintFrame } from './paint-frame';

export const LEAST_AXIS_WIDTH = 56;
export const LEAST_PLOT_WIDTH = 120;

/** All that a side's columns must have room for. */
function* textsOfSide(frame: PaintFrame, position: 'left' | 'right'): Generator<string> {
  const { priceTicks, geometry, scales, look } = frame;
  for (const tick of priceTicks) if (tick.position === position) yield tick.text;
  const latest = readLatestPrice(frame);
  const mainId = frame.layouts[0]?.pane.priceScales[0]?.id;
  if (position === 'right' && latest && mainId && look.lastPrice.visible && look.lastPrice.labelVisible)
    yield scales.format(mainId, scales.shown(mainId, latest.close));
  const lines = frame.priceLines
    .filter(({ axisLabelVisible }) => axisLabelVisible)
    .map((line) => ({ ...line, value: line.price, labelAxis: 'auto' as const }));
  for (const label of [...frame.lastValues.filter(({ labelVisible }) => labelVisible), ...lines]) {
    const layout = geometry.paneLayout(label.paneId);
    const column = layout && axisColumnForLabel(frame, layout.pane, label.priceScaleId, label.labelAxis);
    const isKnown = scales.require(label.priceScaleId).mode !== 'logarithmic' || label.value > 0;
    if (column?.position === position && Number.isFinite(label.value) && isKnown)
      yield scales.format(label.priceScaleId, scales.shown(label.priceScaleId, label.value));
  }
}

/** So wide that no label is cut, in whole pixels; measured so that other figures don't make another width. */
export function measureColumnWidth(frame: PaintFrame, position: 'left' | 'right'): number {
  if (frame.geometry.maxColumns(position) === 0) return 0;
  let widest = 0;
  for (const text of textsOfSide(frame, position))
    widest = Math.max(widest, stableTextWidth(text, frame.fonts.axis));
  return Math.max(LEAST_AXIS_WIDTH, Math.ceil(widest + 2 * AXIS_PADDING));
}

/** Makes columns narrower that would leave the plot no room. */
export function limitColumnWidths(
  widths: Record<'left' | 'right', number>,
  columns: Record<'left' | 'right', number>,
  chartWidth: number,
): { left: number; right: number } {
  const total = widths.left * columns.left + widths.right * columns.right;
  const most = Math.max(LEAST_AXIS_WIDTH, chartWidth - LEAST_PLOT_WIDTH);
  const widthOf = (side: 'left' | 'right') => {
    if (columns[side] === 0) return 0;
    if (total <= most) return widths[side] * columns[side];
    return Math.max(LEAST_AXIS_WIDTH, Math.floor((widths[side] * most) / total)) * columns[side];
  };
  return { left: widthOf('left'), right: widthOf('right') };
}
