/** Far below any price step. */
const TICK_SPAN_EPSILON = 1e-9;
const MOST_DIVIDERS = 100;

const isPowerOfTen = (value: number) => /^10*$/.test(String(value));

/** How one price unit falls apart into price steps: by factors that keep its parts round. */
function fractionalDividersOf(base: number): number[] {
  if (base < 1 || isPowerOfTen(base)) return [2, 2.5, 2];
  const dividers: number[] = [];
  let rest = base;
  while (rest !== 1) {
    if (rest % 2 === 0) {
      dividers.push(2);
      rest /= 2;
    } else if (rest % 5 === 0) {
      dividers.push(2, 2.5);
      rest /= 5;
    } else {
      throw new RangeError(`Unexpected price tick base: ${base}`);
    }
    if (dividers.length > MOST_DIVIDERS) {
      throw new RangeError(`Price tick base produced too many fractional dividers: ${base}`);
    }
  }
  return dividers;
}

/** Divides on, by factors that take turns, while marks may lie closer still. */
function divided(start: number, dividers: readonly number[], maxTickSpan: number, least: number): number {
  let span = start;
  for (let at = 0; span > least + TICK_SPAN_EPSILON; at++) {
    const divider = dividers[at % dividers.length] as number;
    if (span < maxTickSpan * divider - TICK_SPAN_EPSILON) break;
    span /= divider;
  }
  return Math.max(span, least);
}

/** Looks for the distance of an axis' marks: round, and as small as they may lie. */
class PriceTickSpanCalculator {
  readonly #base: number;
  readonly #integralDividers: readonly number[];
  readonly #fractionalDividers: readonly number[];

  constructor(base: number, integralDividers: readonly number[]) {
    this.#base = base;
    this.#integralDividers = integralDividers;
    this.#fractionalDividers = fractionalDividersOf(base);
  }

  tickSpan(high: number, low: number, maxTickSpan: number): number {
    const start = 10 ** Math.max(0, Math.ceil(Math.log10(high - low)));
    const smallest = this.#base === 0 ? 0 : 1 / this.#base;
    const whole = divided(start, this.#integralDividers, maxTickSpan, Math.max(1, smallest));
    if (whole > 1 + TICK_SPAN_EPSILON) return whole;
    return divided(1, this.#fractionalDividers, maxTickSpan, smallest);
  }
}

const INTEGRAL_CYCLES = [
  [2, 2.5, 2],
  [2, 2, 2.5],
  [2.5, 2, 2],
];

export function selectPriceTickSpan(high: number, low: number, maxTickSpan: number, base: number): number {
  const spans = INTEGRAL_CYCLES.map((cycle) =>
    new PriceTickSpanCalculator(base, cycle).tickSpan(high, low, maxTickSpan),
  );
  return Math.min(...spans);
}
