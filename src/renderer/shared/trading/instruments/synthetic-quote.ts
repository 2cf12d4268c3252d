import type { MarketTick } from '@/ctp-trading/records/market-tick';
import { isFiniteNumber } from '@/shared-core/format/numbers';
import { isDisplayablePrice, isTradableSpreadQuotePrice } from '@/shared-core/format/prices';

/** A quote without the prices that it lacks: in ticks these read as 0, and a spread may really stand there. */
export type CombinationQuote = Pick<MarketTick, 'instrumentId'> & Partial<MarketTick>;

type Figure = number | null | undefined;

export interface SyntheticSide {
  readonly price: number;
  readonly volume: number;
}

export function positiveQuoteVolume(value: Figure): number {
  return isFiniteNumber(value) && value > 0 ? value : 0;
}

/** What selling the first leg and buying the second would bring. */
export function syntheticCombinationBid(
  leg1BidPrice: Figure,
  leg1BidVolume: Figure,
  leg2AskPrice: Figure,
  leg2AskVolume: Figure,
): SyntheticSide | undefined {
  const price = syntheticCombinationLastPrice(leg1BidPrice, leg2AskPrice);
  const volume = Math.min(positiveQuoteVolume(leg1BidVolume), positiveQuoteVolume(leg2AskVolume));
  return price === undefined ? undefined : { price, volume };
}

/** What buying the first leg and selling the second would cost. */
export function syntheticCombinationAsk(
  leg1AskPrice: Figure,
  leg1AskVolume: Figure,
  leg2BidPrice: Figure,
  leg2BidVolume: Figure,
): SyntheticSide | undefined {
  return syntheticCombinationBid(leg1AskPrice, leg1AskVolume, leg2BidPrice, leg2BidVolume);
}

export function syntheticCombinationLastPrice(leg1Last: Figure, leg2Last: Figure): number | undefined {
  return isDisplayablePrice(leg1Last) && isDisplayablePrice(leg2Last) ? leg1Last - leg2Last : undefined;
}

export function combinationLastPrice(
  comboLast: Figure,
  leg1Last: Figure,
  leg2Last: Figure,
): number | undefined {
  return isTradableSpreadQuotePrice(comboLast)
    ? comboLast
    : syntheticCombinationLastPrice(leg1Last, leg2Last);
}

/** Nobody has dealt or offered where there is no volume, whatever the price says. */
export function withoutMissingPrices(market: CombinationQuote): CombinationQuote {
  const { lastPrice, volume, bidPrice1, bidVolume1, askPrice1, askVolume1 } = market;
  const real = {
    lastPrice: priceOf(lastPrice, volume),
    bidPrice1: priceOf(bidPrice1, bidVolume1),
    askPrice1: priceOf(askPrice1, askVolume1),
  };
  const isWhole =
    real.lastPrice === lastPrice && real.bidPrice1 === bidPrice1 && real.askPrice1 === askPrice1;
  return isWhole ? market : { ...market, ...real };
}

function priceOf(price: Figure, volume: Figure): number | undefined {
  return isTradableSpreadQuotePrice(price) && positiveQuoteVolume(volume) > 0 ? price : undefined;
}

/** One empty side is the market's word; two are no book at all. */
export function hasBook(own: CombinationQuote | undefined): boolean {
  const { bidPrice1, askPrice1 } = own ? withoutMissingPrices(own) : {};
  return bidPrice1 !== undefined || askPrice1 !== undefined;
}

const DEEPER_LEVELS: Partial<MarketTick> = Object.fromEntries(
  [2, 3, 4, 5].flatMap((level) =>
    ['bidPrice', 'bidVolume', 'askPrice', 'askVolume'].map((field) => [field + level, undefined]),
  ),
);

/**
 * Completes a combination's quote from those of its legs: the last price always, the book on demand. A quote that
 * needs nothing comes back as the same record.
 */
export function withSyntheticCombinationQuote(
  market: CombinationQuote | undefined,
  leg1: MarketTick | undefined,
  leg2: MarketTick | undefined,
  useLegBook = false,
): CombinationQuote | undefined {
  if (!market) return undefined;
  const own = withoutMissingPrices(market);
  const lastPrice = combinationLastPrice(own.lastPrice, leg1?.lastPrice, leg2?.lastPrice);
  const bid = useLegBook
    ? syntheticCombinationBid(leg1?.bidPrice1, leg1?.bidVolume1, leg2?.askPrice1, leg2?.askVolume1)
    : undefined;
  const ask = useLegBook
    ? syntheticCombinationAsk(leg1?.askPrice1, leg1?.askVolume1, leg2?.bidPrice1, leg2?.bidVolume1)
    : undefined;
  if (!bid && !ask) return lastPrice === own.lastPrice ? own : { ...own, lastPrice };
  return {
    ...own,
    ...DEEPER_LEVELS,
    lastPrice,
    ...(bid && { bidPrice1: bid.price, bidVolume1: bid.volume }),
    ...(ask && { askPrice1: ask.price, askVolume1: ask.volume }),
  };
}
