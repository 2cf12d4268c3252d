import { TRANSPARENT } from './colors';
import type { PaintFrame } from './paint-frame';
import { Pen } from './pen';

/** Most charts have one pane on the page's own ground. */
export function hasBackground({ theme, look, layouts }: PaintFrame): boolean {
  const grounds = [
    theme.surface.chart,
    theme.surface.pane,
    theme.axis.priceBackground,
    theme.axis.timeBackground,
  ];
  return layouts.length > 1 || look.watermark !== '' || grounds.some((color) => color !== TRANSPARENT);
}

export function drawBackgroundLayer(frame: PaintFrame, context: CanvasRenderingContext2D): void {
  const { theme, look, fonts, width, height, plotLeft, plotWidth, plotHeight, timeAxisHeight, layouts } =
    frame;
  const pen = new Pen(context);
  const fill = (color: string, left: number, top: number, boxWidth: number, boxHeight: number) => {
    if (color !== TRANSPARENT) pen.box(left, top, boxWidth, boxHeight, color);
  };
  fill(theme.surface.chart, 0, 0, width, height);
  for (const layout of layouts) fill(theme.surface.pane, plotLeft, layout.top, plotWidth, layout.height);
  fill(theme.axis.priceBackground, 0, 0, plotLeft, plotHeight);
  fill(theme.axis.priceBackground, plotLeft + plotWidth, 0, frame.rightAxisWidth, plotHeight);
  fill(theme.axis.timeBackground, 0, plotHeight, width, timeAxisHeight);
  const separators = layouts.filter(({ top }) => top > 0).map(({ top }) => top);
  pen.horizontals(0, width, separators, { color: theme.border.standard });
  if (look.watermark === '') return;
  context.save();
  context.font = fonts.watermark;
  context.textBaseline = 'middle';
  context.globalAlpha = 0.12;
  pen.write(look.watermark, plotLeft + plotWidth / 2, plotHeight / 2, theme.axis.timeText, 'center');
  context.restore();
}
