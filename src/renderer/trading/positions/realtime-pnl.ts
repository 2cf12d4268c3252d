import { type Instrument, PRODUCT_CLASS, type Product } from '@/ctp-trading/records/catalog';
import type { MarketTick } from '@/ctp-trading/records/market-tick';
import { type Position, positionKey } from '@/ctp-trading/records/position';
import type { TradingStatePatch } from '@/ctp-trading/state/trading-state';
import { indexInstruments, indexProducts } from '@/shared-core/instruments/catalogue-index';
import { getProductFromInstrument } from '@/shared-core/instruments/instrument-id';
import type { MarketDataBatch } from '../quotes/market-data-bus';
import { isUsablePrice } from '../quotes/usable-price';
import { pickVolumeMultiple } from './volume-multiple';

export interface PositionRealtimePnl {
  /** Against the last settlement; the gateway's own figure as long as there is no price. */
  readonly positionProfit: number;
  /** Against the opening price. */
  readonly floatingProfit: number | null;
  /** What closing against the book would bring, against the opening price. */
  readonly counterProfit: number | null;
  /** Without sign, whichever side the position is on. */
  readonly positionMarketValue: number | null;
  /** The floating profit as a part of what opening cost. */
  readonly floatingRatio: number | null;
}

type HeldPosition = Pick<
  Position,
  'instrumentId' | 'position' | 'positionCost' | 'openCost' | 'positionProfit'
> & {
  readonly posDirection: string;
};
type QuotedPrices = Pick<MarketTick, 'lastPrice' | 'bidPrice1' | 'askPrice1'>;
type InstrumentFields = Pick<Instrument, 'instrumentId' | 'volumeMultiple'> & {
  readonly productClass?: string;
};
type ProductFields = Pick<Product, 'productId' | 'volumeMultiple'>;

export function calcPositionRealtimePnl(
  position: HeldPosition,
  marketData: Readonly<Record<string, QuotedPrices | undefined>>,
  instruments: readonly InstrumentFields[],
  products: readonly ProductFields[],
): PositionRealtimePnl {
  const { instrumentId } = position;
  return valuePosition(
    position,
    marketData[instrumentId],
    indexInstruments(instruments).get(instrumentId),
    indexProducts(products).get(getProductFromInstrument(instrumentId)),
  );
}

function valuePosition(
  position: HeldPosition,
  quote: QuotedPrices | undefined,
  instrument: InstrumentFields | undefined,
  product: ProductFields | undefined,
): PositionRealtimePnl {
  const { openCost, positionCost } = position;
  const isSpread = instrument?.productClass === PRODUCT_CLASS.combination;
  const size = position.position * pickVolumeMultiple(instrument, product);
  const isShort = position.posDirection.toUpperCase() === 'SHORT';

  const valueAt = (price: number | undefined) => (isUsablePrice(price, isSpread) ? price * size : null);
  const profitOver = (cost: number, value: number | null) =>
    value === null || !(cost > 0) ? null : isShort ? cost - value : value - cost;

  const positionMarketValue = valueAt(quote?.lastPrice);
  const floatingProfit = profitOver(openCost, positionMarketValue);
  return {
    positionProfit: profitOver(positionCost, positionMarketValue) ?? position.positionProfit,
    floatingProfit,
    counterProfit: profitOver(openCost, valueAt(isShort ? quote?.askPrice1 : quote?.bidPrice1)),
    positionMarketValue,
    floatingRatio: floatingProfit === null ? null : floatingProfit / openCost,
  };
}

/** The last result of every position held, so that cells whose figures stand draw nothing. */
const realtimePnlCache = new Map<string, { readonly key: string; readonly result: PositionRealtimePnl }>();

export function cachedPositionRealtimePnl(
  position: HeldPosition & Pick<Position, 'hedgeFlag'>,
  marketData: Readonly<Record<string, QuotedPrices | undefined>>,
  instrumentsById: ReadonlyMap<string, InstrumentFields>,
  productsById: ReadonlyMap<string, ProductFields>,
): PositionRealtimePnl {
  const { instrumentId, posDirection, hedgeFlag } = position;
  const quote = marketData[instrumentId];
  const instrument = instrumentsById.get(instrumentId);
  const product = productsById.get(getProductFromInstrument(instrumentId));
  const key = [
    position.position,
    position.positionCost,
    position.openCost,
    position.positionProfit,
    pickVolumeMultiple(instrument, product),
    quote?.lastPrice,
    quote?.bidPrice1,
    quote?.askPrice1,
  ].join('|');
  const identity = positionKey(instrumentId, posDirection, hedgeFlag);
  const known = realtimePnlCache.get(identity);
  if (known?.key === key) return known.result;
  const result = valuePosition(position, quote, instrument, product);
  realtimePnlCache.set(identity, { key, result });
  return result;
}

/**
 * What all positions together have gained or lost since they were opened. Nothing as long as one of them cannot be
 * valued: a sum without it would look like the account's.
 */
export function calcRealtimeFloatingProfitTotal(
  positions: readonly (HeldPosition & Pick<Position, 'hedgeFlag'>)[],
  quotes: MarketDataBatch,
  instruments: readonly InstrumentFields[],
  products: readonly ProductFields[],
): number | null {
  let total = 0;
  for (const position of positions) {
    if (position.position <= 0) continue;
    const { instrumentId } = position;
    const { floatingProfit } = cachedPositionRealtimePnl(
      position,
      { [instrumentId]: quotes.get(instrumentId) },
      indexInstruments(instruments),
      indexProducts(products),
    );
    if (floatingProfit === null) return null;
    total += floatingProfit;
  }
  return total;
}

/** Another login, or none: the positions remembered are held no longer. */
export function shouldClearPositionRealtimePnlCache(patch: TradingStatePatch): boolean {
  return patch.isLoggedIn !== undefined;
}

export function clearPositionRealtimePnlCache(): void {
  realtimePnlCache.clear();
}
