import type { GexStrikeRow } from '@/http/gamma/gamma-contract';
import { isFiniteNumber } from '@/shared-core/format/numbers';
import { colorWithAlphaHex } from '@/ui/colors';
import type { GexLevels } from '../structure/live-structure';
import { colorOfSign, type GexPalette } from './gex-palette';
import { GEX_TERMS } from './gex-terms';
import { gexYiYuanSigned } from './gex-values';

/** A text on a canvas, piece by piece: each in its own colour. */
export interface LabelPart {
  text: string;
  color: string;
}

/** "Call墙 3400 约 +0.12亿": a wall with the exposure of its own leg, where that is known. */
export function wallLabelParts(
  right: 'C' | 'P',
  price: number,
  strikes: readonly GexStrikeRow[],
  palette: GexPalette,
  neutral: string,
  beforeExposure = ' 约 ',
): LabelPart[] {
  const isCall = right === 'C';
  const row = strikes.find(({ k }) => k === price);
  const bn = isCall ? row?.call_gamma_bn : row?.put_gamma_bn;
  const name = GEX_TERMS[isCall ? 'callWall' : 'putWall'].label;
  const parts = [{ text: `${name} ${price}`, color: isCall ? palette.call : palette.put }];
  if (!isFiniteNumber(bn)) return parts;
  return [
    ...parts,
    { text: beforeExposure, color: neutral },
    { text: `${gexYiYuanSigned(bn)}亿`, color: colorOfSign(palette, bn) },
  ];
}

export const flipLabelParts = (price: number, { flip }: GexPalette): LabelPart[] => [
  { text: `${GEX_TERMS.flip.label} ${price}`, color: flip },
];

export const widthOfParts = (context: CanvasRenderingContext2D, parts: readonly LabelPart[]): number =>
  parts.reduce((width, { text }) => width + context.measureText(text).width, 0);

/** With a rim of the page's ground, so that it can be read over candles. */
export function drawWallLabelParts(
  context: CanvasRenderingContext2D,
  parts: readonly LabelPart[],
  x: number,
  y: number,
  { ground }: GexPalette,
): void {
  context.textAlign = 'left';
  context.lineJoin = 'round';
  context.lineWidth = 3;
  context.strokeStyle = ground;
  let left = x;
  for (const { text, color } of parts) {
    context.strokeText(text, left, y);
    context.fillStyle = color;
    context.fillText(text, left, y);
    left += context.measureText(text).width;
  }
}

/** The lines of walls and flip, which let the candles show through. */
export const keyLevelColors = ({ call, put, flip }: GexPalette) => ({
  callWall: colorWithAlphaHex(call, 0.5),
  putWall: colorWithAlphaHex(put, 0.5),
  gammaFlip: colorWithAlphaHex(flip, 0.78),
});

/** What a strike is for its month, when it is more than a strike. */
export function roleOf(strike: number, { callWall, putWall, gammaFlip }: GexLevels): string | undefined {
  if (strike === callWall) return GEX_TERMS.callWall.label;
  if (strike === putWall) return GEX_TERMS.putWall.label;
  return strike === gammaFlip ? GEX_TERMS.flip.label : undefined;
}
