import type { Point } from '../contract';
import type { Drawing } from './drawing';
import type { ResolvedDrawingOptions } from './drawing-options';
import type { DrawingProjection } from './project-drawing';

function writeText(
  context: CanvasRenderingContext2D,
  text: string,
  { path, handles }: DrawingProjection,
  { font, textAlign = 'left', backgroundColor }: ResolvedDrawingOptions,
  color: string,
  axisFont: string,
): void {
  const [corner, , opposite] = path;
  const anchor = handles[0]!;
  if (backgroundColor && corner && opposite) {
    context.fillStyle = backgroundColor;
    context.fillRect(corner.x, corner.y, opposite.x - corner.x, opposite.y - corner.y);
  }
  context.fillStyle = color;
  context.font = font ?? axisFont;
  context.textAlign = textAlign;
  context.textBaseline = 'bottom';
  context.fillText(text, anchor.x + { left: 4, center: 0, right: -4 }[textAlign], anchor.y - 2);
}

/** `options` are the chart's, with the drawing's own style over them. */
export function drawDrawing(
  context: CanvasRenderingContext2D,
  { style }: Drawing,
  projection: DrawingProjection,
  options: ResolvedDrawingOptions,
  isSelected: boolean,
  axisFont: string,
): void {
  const { text, path, paths = [path], closed } = projection;
  const own = { ...options, ...style };
  const color = isSelected ? options.selectedColor : own.color;
  if (text !== undefined) {
    writeText(context, text, projection, own, color, axisFont);
    return;
  }
  context.strokeStyle = color;
  context.lineWidth = own.lineWidth;
  context.setLineDash([...(own.lineDash ?? [])]);
  context.beginPath();
  for (const line of paths) {
    line.forEach(({ x, y }, at) => {
      if (at === 0) context.moveTo(x, y);
      else context.lineTo(x, y);
    });
  }
  if (closed) context.closePath();
  if (closed && own.fillColor) {
    context.fillStyle = own.fillColor;
    context.fill();
  }
  context.stroke();
}

export function drawHandles(
  context: CanvasRenderingContext2D,
  handles: readonly Point[],
  { handleSize, selectedColor }: ResolvedDrawingOptions,
  ground: string,
  pointer: Point | undefined,
): void {
  const radius = handleSize / 2;
  for (const { x, y } of handles) {
    const isHovered = pointer && (pointer.x - x) ** 2 + (pointer.y - y) ** 2 <= 1.5 * radius ** 2;
    const half = Math.round(isHovered ? radius * 1.4 : radius);
    context.fillStyle = ground;
    context.strokeStyle = selectedColor;
    context.lineWidth = isHovered ? 2 : 1;
    context.beginPath();
    context.rect(x - half, y - half, 2 * half, 2 * half);
    context.fill();
    context.stroke();
  }
}
