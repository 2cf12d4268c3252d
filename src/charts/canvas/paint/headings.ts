import { stableTextWidth } from '@/charts/surface/text-width';
import type { LegendItem } from '../options';
import type { PaintFrame } from './paint-frame';
import type { Pen } from './pen';

const INSET = 8;
const ROW = 16;
const SWATCH = 8;
const PADDING = 6;

export function drawTitle({ look, theme, fonts, plotLeft, plotWidth }: PaintFrame, pen: Pen): void {
  if (look.title === '') return;
  const places = {
    left: plotLeft + INSET,
    center: plotLeft + plotWidth / 2,
    right: plotLeft + plotWidth - INSET,
  };
  pen.context.save();
  pen.context.font = fonts.label;
  pen.context.textBaseline = 'top';
  pen.write(look.title, places[look.titleAlign], INSET, theme.text.primary, look.titleAlign);
  pen.context.restore();
}

export function drawLegend(frame: PaintFrame, pen: Pen, items: readonly LegendItem[]): void {
  const { look, theme, fonts, plotLeft, plotWidth, priceFormatter, scales } = frame;
  if (!look.legend.visible || items.length === 0) return;
  const { context } = pen;
  context.save();
  context.font = fonts.compact;
  context.textBaseline = 'middle';
  const writeValue = ({ close, priceScaleId }: LegendItem) =>
    priceScaleId
      ? scales.format(priceScaleId, scales.shown(priceScaleId, close))
      : priceFormatter.format(close);
  const texts = items.map((item) => `${item.name} ${writeValue(item)}`);
  const widest = Math.max(...texts.map((text) => stableTextWidth(text, fonts.compact)));
  const width = Math.ceil(widest + SWATCH + 3 * PADDING);
  const left = look.legend.position === 'left' ? plotLeft + INSET : plotLeft + plotWidth - width - INSET;
  const top = look.title === '' ? INSET : 28;
  // Curves go on behind it.
  context.globalAlpha = 0.8;
  pen.box(left, top, width, items.length * ROW + 2 * PADDING, theme.surface.overlay);
  context.globalAlpha = 1;
  for (const [at, { color }] of items.entries()) {
    const middle = top + PADDING + ROW * (at + 0.5);
    pen.box(left + PADDING, middle - SWATCH / 2, SWATCH, SWATCH, color);
    pen.write(texts[at]!, left + 2 * PADDING + SWATCH, middle, theme.text.primary);
  }
  context.restore();
}
