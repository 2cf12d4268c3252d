import type { PriceMode } from '@/ctp-trading/records/conditional-order';
import { roundPriceToTick } from '@/shared-core/format/prices';
import type { OrderSide } from '@/strategy-core/legs/leg-types';
import { resolveTopOrderPrice } from '../../shared/order-tickets/prices/price-modes';
import {
  isCombination,
  isLadderQuotePrice,
  readTopOfBook,
} from '../../shared/order-tickets/prices/quoted-price';
import { isManualLadderOrderPrice } from '../../shared/trading/instruments/ladder-prices';
import type { CombinationQuote } from '../../shared/trading/instruments/synthetic-quote';

interface QuickPriceQuestion {
  /** The price that the user has set; none follows the other side of the market. */
  readonly manualPrice: number | undefined;
  readonly market: CombinationQuote | undefined;
  readonly tick: number;
  readonly productClass: string;
}

/** The price at which a quick order goes out; undefined when there is none to be had. */
export function resolveQuickPrice(
  side: OrderSide,
  { manualPrice, market, tick, productClass }: QuickPriceQuestion,
): { readonly price: number; readonly priceMode?: PriceMode } | undefined {
  if (manualPrice !== undefined) {
    return isManualLadderOrderPrice(manualPrice, tick, productClass) ? { price: manualPrice } : undefined;
  }
  if (!market) return undefined;
  const volume = side === 'buy' ? market.askVolume1 : market.bidVolume1;
  // A combination's last price may be days old.
  if (isCombination(productClass) && !((volume ?? 0) > 0)) return undefined;
  const price = resolveTopOrderPrice(side, 'opponent', market, tick, productClass);
  return isLadderQuotePrice(price, productClass) ? { price, priceMode: 'opponent' } : undefined;
}

/** The first step takes the best price over, each further one moves it by a tick. */
export function stepManualPrice(
  direction: 1 | -1,
  { manualPrice, market, tick, productClass }: QuickPriceQuestion,
): number | undefined {
  if (!market) return undefined;
  const { bid, ask } = readTopOfBook(market, productClass);
  const base = manualPrice ?? (direction > 0 ? ask : bid);
  if (!isLadderQuotePrice(base, productClass)) return undefined;
  return roundPriceToTick(manualPrice === undefined ? base : base + direction * tick, tick);
}
