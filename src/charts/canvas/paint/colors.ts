import { wcagContrast } from 'culori';
import type { ColorSource } from '../contract';

export const TRANSPARENT = 'transparent';

export const resolveSeriesColor = (color: ColorSource): string =>
  typeof color === 'string' ? color : color();

/** A bar that closes where it opened counts as rising. */
export const resolveDirectionColor = (
  open: number,
  close: number,
  up: ColorSource,
  down: ColorSource,
): string => resolveSeriesColor(close >= open ? up : down);

const RGB = /^rgba?\(\s*([\d.]+)\s*,\s*([\d.]+)\s*,\s*([\d.]+)/i;
const HEX = /^#([\da-f]{2})([\da-f]{2})([\da-f]{2})$/i;

/** For the plain colours of a chart's theme; others stay as they are. */
export function withCssAlpha(color: string, alpha: number): string {
  const text = color.trim();
  const rgb = RGB.exec(text);
  if (rgb) return `rgba(${rgb[1]}, ${rgb[2]}, ${rgb[3]}, ${alpha})`;
  const hex = HEX.exec(text);
  if (!hex) return color;
  const [red, green, blue] = hex.slice(1).map((part) => Number.parseInt(part, 16));
  return `rgba(${red}, ${green}, ${blue}, ${alpha})`;
}

const LEAST_CONTRAST = 4.2;
const DARK_TEXT = '#0b0e14';
const texts = new Map<string, string>();

/** The text colour for a filled ground: the wished one, unless nobody could read it there. */
export function readableOn(ground: string, wished: string): string {
  const key = `${ground}|${wished}`;
  let text = texts.get(key);
  if (text === undefined) {
    const contrast = (color: string) => wcagContrast(ground, color);
    text = contrast(wished) >= LEAST_CONTRAST || contrast(wished) >= contrast(DARK_TEXT) ? wished : DARK_TEXT;
    texts.set(key, text);
  }
  return text;
}
