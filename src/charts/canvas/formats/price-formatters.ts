import type { PriceFormatOptions, PriceFormatter, PriceScaleMode } from '../contract';
import { FixedPriceFormatter, requireFinitePrice } from './fixed-price-formatter';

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

/** For scales whose values may be of any size: volumes, indicators. Ten thousand reads "1万". */
export function createIndependentScaleFormatter(): PriceFormatter {
  const small = new Intl.NumberFormat('zh-CN', {
    maximumFractionDigits: 2,
    useGrouping: false,
    signDisplay: 'negative',
  });
  const large = new Intl.NumberFormat('zh-CN', {
    notation: 'compact',
    maximumFractionDigits: 1,
    useGrouping: false,
  });
  return {
    format(value) {
      requireFinitePrice(value);
      return (Math.abs(value) >= 1000 ? large : small).format(value);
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
