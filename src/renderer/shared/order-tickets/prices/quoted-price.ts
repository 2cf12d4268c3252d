import { PRODUCT_CLASS } from '@/ctp-trading/records/catalog';
import type { CombinationQuote } from '../../trading/instruments/synthetic-quote';
import { isUsablePrice } from '../../trading/quotes/usable-price';

type Book = CombinationQuote | undefined;

export const isCombination = (productClass?: string) => productClass === PRODUCT_CLASS.combination;

/** How a missing price is written: 0 is one for a combination. */
export const noPriceOf = (productClass?: string): number => (isCombination(productClass) ? Number.NaN : 0);

/** A price that an order can take over. */
export const isLadderQuotePrice = (
  price: number | null | undefined,
  productClass?: string,
): price is number => isUsablePrice(price, isCombination(productClass));

/** A price with lots behind it: in ticks a missing one reads as 0, and a combination may really stand there. */
const readPrice = (price: number | undefined, volume = 0, productClass?: string) =>
  isLadderQuotePrice(price, productClass) && (price !== 0 || volume > 0) ? price : undefined;

/**
 * The prices of the first level and the last one, as far as there are any. A combination that has not traded today may
 * have its last price from its legs: its quote says nothing where there is none.
 */
export const readTopOfBook = (market: Book, productClass?: string) => ({
  last: isLadderQuotePrice(market?.lastPrice, productClass) ? market?.lastPrice : undefined,
  bid: readPrice(market?.bidPrice1, market?.bidVolume1, productClass),
  ask: readPrice(market?.askPrice1, market?.askVolume1, productClass),
});

export type BookSide = 'bid' | 'ask';
type BookLevel = 1 | 2 | 3 | 4 | 5;

export const depthQuote = (market: CombinationQuote, side: BookSide, level: BookLevel) => ({
  price: market[`${side}Price${level}`],
  volume: market[`${side}Volume${level}`],
});

export interface DepthLevel {
  readonly label: string;
  readonly price: number;
  readonly volume: number;
}

const DEPTH_LABELS = ['一', '二', '三', '四', '五'];
const LEVELS = [1, 2, 3, 4, 5] as const;

/** The book from the best price outwards, up to the first level that is missing. */
export function ladderDepthLevels(
  market: CombinationQuote,
  side: BookSide,
  productClass?: string,
): readonly DepthLevel[] {
  const levels: DepthLevel[] = [];
  for (const level of LEVELS) {
    const { price, volume = 0 } = depthQuote(market, side, level);
    const real = readPrice(price, volume, productClass);
    if (real === undefined) break;
    levels.push({ label: DEPTH_LABELS[level - 1] ?? '', price: real, volume });
  }
  return levels;
}
