import { iconPath } from '@/charts/surface/icon-path';
import type { OverlayScope, Point } from '../contract';
import { BUILTIN_ICONS, BUILTIN_SIZE, BUILTIN_VIEWBOX } from './builtin-icons';
import type { MarkIcon, VectorIcon } from './mark';
import { isMarkClusterPayload, type PlacedMark } from './mark-layout';

const REF_BAR_SPACING = 6;
const LABEL_HEIGHT = 12;

/** A little smaller where bars are dense, a little larger where they are wide. */
export function scaledSize(icon: MarkIcon, barSpacing: number): number {
  const base = icon.type === 'vector' ? icon.size : BUILTIN_SIZE;
  const size = (base * (barSpacing > 0 ? barSpacing : REF_BAR_SPACING)) / REF_BAR_SPACING;
  return Math.min(1.4 * base, Math.max(0.85 * base, size));
}

const isCluster = ({ mark }: PlacedMark) => isMarkClusterPayload(mark.payload);
const clusterRadius = (size: number) => Math.max(9, 0.55 * size);
const labelGap = (size: number) => size / 2 + 3;

/** From the icon's middle; none when the point is beside icon and label. */
export function hitDistance(point: Point, placed: PlacedMark, size: number): number | undefined {
  const [x, y] = [point.x - placed.x, point.y - placed.y];
  const distance = Math.hypot(x, y);
  if (isCluster(placed)) return distance <= clusterRadius(size) + 2 ? distance : undefined;

  const radius = Math.max(14, 0.9 * size);
  const text = placed.showLabel ? (placed.mark.text ?? '') : '';
  const labelReach = text ? Math.max(radius, labelGap(size) + 18) : radius;
  const halfWidth = text ? Math.max(radius, (12 * text.length + 12) / 2) : radius;
  const isBelow = placed.mark.placement === 'belowBar';
  const [up, down] = isBelow ? [radius, labelReach] : [labelReach, radius];
  return Math.abs(x) <= halfWidth && y >= -up && y <= down ? distance : undefined;
}

const vectorOf = (icon: MarkIcon): VectorIcon =>
  icon.type === 'vector'
    ? icon
    : { type: 'vector', viewBox: BUILTIN_VIEWBOX, size: BUILTIN_SIZE, elements: BUILTIN_ICONS[icon.name] };

function drawIcon(
  context: CanvasRenderingContext2D,
  { mark, x, y }: PlacedMark,
  size: number,
  { a, b, c, d, e, f }: DOMMatrix,
): void {
  const { elements, viewBox, rotateDeg = 0 } = vectorOf(mark.icon);
  context.translate(x, y);
  if (rotateDeg !== 0) context.rotate((rotateDeg * Math.PI) / 180);
  context.scale(size / viewBox, size / viewBox);
  context.translate(-viewBox / 2, -viewBox / 2);
  context.fillStyle = mark.color;
  context.strokeStyle = mark.color;
  for (const { d: shape, stroke = true, fill = false, strokeWidth = 2 } of elements) {
    const path = iconPath(shape);
    if (!path) continue;
    if (fill) context.fill(path);
    context.lineWidth = strokeWidth;
    if (stroke) context.stroke(path);
  }
  context.setTransform(a, b, c, d, e, f);
}

function drawCluster(
  context: CanvasRenderingContext2D,
  { mark, x, y }: PlacedMark,
  size: number,
  textColor: string,
): void {
  context.save();
  context.fillStyle = mark.color;
  context.globalAlpha = 0.92;
  context.beginPath();
  context.arc(x, y, clusterRadius(size), 0, 2 * Math.PI);
  context.fill();
  context.globalAlpha = 1;
  context.fillStyle = textColor;
  context.font = 'bold 9px sans-serif';
  context.textAlign = 'center';
  context.textBaseline = 'middle';
  context.fillText(mark.text ?? '', x, y + 0.5);
  context.restore();
}

/** Above the icon or below it; beside it where the pane ends. */
function drawLabel(scope: OverlayScope, { mark, x, y }: PlacedMark, size: number): void {
  const { context, mainPaneTop, mainPaneHeight } = scope;
  const isBelow = mark.placement === 'belowBar';
  const end = isBelow ? y + labelGap(size) + LABEL_HEIGHT : y - labelGap(size) - LABEL_HEIGHT;
  const hasRoom = isBelow ? end <= mainPaneTop + mainPaneHeight : end >= mainPaneTop;
  context.save();
  context.font = 'bold 11px sans-serif';
  context.fillStyle = mark.color;
  if (hasRoom) {
    context.textAlign = 'center';
    context.textBaseline = isBelow ? 'top' : 'bottom';
    context.fillText(mark.text ?? '', x, isBelow ? y + labelGap(size) : y - labelGap(size));
  } else {
    context.textBaseline = 'middle';
    context.fillText(mark.text ?? '', x + labelGap(size), y);
  }
  context.restore();
}

export function drawMarks(scope: OverlayScope, marks: readonly PlacedMark[]): void {
  if (marks.length === 0) return;
  const { context, barSpacing, theme } = scope;
  // Saved once for all icons: for each it would cost as much as its drawing.
  context.save();
  context.lineCap = 'round';
  context.lineJoin = 'round';
  const ground = context.getTransform();
  for (const placed of marks) {
    const size = scaledSize(placed.mark.icon, barSpacing);
    if (isCluster(placed)) {
      drawCluster(context, placed, size, theme.axis.priceLabelText);
      continue;
    }
    drawIcon(context, placed, size, ground);
    if (placed.showLabel) drawLabel(scope, placed, size);
  }
  context.restore();
}
