import { textWidth } from '@/charts/surface/text-width';
import type { TextStyle } from '../styles/style-types';
import { createFont } from '../utils/fonts';
import type { FigureTemplate } from './figure';
import { paint } from './fill';
import { isOnRect, type RectAttrs } from './rect';

export type TextAttrs = {
  x: number;
  y: number;
  text: string;
  align?: CanvasTextAlign;
  baseline?: CanvasTextBaseline;
  /** Of the whole box; as wide and high as the text when absent. */
  width?: number;
  height?: number;
};

const fontOf = ({ size = 12, weight = 'normal', family = 'sans-serif' }: Partial<TextStyle>) =>
  createFont(size, weight, family);

/** The box around a text, with its paddings. */
function textBox(attrs: TextAttrs, styles: Partial<TextStyle>): RectAttrs {
  const { size = 12, paddingLeft = 0, paddingRight = 0, paddingTop = 0, paddingBottom = 0 } = styles;
  const { text, align = 'left', baseline = 'top' } = attrs;
  const width = attrs.width ?? paddingLeft + textWidth(text, fontOf(styles)) + paddingRight;
  const height = attrs.height ?? paddingTop + size + paddingBottom;
  const x = align === 'center' ? -width / 2 : align === 'right' || align === 'end' ? -width : 0;
  const y =
    baseline === 'middle' ? -height / 2 : baseline === 'bottom' || baseline === 'alphabetic' ? -height : 0;
  return { x: attrs.x + x, y: attrs.y + y, width, height };
}

export function drawText(ctx: CanvasRenderingContext2D, attrs: TextAttrs, styles: Partial<TextStyle>): void {
  const { backgroundColor, borderSize = 0, borderRadius = 0, color, size = 12 } = styles;
  const box = textBox(attrs, styles);
  if (backgroundColor || borderSize > 0) {
    const inset = styles.style && styles.style !== 'fill' ? borderSize / 2 : 0;
    ctx.beginPath();
    ctx.roundRect(box.x + inset, box.y + inset, box.width - inset * 2, box.height - inset * 2, borderRadius);
    paint(ctx, { ...styles, color: backgroundColor });
  }
  if (color) ctx.fillStyle = color;
  ctx.font = fontOf(styles);
  ctx.textAlign = 'left';
  // Figures have no descenders: set by their own height they stand in the middle of the box.
  ctx.textBaseline = 'alphabetic';
  const top = box.y + (styles.paddingTop ?? 0);
  ctx.fillText(attrs.text, box.x + (styles.paddingLeft ?? 0), Math.round(top + size * 0.86));
}

export const text: FigureTemplate<TextAttrs, TextStyle> = {
  name: 'text',
  checkEventOn: (at, attrs, styles) => isOnRect(at, textBox(attrs, styles)),
  draw: drawText,
};
