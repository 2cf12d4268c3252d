import type { CrosshairChange, PricedBar } from '../contract';
import type { TooltipField } from '../options';
import { hasPrices } from '../store/bars';
import type { PaintFrame } from './paint-frame';
import { drawSingleLineTooltip, drawStructuredTooltip } from './panels';
import type { Pen } from './pen';

const SEPARATOR = '   ';

/** The close that a bar's change counts from: of the last priced bar before it, else its own open. */
function referenceOf({ store }: PaintFrame, bar: PricedBar): number {
  for (let index = store.findIndexAtOrAfter(bar.time) - 1; index >= 0; index--) {
    const before = store.barAt(index);
    if (hasPrices(before)) return before.close;
  }
  return bar.open;
}

/** The values of the bar under the crosshair, in one line: as many as have room. */
export function drawCrosshairReadout(frame: PaintFrame, pen: Pen, change: CrosshairChange): void {
  const { look, theme, priceFormatter, volumeFormatter, plotWidth, fonts } = frame;
  if (!look.tooltip.visible || !change.visible) return;
  const { candlestick: bar, point, time, movingAverage } = change;
  if (!bar || time === undefined) return;
  const made = look.tooltip.formatter?.(change);
  if (typeof made === 'string') drawSingleLineTooltip(frame, pen, made, point, theme.text.primary);
  else if (made) drawStructuredTooltip(frame, pen, made, point);
  if (made !== undefined) return;

  const reference = referenceOf(frame, bar);
  const difference = bar.close - reference;
  const percent = reference === 0 ? undefined : (difference / Math.abs(reference)) * 100;
  const price = (value: number) => priceFormatter.format(value);
  const texts: Record<TooltipField, () => string> = {
    time: () => frame.formatTime(bar.time),
    open: () => `O ${price(bar.open)}`,
    high: () => `H ${price(bar.high)}`,
    low: () => `L ${price(bar.low)}`,
    close: () => `C ${price(bar.close)}`,
    volume: () => (bar.volume === undefined ? '' : `V ${volumeFormatter.format(bar.volume)}`),
    change: () => `${difference >= 0 ? '+' : '-'}${price(Math.abs(difference))}`,
    changePercent: () => (percent === undefined ? '' : `${percent >= 0 ? '+' : ''}${percent.toFixed(2)}%`),
    ma: () => (movingAverage === undefined ? '' : `MA ${price(movingAverage)}`),
  };
  const { context } = pen;
  context.save();
  context.font = fonts.axis;
  let text = '';
  for (const field of look.tooltip.fields) {
    const next = texts[field]();
    const longer = text === '' || next === '' ? text + next : text + SEPARATOR + next;
    if (context.measureText(longer).width > Math.max(0, plotWidth - 20)) break;
    text = longer;
  }
  context.restore();
  const { up, down } = theme.series;
  const color = difference > 0 ? up.body : difference < 0 ? down.body : theme.text.primary;
  drawSingleLineTooltip(frame, pen, text || texts.close(), point, color);
}
