import type { PriceFormatOptions, PriceFormatter } from '../contract';
import { inferPrecision, validatePrecision } from './precision';

type FixedPriceFormat = Omit<PriceFormatOptions, 'formatter'> & { suffix?: string };

export function requireFinitePrice(value: number): void {
  if (!Number.isFinite(value)) throw new RangeError('Formatted price value must be finite');
}

/** Shows a price as the nearest multiple of its step, halves away from zero. */
export class FixedPriceFormatter implements PriceFormatter {
  readonly #minMove: number;
  readonly #numbers: Intl.NumberFormat;
  readonly #suffix: string;

  constructor({ minMove = 0.01, precision, useGrouping, suffix = '' }: FixedPriceFormat = {}) {
    if (!Number.isFinite(minMove) || minMove <= 0) {
      throw new RangeError('minMove must be a positive finite number');
    }
    const decimals =
      precision === undefined ? inferPrecision(minMove) : validatePrecision(precision, minMove);
    this.#minMove = minMove;
    this.#suffix = suffix;
    this.#numbers = new Intl.NumberFormat('zh-CN', {
      minimumFractionDigits: decimals,
      maximumFractionDigits: decimals,
      useGrouping: useGrouping === true,
      signDisplay: 'negative',
    });
  }

  format(value: number): string {
    requireFinitePrice(value);
    const steps = Math.abs(value / this.#minMove);
    if (!Number.isFinite(steps)) throw new RangeError('Formatted price value is too large for minMove');
    // 1.005 is stored a little below itself; the allowance lets it round up like the number it stands for.
    const whole = Math.round(steps + 4 * Number.EPSILON * Math.max(1, steps));
    return this.#numbers.format(Math.sign(value) * whole * this.#minMove) + this.#suffix;
  }
}
