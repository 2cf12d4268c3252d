import { textWidth } from '@/charts/surface/text-width';
import { clamp } from '@/shared-core/format/numbers';
import { LADDER_ACTIONS, type LadderHit } from './ladder-actions';
import { LADDER_FONT, PAD_X } from './ladder-layout';
import type { LadderPalette } from './ladder-palette';

const PILL_H = 28;
const PILL_PAD_X = 12;
const PILL_GAP = 8;
const PILL_RADIUS = 8;

interface Pill {
  readonly hit: LadderHit;
  readonly price: string;
  /** Where the pointer is. */
  readonly y: number;
  /** That of the view, whose middle the prices hold. */
  readonly width: number;
}

/** Names the order that a click would place, beside its price. */
export function drawOrderPill(context: CanvasRenderingContext2D, pill: Pill, palette: LadderPalette): void {
  const { hit, price, y, width } = pill;
  const { label, side } = LADDER_ACTIONS[hit.action];
  const { accent, pillStart, pillEnd, pillBorder } = palette[side];
  const halfPrice = textWidth(price, LADDER_FONT) / 2;
  const pillWidth = 2 * PILL_PAD_X + textWidth(label, LADDER_FONT) + PILL_GAP + 2 * halfPrice;
  const isLeft = side === 'buy';
  // From its end, the price stands over those of the ladder; a narrow one pushes the whole pill aside.
  const toPrice = isLeft ? pillWidth - PILL_PAD_X - halfPrice : PILL_PAD_X + halfPrice;
  const x = clamp(width / 2 - toPrice, PAD_X, Math.max(PAD_X, width - pillWidth - PAD_X));
  const middle = x + toPrice;
  const top = y - PILL_H / 2;

  context.beginPath();
  context.roundRect(x, top, pillWidth, PILL_H, PILL_RADIUS);
  context.fillStyle = palette.pill;
  context.fill();
  const shine = context.createLinearGradient(x, top, x + pillWidth, top + PILL_H);
  shine.addColorStop(0, pillStart);
  shine.addColorStop(0.45, palette.pillMiddle);
  shine.addColorStop(1, pillEnd);
  context.fillStyle = shine;
  context.fill();
  context.strokeStyle = pillBorder;
  context.lineWidth = 1.5;
  context.stroke();

  context.textAlign = 'center';
  context.fillStyle = palette.pillPrice;
  context.fillText(price, middle, y);
  context.textAlign = isLeft ? 'right' : 'left';
  context.fillStyle = accent;
  const besidePrice = halfPrice + PILL_GAP;
  context.fillText(label, isLeft ? middle - besidePrice : middle + besidePrice, y);
}
