import type { FillStyle } from '../styles/style-types';
import { applyStroke } from './stroke';

const isPaint = (color: string | undefined): color is string => !!color && color !== 'transparent';

/** Fills and outlines the context's current path as the style says. Without one it is filled. */
export function paint(ctx: CanvasRenderingContext2D, styles: Partial<FillStyle>): void {
  const { style = 'fill', color, borderColor, borderSize = 1, borderStyle, borderDashedValue } = styles;
  if (style !== 'stroke' && isPaint(color)) {
    ctx.fillStyle = color;
    ctx.fill();
  }
  if (style !== 'fill' && borderSize > 0 && isPaint(borderColor)) {
    applyStroke(ctx, {
      color: borderColor,
      size: borderSize,
      style: borderStyle,
      dashedValue: borderDashedValue,
    });
    ctx.stroke();
  }
}
