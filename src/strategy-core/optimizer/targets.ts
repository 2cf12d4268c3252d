import { Sentiment } from '../definitions/categories';
import type { Equity } from '../instruments/equity';
import type { OptionSeries } from '../instruments/option-series';

/** The price that a view of the market aims at; for a large move either way, how large. */
export function sentimentToTarget(underlying: Equity, sentiment: Sentiment, series: OptionSeries): number {
  const { last } = underlying.quote;
  const move = series.impliedMove;
  switch (sentiment) {
    case Sentiment.Neutral:
      return last;
    case Sentiment.Bearish:
      return Math.max(last - move, 0.25 * last);
    case Sentiment.VeryBearish:
      return Math.max(last - 2 * move, 0.1 * last);
    case Sentiment.Bullish:
      return last + move;
    case Sentiment.VeryBullish:
      return last + 2 * move;
    case Sentiment.Directional:
      return move;
    default:
      throw new Error('Invalid sentiment');
  }
}

/** The view that a target price stands for; never that of a large move either way. */
export function targetToSentiment(underlying: Equity, targetPrice: number, series: OptionSeries): Sentiment {
  const { last } = underlying.quote;
  const move = series.impliedMove;
  if (targetPrice >= last + 2 * move) return Sentiment.VeryBullish;
  if (targetPrice <= Math.max(last - 2 * move, 0.1 * last)) return Sentiment.VeryBearish;
  if (targetPrice >= last + 0.1 * move) return Sentiment.Bullish;
  if (targetPrice <= Math.max(last - 0.1 * move, 0.25 * last)) return Sentiment.Bearish;
  return Sentiment.Neutral;
}
