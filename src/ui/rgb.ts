/** From 0 to 255 each. */
export type Rgb = readonly [red: number, green: number, blue: number];

/** A ground, and the ink that can be read on it. */
export interface CellLook {
  readonly backgroundColor: string;
  readonly color: string;
}

export const fromHex = (color: string): Rgb => {
  const channel = (at: number) => Number.parseInt(color.slice(at, at + 2), 16);
  return [channel(1), channel(3), channel(5)];
};

export function fromHsl(hue: number, saturation: number, lightness: number): Rgb {
  const spread = saturation * Math.min(lightness, 1 - lightness);
  const channel = (offset: number) => {
    const at = (offset + hue / 30) % 12;
    return 255 * (lightness - spread * Math.max(-1, Math.min(at - 3, 9 - at, 1)));
  };
  return [channel(0), channel(8), channel(4)];
}

export function mix([red, green, blue]: Rgb, to: Rgb, part: number): Rgb {
  const between = (from: number, end: number) => from + (end - from) * part;
  return [between(red, to[0]), between(green, to[1]), between(blue, to[2])];
}

const rounded = ([red, green, blue]: Rgb): Rgb => [Math.round(red), Math.round(green), Math.round(blue)];

export const toCss = (color: Rgb, opacity = 1): string =>
  `rgb(${rounded(color).join(' ')}${opacity < 1 ? ` / ${opacity}` : ''})`;

/** As the eye takes it, from 0 to 1. */
export function luminance([red, green, blue]: Rgb): number {
  const linear = (value: number) =>
    value <= 10.3 ? value / 255 / 12.92 : ((value / 255 + 0.055) / 1.055) ** 2.4;
  return 0.2126 * linear(red) + 0.7152 * linear(green) + 0.0722 * linear(blue);
}

const contrast = (a: number, b: number) => (Math.max(a, b) + 0.05) / (Math.min(a, b) + 0.05);

/** Small figures need as much. */
const READABLE = 4.5;
const WHITE: Rgb = [255, 255, 255];
const BLACK: Rgb = [0, 0, 0];

/** A ground with the ink that can be read on it: the theme's own where that will do. */
export function withInk(ground: Rgb, own: Rgb): CellLook {
  const light = luminance(rounded(ground));
  const ink = [own, WHITE].find((color) => contrast(luminance(color), light) >= READABLE);
  return { backgroundColor: toCss(ground), color: toCss(ink ?? BLACK) };
}
