import { PRODUCT_CLASS } from '@/ctp-trading/records/catalog';
import { isTradableSpreadQuotePrice } from '@/shared-core/format/prices';
import type { MarketDataBus } from '../quotes/market-data-bus';
import type { CombinationLegs } from './combination-legs';
import {
  type CombinationQuote,
  hasBook,
  withoutMissingPrices,
  withSyntheticCombinationQuote,
} from './synthetic-quote';

/** A combination's own book counts as live for so long after its last tick. */
export const COMBINATION_BOOK_STALE_MS = 5000;

export const emptyCombinationQuote = (instrumentId: string): CombinationQuote => ({ instrumentId });

export function hasDisplayableSpreadQuote({ lastPrice, bidPrice1, askPrice1 }: CombinationQuote): boolean {
  return [lastPrice, bidPrice1, askPrice1].some(isTradableSpreadQuotePrice);
}

/** What to show of an instrument: of a combination that is quiet itself, what its legs make of it. */
export function readCombinationDisplayQuote(
  bus: Pick<MarketDataBus, 'getLatest' | 'getQuoteState'>,
  comboId: string,
  legs: CombinationLegs | undefined,
  productClass: string,
  now = Date.now(),
): CombinationQuote | undefined {
  const own = bus.getLatest(comboId);
  if (productClass !== PRODUCT_CLASS.combination) return own;
  if (!legs) return own && withoutMissingPrices(own);
  const options = { now, staleAfterMs: COMBINATION_BOOK_STALE_MS };
  const isLive = bus.getQuoteState(comboId, true, options).status === 'ready';
  const display = withSyntheticCombinationQuote(
    own ?? emptyCombinationQuote(comboId),
    bus.getLatest(legs.leg1InstrumentId),
    bus.getLatest(legs.leg2InstrumentId),
    !isLive || !hasBook(own),
  );
  return display && hasDisplayableSpreadQuote(display) ? display : undefined;
}
