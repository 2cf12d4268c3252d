import { clamp } from '@/shared-core/format/numbers';

/** "diff" shows what changed since yesterday, "tday" today's volatilities. */
export type VolatilityDataType = 'diff' | 'tday';

type Rgb = readonly [red: number, green: number, blue: number];

/** A ground, and the ink that can be read on it. */
export interface CellLook {
  readonly backgroundColor: string;
  readonly color: string;
}

export interface Frame {
  readonly width: number;
  readonly color: string;
}

/** What the theme gives to mix from; read once for thousands of cells, which stand on a canvas. */
export interface CloudColors {
  readonly isDark: boolean;
  readonly ground: Rgb;
  readonly muted: Rgb;
  readonly foreground: Rgb;
  readonly rise: Rgb;
  readonly fall: Rgb;
  /** A product on the small map, from no change to the largest. */
  readonly mapRise: readonly [Rgb, Rgb];
  readonly mapFall: readonly [Rgb, Rgb];
  readonly redText: Rgb;
  readonly greenText: Rgb;
  readonly redFrame: Rgb;
  readonly blueFrame: Rgb;
  /** For months whose fit does not follow the market, and volatilities that are none. */
  readonly disabled: CellLook;
  readonly quietText: string;
}

const fromHex = (color: string): Rgb => {
  const channel = (at: number) => Number.parseInt(color.slice(at, at + 2), 16);
  return [channel(1), channel(3), channel(5)];
};

/** `read` gives the value of a style variable as #rrggbb. */
export function readCloudColors(read: (variable: string) => string): CloudColors {
  const color = (name: string) => fromHex(read(name));
  const [ground, foreground] = [color('--card'), color('--foreground')];
  return {
    isDark: luminance(ground) < luminance(foreground),
    ground,
    foreground,
    muted: color('--muted'),
    rise: color('--cloud-rise'),
    fall: color('--cloud-fall'),
    mapRise: [color('--cloud-map-rise'), color('--cloud-map-rise-most')],
    mapFall: [color('--cloud-map-fall'), color('--cloud-map-fall-most')],
    redText: color('--zent-red'),
    greenText: color('--zent-green'),
    redFrame: color('--zent-border-red'),
    blueFrame: color('--zent-border-blue'),
    disabled: { backgroundColor: read('--zent-bg-disabled'), color: read('--muted-foreground') },
    quietText: read('--muted-foreground'),
  };
}

/** As the eye takes it, from 0 to 1. */
function luminance(color: Rgb): number {
  const [red, green, blue] = color.map((value) => {
    const part = value / 255;
    return part <= 0.04045 ? part / 12.92 : ((part + 0.055) / 1.055) ** 2.4;
  }) as unknown as Rgb;
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue;
}

const contrast = (a: number, b: number) => (Math.max(a, b) + 0.05) / (Math.min(a, b) + 0.05);

/** Small figures need as much. */
const READABLE = 4.5;
const WHITE: Rgb = [255, 255, 255];
const BLACK: Rgb = [0, 0, 0];

const toCss = (color: Rgb) => `rgb(${color.join(' ')})`;
const mix = (from: Rgb, to: Rgb, part: number) =>
  from.map((value, channel) => value + ((to[channel] ?? 0) - value) * part) as unknown as Rgb;

/** A ground with the ink that can be read on it: the theme's own where it will do. */
function withInk(mixed: Rgb, { foreground }: CloudColors): CellLook {
  const background = mixed.map(Math.round) as unknown as Rgb;
  const light = luminance(background);
  const ink = [foreground, WHITE].find((color) => contrast(luminance(color), light) >= READABLE);
  return { backgroundColor: toCss(background), color: toCss(ink ?? BLACK) };
}

/** So many points make the full colour. */
const FULL_POINTS = 5;

function fromHsl(hue: number, saturation: number, lightness: number): Rgb {
  const spread = saturation * Math.min(lightness, 1 - lightness);
  const channel = (offset: number) => {
    const at = (offset + hue / 30) % 12;
    return 255 * (lightness - spread * Math.max(-1, Math.min(at - 3, 9 - at, 1)));
  };
  return [channel(0), channel(8), channel(4)];
}

/** Yellow at the product's average, red above it and green below. */
function getCellColorTday(value: number, average: number): Rgb {
  const deviation = clamp((value - average) / FULL_POINTS, -1, 1);
  return fromHsl(60 - 60 * deviation, 0.85, 0.38 + 0.14 * (1 - Math.abs(deviation)));
}

export function diffOpacity(value: number, isDark: boolean): number {
  const size = Math.abs(value) / FULL_POINTS;
  return isDark ? 0.18 + 0.37 * Math.min(size, 1) ** 0.7 : clamp(size, 0.1, 0.9);
}

function getCellColorDiff(value: number, { isDark, ground, muted, rise, fall }: CloudColors): Rgb {
  return value === 0 ? muted : mix(ground, value > 0 ? rise : fall, diffOpacity(value, isDark));
}

export function getCellColor(
  value: number | null | undefined,
  type: VolatilityDataType,
  average: number,
  isReady: boolean,
  colors: CloudColors,
): CellLook {
  if (!isReady || value === null || value === undefined) return colors.disabled;
  return withInk(
    type === 'tday' ? getCellColorTday(value, average) : getCellColorDiff(value, colors),
    colors,
  );
}

const FULL_CHANGE = 0.05;

/** A product on the small map by its change, a fraction. */
export function getCtnColor(ctn: number | null, colors: CloudColors): CellLook {
  if (!ctn) return withInk(colors.muted, colors);
  const [least, most] = ctn > 0 ? colors.mapRise : colors.mapFall;
  return withInk(mix(least, most, Math.min(Math.abs(ctn) / FULL_CHANGE, 1)), colors);
}

/** Red above 0 and green below; a little of the foreground makes small figures readable on a light ground. */
export function getSignColor(value: number, { redText, greenText, foreground }: CloudColors): string {
  if (value === 0) return toCss(foreground);
  return toCss(mix(value > 0 ? redText : greenText, foreground, 0.2).map(Math.round) as unknown as Rgb);
}

const BORDER_WIDTH_MAX = 4;

/** Around a volatility that is moving: blue when it rises. */
export function getCellBorder(speed: number | null | undefined, colors: CloudColors): Frame | undefined {
  if (!speed || Math.abs(speed) < 0.1) return undefined;
  const width = Math.min(BORDER_WIDTH_MAX, Math.abs(speed) / 0.1);
  const color = (speed > 0 ? colors.blueFrame : colors.redFrame).join(' ');
  return { width, color: `rgb(${color} / ${colors.isDark ? 0.25 + (0.4 * width) / BORDER_WIDTH_MAX : 1})` };
}

/** Around a price that is moving: red when it rises. */
export function getCtnBorder(momentum: number | null, colors: CloudColors): Frame | undefined {
  if (!momentum) return undefined;
  const width = Math.min(BORDER_WIDTH_MAX, Math.abs(momentum * 10));
  return { width, color: toCss(momentum > 0 ? colors.redFrame : colors.blueFrame) };
}
