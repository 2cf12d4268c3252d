import { DevicePixels } from '@/charts/surface/device-pixels';
import { colorWithAlphaHex } from '@/ui/colors';
import { colorOfSign } from '../records/gex-palette';
import { gexBnToYiYuan, gexYiYuanSigned, yiYuanSigned } from '../records/gex-values';
import type { LadderLook } from './ladder-look';
import { type LadderArea, type LadderBar, type LadderScene, ZERO_GAP } from './ladder-scene';

type Context = CanvasRenderingContext2D;

const LABEL_FROM = 32;
const UNIT_ROOM = 14;

/** Draws what must not lie outside a part of the panel, and leaves the context as it was. */
export function within(context: Context, top: number, bottom: number, width: number, draw: () => void): void {
  context.save();
  context.beginPath();
  context.rect(0, top, width, bottom - top);
  context.clip();
  draw();
  context.restore();
}

export function strokeLine(
  context: Context,
  [fromX, fromY, toX, toY]: readonly [number, number, number, number],
  color: string,
  dash: number[] = [],
): void {
  context.beginPath();
  context.setLineDash(dash);
  context.lineWidth = 1;
  context.strokeStyle = color;
  context.moveTo(fromX, fromY);
  context.lineTo(toX, toY);
  context.stroke();
  context.setLineDash([]);
}

function fillGammaBar(
  context: Context,
  { zeroX, barHeight }: LadderScene,
  { length, middle, intensity }: LadderBar,
  color: string,
  isWall: boolean,
): void {
  const direction = Math.sign(length);
  const root = zeroX + direction * ZERO_GAP;
  const tip = root + length;
  const alpha = Math.min(0.92, 0.28 + 0.52 * intensity ** 0.7 + (isWall ? 0.1 : 0));
  const gradient = context.createLinearGradient(root, 0, tip, 0);
  gradient.addColorStop(0, colorWithAlphaHex(color, alpha * 0.35));
  gradient.addColorStop(0.45, colorWithAlphaHex(color, alpha * 0.85));
  gradient.addColorStop(1, colorWithAlphaHex(color, Math.min(1, alpha * 1.05)));
  const radius = Math.min(barHeight / 2, 2.5, Math.abs(length) / 2);
  const corners = direction > 0 ? [0, radius, radius, 0] : [radius, 0, 0, radius];
  context.beginPath();
  context.roundRect(Math.min(root, tip), middle - barHeight / 2, Math.abs(length), barHeight, corners);
  context.fillStyle = gradient;
  context.fill();
  context.lineWidth = 1;
  context.strokeStyle = colorWithAlphaHex(color, Math.min(1, alpha + 0.12));
  context.stroke();
}

function drawGammaBarLabel(
  context: Context,
  { zeroX }: LadderScene,
  { bn, length, middle }: LadderBar,
  look: LadderLook,
  isStrong: boolean,
): void {
  if (Math.abs(length) < LABEL_FROM) return;
  const direction = Math.sign(length);
  context.font = look.font(isStrong ? 10 : 9, isStrong ? 600 : 400);
  context.textAlign = direction > 0 ? 'left' : 'right';
  context.textBaseline = 'middle';
  context.fillStyle = colorWithAlphaHex(colorOfSign(look, bn), isStrong ? 0.95 : 0.72);
  context.fillText(gexYiYuanSigned(bn), zeroX + length + direction * (ZERO_GAP + 3), middle + 0.5);
}

/** `walls`: the strikes whose call or put is the month's wall; `pointerX`: the place on the axis that is pointed at. */
export function drawGammaLadder(
  context: Context,
  scene: LadderScene,
  look: LadderLook,
  walls: { C: number | null; P: number | null },
  pointerX?: number,
): void {
  const { area, zeroX, strikes, peak } = scene;
  const { width, top, bottom } = area;
  within(context, top, bottom, width, () => {
    context.fillStyle = colorWithAlphaHex(look.put, 0.035);
    context.fillRect(0, top, zeroX, bottom - top);
    context.fillStyle = colorWithAlphaHex(look.call, 0.035);
    context.fillRect(zeroX, top, width - zeroX, bottom - top);
    for (const { row, bars } of strikes) {
      for (const bar of bars) {
        const isWall = walls[bar.right] === row.k;
        fillGammaBar(context, scene, bar, bar.right === 'C' ? look.call : look.put, isWall);
        const size = Math.abs(bar.bn);
        if (isWall || size > 0.2 * peak) {
          drawGammaBarLabel(context, scene, bar, look, isWall || size > 0.55 * peak);
        }
      }
    }
    const x = new DevicePixels(context).x(zeroX) + 0.5;
    strokeLine(context, [x, top, x, bottom], colorWithAlphaHex(look.axis.priceBorder, 0.6), [2.5, 3]);
  });
  drawGammaMagnitudeAxis(context, scene, look, pointerX);
}

