import { Sentiment } from '@/strategy-core/definitions/categories';

interface RangeInputs {
  series: { readonly impliedMove: number };
  underlyingInstrument: { readonly quote: { readonly last: number } };
  sentiment: Sentiment;
  targetPrice: number;
  breakevens: readonly number[];
}

const LEAST_RANGE = 0.01;

/** Half the width of a card's chart, as a share of the price: with the target, a break-even and the usual moves. */
export function calculateInlineRange(inputs: RangeInputs): number {
  const { series, underlyingInstrument, sentiment, targetPrice, breakevens } = inputs;
  const { last } = underlyingInstrument.quote;
  if (!last || !targetPrice) return LEAST_RANGE;
  const target = sentiment === Sentiment.Directional ? last + targetPrice : targetPrice;
  const [breakeven = last] = breakevens;
  const distance = Math.max(Math.abs(last - target), Math.abs(last - breakeven));
  return Math.max(Math.max(1.2 * distance, 2.5 * series.impliedMove) / last, LEAST_RANGE);
}
