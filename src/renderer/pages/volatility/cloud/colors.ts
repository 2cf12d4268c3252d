import { clamp } from '@/shared-core/format/numbers';
import { type CellLook, fromHex, fromHsl, luminance, mix, type Rgb, toCss, withInk } from '@/ui/rgb';

/** "diff" shows what changed since yesterday, "tday" today's volatilities. */
export type VolatilityDataType = 'diff' | 'tday';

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

/** So many points make the full colour. */
const FULL_POINTS = 5;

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
    colors.foreground,
  );
}

const FULL_CHANGE = 0.05;

/** A product on the small map by its change, a fraction. */
export function getCtnColor(ctn: number | null, colors: CloudColors): CellLook {
  if (!ctn) return withInk(colors.muted, colors.foreground);
  const [least, most] = ctn > 0 ? colors.mapRise : colors.mapFall;
  return withInk(mix(least, most, Math.min(Math.abs(ctn) / FULL_CHANGE, 1)), colors.foreground);
}

/** Red above 0 and green below; a little of the foreground makes small figures readable on a light ground. */
export function getSignColor(value: number, { redText, greenText, foreground }: CloudColors): string {
  if (value === 0) return toCss(foreground);
  return toCss(mix(value > 0 ? redText : greenText, foreground, 0.2));
}

const BORDER_WIDTH_MAX = 4;

/** Around a volatility that is moving: blue when it rises. */
export function getCellBorderStyle(speed: number | null | undefined, colors: CloudColors): Frame | undefined {
  if (!speed || Math.abs(speed) < 0.1) return undefined;
  const width = Math.min(BORDER_WIDTH_MAX, Math.abs(speed) / 0.1);
  const opacity = colors.isDark ? 0.25 + (0.4 * width) / BORDER_WIDTH_MAX : 1;
  return { width, color: toCss(speed > 0 ? colors.blueFrame : colors.redFrame, opacity) };
}

/** Around a price that is moving: red when it rises. */
export function getCtnBorderStyle(momentum: number | null, colors: CloudColors): Frame | undefined {
  if (!momentum) return undefined;
  const width = Math.min(BORDER_WIDTH_MAX, Math.abs(momentum * 10));
  return { width, color: toCss(momentum > 0 ? colors.redFrame : colors.blueFrame) };
}