interface AxisLabel {
  x: number;
  text: string;
}

/** The first ones come first: a label that has no room beside them is left out. */
export function thinMagnitudeLabels(
  labels: readonly AxisLabel[],
  widthOf: (text: string) => number,
  gap: number,
): AxisLabel[] {
  const kept: AxisLabel[] = [];
  for (const label of labels) {
    const isFree = kept.every(
      ({ x, text }) => Math.abs(x - label.x) >= (widthOf(text) + widthOf(label.text)) / 2 + gap,
    );
    if (isFree) kept.push(label);
  }
  return kept;
}

const AXIS_FONT = 10;

/** The exposure at a place of the panel, as far over it as the axis has room. */
function pointerLabelOf(context: Context, { area, zeroX, pxPerBn }: LadderScene, x: number) {
  const text = gexYiYuanSigned((x - zeroX) / pxPerBn);
  const width = context.measureText(text).width + 12;
  const left = Math.round(Math.max(1, Math.min(x - width / 2, area.width - UNIT_ROOM - width)));
  return { text, width, left, x: left + width / 2 };
}

function drawGammaMagnitudeAxis(
  context: Context,
  scene: LadderScene,
  look: LadderLook,
  pointerX: number | undefined,
): void {
  const { area, zeroX, pxPerBn, peak } = scene;
  const { width, bottom, axisHeight } = area;
  within(context, bottom, bottom + axisHeight, width, () => {
    strokeLine(
      context,
      [0, bottom + 0.5, width, bottom + 0.5],
      colorWithAlphaHex(look.axis.priceBorder, 0.6),
    );
    context.font = look.font(AXIS_FONT);
    context.fillStyle = look.axis.timeText;
    context.textBaseline = 'middle';
    context.textAlign = 'center';
    // It covers whatever stands there: that is left out as a whole.
    const pointed = pointerX === undefined ? [] : [pointerLabelOf(context, scene, pointerX)];
    const values = peak > 0 ? [0, -peak, -peak / 2, peak / 2, peak] : [0];
    const labels = values
      .map((bn) => ({ x: zeroX + bn * pxPerBn, text: yiYuanSigned(gexBnToYiYuan(bn)) }))
      .filter(({ x }) => x >= 2 && x <= width - UNIT_ROOM);
    const middle = bottom + axisHeight / 2;
    const widthOf = (text: string) => context.measureText(text).width;
    for (const { x, text } of thinMagnitudeLabels([...pointed, ...labels], widthOf, 8).slice(
      pointed.length,
    )) {
      context.fillText(text, x, middle);
    }
    context.textAlign = 'right';
    context.fillText('亿', width - 4, middle);
  });
}

/** For past moments, of which only the levels are known. */
export function drawNoStrikes(context: Context, { width, top, bottom }: LadderArea, look: LadderLook): void {
  context.font = look.font(10.5);
  context.fillStyle = look.axis.timeText;
  context.textAlign = 'center';
  context.textBaseline = 'middle';
  context.fillText('此刻无逐档敞口', width / 2, (top + bottom) / 2);
}

/** `x` is there while the pointer is on the panel itself. */
export function drawSidebarGammaCrosshair(
  context: Context,
  scene: LadderScene,
  look: LadderLook,
  { x, y }: { x?: number | undefined; y: number },
): void {
  const { width, top, bottom, axisHeight } = scene.area;
  if (y < top || y > bottom) return;
  const level = Math.round(y) + 0.5;
  strokeLine(context, [0, level, width, level], look.crosshair.horizontalLine, [4, 4]);
  if (x === undefined || scene.pxPerBn === 0) return;
  strokeLine(context, [x, top, x, bottom], look.crosshair.verticalLine, [4, 4]);
  context.font = look.font(AXIS_FONT);
  const label = pointerLabelOf(context, scene, x);
  context.fillStyle = look.crosshair.labelBackground;
  context.fillRect(label.left, bottom + 1, label.width, axisHeight - 2);
  context.fillStyle = look.crosshair.labelText;
  context.textAlign = 'center';
  context.textBaseline = 'middle';
  context.fillText(label.text, label.x, bottom + axisHeight / 2);
}
