import { roundPriceToTick } from '@/shared-core/format/prices';
import {
  type DepthLevel,
  isCombination,
  ladderDepthLevels,
  readTopOfBook,
} from '../../shared/order-tickets/prices/quoted-price';
import type { CombinationQuote } from '../../shared/trading/instruments/synthetic-quote';
import { ladderRowPrice } from './ladder-viewport';

export interface LadderRow {
  readonly price: number;
  /** At the last price. */
  readonly isCurrent: boolean;
  /** At the best bid, at the best ask. */
  readonly isBid: boolean;
  readonly isAsk: boolean;
  readonly canBuyLimit: boolean;
  readonly canSellLimit: boolean;
  /** Volume and place of the level of the book at this price; the first level is 0. */
  readonly buyVolume?: number;
  readonly sellVolume?: number;
  readonly buyDepth?: number;
  readonly sellDepth?: number;
  /** Against the largest volume of the book. */
  readonly buyVolumeRatio: number;
  readonly sellVolumeRatio: number;
}

/** Prices come from arithmetic: they are the same within a millionth of a step. */
const pricesMatch = (one: number, other: number, tick: number): boolean =>
  Math.abs(one - other) <= tick * 1e-6;

/** Where a ladder begins; undefined without a price. */
export function resolveLadderCenterPrice(
  market: CombinationQuote | undefined,
  productClass: string,
): number | undefined {
  const { last, bid, ask } = readTopOfBook(market, productClass);
  // Nobody may have traded a combination today; its book says where it stands.
  if (last !== undefined || !isCombination(productClass)) return last;
  return bid !== undefined && ask !== undefined ? (bid + ask) / 2 : (bid ?? ask);
}

interface LadderRequest {
  centerPrice: number;
  tick: number;
  market: CombinationQuote;
  rowCount: number;
  productClass: string;
}

export function buildLadderRows(request: LadderRequest): readonly LadderRow[] {
  const { market, rowCount, productClass } = request;
  const tick = request.tick > 0 ? request.tick : 1;
  const center = roundPriceToTick(request.centerPrice, tick);
  const bids = ladderDepthLevels(market, 'bid', productClass);
  const asks = ladderDepthLevels(market, 'ask', productClass);
  const largest = Math.max(0, ...[...bids, ...asks].map(({ volume }) => volume));
  const { last } = readTopOfBook(market, productClass);
  const reference = resolveLadderCenterPrice(market, productClass);

  return Array.from({ length: rowCount }, (_, index) => {
    const price = ladderRowPrice(center, tick, rowCount, index);
    const buy = levelAt(bids, price, tick, largest);
    const sell = levelAt(asks, price, tick, largest);
    // Without a price to go by, a click could mean anything.
    const distance =
      reference === undefined || pricesMatch(price, reference, tick) ? 0 : Math.sign(price - reference);
    return {
      price,
      isCurrent: last !== undefined && pricesMatch(price, last, tick),
      isBid: buy.depth === 0,
      isAsk: sell.depth === 0,
      canBuyLimit: reference !== undefined && (distance < 0 || buy.depth === 0),
      canSellLimit: reference !== undefined && (distance > 0 || sell.depth === 0),
      buyVolume: buy.volume,
      sellVolume: sell.volume,
      buyDepth: buy.depth,
      sellDepth: sell.depth,
      buyVolumeRatio: buy.ratio,
      sellVolumeRatio: sell.ratio,
    };
  });
}

function levelAt(levels: readonly DepthLevel[], price: number, tick: number, largest: number) {
  const depth = levels.findIndex((level) => pricesMatch(level.price, price, tick));
  const volume = levels[depth]?.volume;
  if (volume === undefined) return { ratio: 0 };
  return { depth, volume, ratio: largest > 0 ? volume / largest : 0 };
}
