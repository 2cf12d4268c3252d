import { clamp } from '@/shared-core/format/numbers';
import { formatPercentValue } from '@/strategy-core/display/formatters';
import { percentDifference } from '@/strategy-core/math/strategy-math';
import type { ChartBox } from './chart-frame';
import type { StrategyChartModel } from './chart-model';
import { calculateProbability, getChances } from './distribution';

export const TOOLTIP_HEIGHT = 16;
const TOOLTIP_PADDING = 7;
const PRICE_WIDTH = 100;
const VALUE_WIDTH = 80;
/** Room for the arrow beside a chance. */
const ARROW = 10;

/** A text on a ground of its own. The width is in pixels, the place in the box. */
export interface ChartTooltip {
  text: string;
  x: number;
  y: number;
  width: number;
}

export interface ChartCursorState {
  x: number;
  /** Where the first line stands; none when its value is not known. */
  valueY?: number;
  price: ChartTooltip;
  value: ChartTooltip;
  chances?: { y: number; below: string; above: string; belowWidth: number; aboveWidth: number };
}

/** What the chart says under the pointer; nothing outside the plot. */
export function readCursor(
  model: StrategyChartModel,
  box: ChartBox,
  x: number,
): ChartCursorState | undefined {
  const { frame, lastPrice } = model;
  const { left, top, width, height } = frame;
  if (x <= left || x >= left + width) return undefined;
  const at = frame.xScale.invert(x - left);
  const worth = model.getValue(at);
  const isKnown = Number.isFinite(worth);
  const valueY = isKnown ? top + frame.yScale(worth) : undefined;
  const change = formatPercentValue(percentDifference(lastPrice, at), true);

  const price = createTooltip(`${model.formatPrice(at)} (${change})`, PRICE_WIDTH, box);
  price.x = clamp(x - price.width / box.scaleX / 2, 1, Math.max(1, box.width - price.width / box.scaleX - 1));
  price.y = top - 6;
  const value = createTooltip(isKnown ? model.formatValue(worth) : '--', VALUE_WIDTH, box);
  const valueWidth = value.width / box.scaleX;
  value.x = x - left > width - valueWidth - 8 ? x - valueWidth - 8 : x + 8;
  value.y = (valueY ?? top + height / 2) - TOOLTIP_HEIGHT / 2 / box.scaleY;
  return { x, valueY, price, value, chances: readChances(model, box, at, value.y) };
}

function createTooltip(text: string, leastWidth: number, box: ChartBox): ChartTooltip {
  const width = Math.max(leastWidth, Math.ceil(box.measureText(text, true)) + 2 * TOOLTIP_PADDING);
  return { text, width, x: 0, y: 0 };
}

/** Written at the height of the curve of chances, or below the value where that stands as high. */
function readChances(
  { frame, curves: { distribution } }: StrategyChartModel,
  box: ChartBox,
  price: number,
  valueTop: number,
): ChartCursorState['chances'] {
  if (!distribution) return undefined;
  const { above, below } = getChances(distribution.outlook, price);
  const texts = { below: formatPercentValue(100 * below), above: formatPercentValue(100 * above) };
  const y = frame.top + distribution.getY(calculateProbability(distribution.outlook, price));
  const row = TOOLTIP_HEIGHT / box.scaleY;
  const isCovered = y > valueTop - row / 2 && y < valueTop + 1.5 * row;
  return {
    ...texts,
    y: isCovered ? valueTop + 1.5 * row : y,
    belowWidth: box.measureText(texts.below) + ARROW,
    aboveWidth: box.measureText(texts.above) + ARROW,
  };
}

/** Whether any of the cursor's texts would cover a part of a text that begins there. */
export function isCovered(
  cursor: ChartCursorState,
  label: { text: string; x: number; y: number },
  box: ChartBox,
): boolean {
  const end = label.x + box.measureText(label.text, true) / box.scaleX;
  const touches = (left: number, top: number, width: number) =>
    label.x < left + width / box.scaleX &&
    left < end &&
    label.y - TOOLTIP_HEIGHT / box.scaleY < top + TOOLTIP_HEIGHT / box.scaleY &&
    top < label.y;
  const { price, value, chances, x } = cursor;
  return (
    touches(price.x, price.y, price.width) ||
    touches(value.x, value.y, value.width) ||
    (chances !== undefined &&
      touches(
        x - chances.belowWidth / box.scaleX,
        chances.y - TOOLTIP_HEIGHT / 2 / box.scaleY,
        chances.belowWidth + chances.aboveWidth,
      ))
  );
}
