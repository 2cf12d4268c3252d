import { clamp } from '@/shared-core/format/numbers';
import type { PriceFormatOptions, PriceFormatter, PriceScaleMode } from '../contract';
import { FixedPriceFormatter, requireFinitePrice } from './fixed-price-formatter';
import { MAX_PRECISION } from './precision';

/** The step that the options name; that of the last decimal when they name decimals only. */
function minMoveOf({ minMove, precision }: PriceFormatOptions): number | undefined {
  return minMove ?? (precision === undefined ? undefined : 10 ** -precision);
}

export function createChartPriceFormatter(
  mode: PriceScaleMode,
  options: PriceFormatOptions = {},
): PriceFormatter {
  if (options.formatter) return options.formatter;
  const useGrouping = options.useGrouping === true;
  const minMove = minMoveOf(options);
  if (minMove !== undefined || mode === 'percentage') {
    return new FixedPriceFormatter({
      minMove,
      precision: options.precision,
      useGrouping,
      suffix: mode === 'percentage' ? '%' : '',
    });
  }
  return new Intl.NumberFormat('zh-CN', {
    minimumFractionDigits: 2,
    maximumFractionDigits: 4,
    useGrouping,
    signDisplay: 'negative',
  });
}

/** Writes values of any size. */
export interface PlainFormatter extends PriceFormatter {
  /** With the extent of the axis, as many decimals as its marks need to be told apart. */
  format(value: number, extent?: number): string;
}

/** More marks than an axis ever has. */
const MOST_MARKS = 30;

const decimalsIn = (extent: number, least: number) =>
  clamp(Math.ceil(Math.log10(MOST_MARKS / extent)), least, MAX_PRECISION);

/** For scales whose values may be of any size: volumes, indicators. Ten thousand reads "1万". */
export function createIndependentScaleFormatter(): PlainFormatter {
  const formats = new Map<string, Intl.NumberFormat>();
  const formatOf = (notation: 'standard' | 'compact', maximumFractionDigits: number) => {
    const key = `${notation} ${maximumFractionDigits}`;
    const known = formats.get(key);
    if (known) return known;
    const made = new Intl.NumberFormat('zh-CN', {
      notation,
      maximumFractionDigits,
      useGrouping: false,
      signDisplay: 'negative',
    });
    formats.set(key, made);
    return made;
  };
  return {
    format(value, extent = Number.POSITIVE_INFINITY) {
      requireFinitePrice(value);
      const size = Math.abs(value);
      if (size < 1000) return formatOf('standard', decimalsIn(extent, 2)).format(value);
      const unit = size >= 1e8 ? 1e8 : size >= 1e4 ? 1e4 : 1;
      return formatOf('compact', decimalsIn(extent / unit, 1)).format(value);
    },
  };
}

/**
 * How many price steps a price unit has, for the marks of an axis: 100 for a step of 0.01, 0.2 for a step of 5.
 * 0 when the step is not known, or is not made of the factors 2 and 5.
 */
export function tickMarkBaseFromFormatOptions(options: PriceFormatOptions = {}): number {
  const minMove = minMoveOf(options);
  if (minMove === undefined) return 0;
  const ratio = Math.max(minMove, 1 / minMove);
  const whole = Math.round(ratio);
  if (Math.abs(ratio - whole) > 1e-9 * whole) return 0;
  let rest = whole;
  while (rest % 2 === 0) rest /= 2;
  while (rest % 5 === 0) rest /= 5;
  if (rest !== 1) return 0;
  return minMove > 1 ? 1 / whole : whole;
}
