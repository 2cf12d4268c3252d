/** The ends of an axis. */
export type Domain = readonly [min: number, max: number];

/** Price and volatility lie above, open interest and lots below them. */
const UPPER_BAND_HEIGHT_RATIO = 0.8;
const UPPER_BAND_TOP_PADDING_RATIO = 0.1;
const LOWER_BAND_HEIGHT_RATIO = 0.3;
const BAR_HEIGHT_RATIO = 0.25;

const UNKNOWN: Domain = [0, 1];

/**
 * Without any known value the result stays [Infinity, -Infinity], which both band resolvers turn
 * into UNKNOWN.
 */
export function extentOf(values: readonly (number | null)[]): Domain {
  let [min, max] = [Number.POSITIVE_INFINITY, Number.NEGATIVE_INFINITY];
  for (const value of values) {
    if (value === null) continue;
    if (value < min) min = value;
    if (value > max) max = value;
  }
  return [min, max];
}

/** What a line of equal values is given for its height. */
const flatHeight = (value: number) => Math.max(1, Math.abs(value) * 0.05);

export function resolveUpperBandDomain([min, max]: Domain): Domain {
  if (!Number.isFinite(min) || !Number.isFinite(max)) return UNKNOWN;
  const isFlat = min === max;
  const height = isFlat ? flatHeight(min) : max - min;
  const margin = isFlat ? height / 2 : 0;
  // The values take 0.7 of the axis, between 0.2 and 0.9 of its height: [100, 200] gives a whole
  // of about 142.9 and the domain [71.4, 214.3]. A flat line lies midway, at 0.55.
  const whole = height / (UPPER_BAND_HEIGHT_RATIO - UPPER_BAND_TOP_PADDING_RATIO);
  return [
    min - margin - whole * (1 - UPPER_BAND_HEIGHT_RATIO),
    max + margin + whole * UPPER_BAND_TOP_PADDING_RATIO,
  ];
}

export function resolveLowerBandDomain([min, max]: Domain): Domain {
  if (!Number.isFinite(min) || !Number.isFinite(max)) return UNKNOWN;
  // Empty height over the band, in units of the band's own: 0.7 / 0.3, so [100, 200] ends at about
  // 433.3.
  const above = (1 - LOWER_BAND_HEIGHT_RATIO) / LOWER_BAND_HEIGHT_RATIO;
  if (min !== max) return [min, max + (max - min) * above];
  const height = flatHeight(min);
  return [min - height, max + height * above];
}

/**
 * A highest stack of 50 gives [0, 200]; the floor of 1 keeps the axis from collapsing when there
 * are no lots.
 */
export const resolveBarDomain = (highest: number): Domain => [0, Math.max(1, highest) / BAR_HEIGHT_RATIO];
