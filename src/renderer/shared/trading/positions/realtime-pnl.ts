import { type Instrument, PRODUCT_CLASS, type Product } from '@/ctp-trading/records/catalog';
import type { MarketTick } from '@/ctp-trading/records/market-tick';
import { type Position, positionKey } from '@/ctp-trading/records/position';
import type { TradingStatePatch } from '@/ctp-trading/state/trading-state';
import { indexInstruments, indexProducts } from '@/shared-core/instruments/catalogue-index';
import { getProductFromInstrument } from '@/shared-core/instruments/instrument-id';
import { resolveStandardCombinationLegs } from '../instruments/combination-legs';
import {
  type CombinationQuote,
  hasBook,
  withSyntheticCombinationQuote,
} from '../instruments/synthetic-quote';
import type { MarketDataBatch } from '../quotes/market-data-bus';
import { isUsablePrice } from '../quotes/usable-price';
import { partitionCatalogCombinationPositions } from './combination-positions';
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
type MarketData = Readonly<Record<string, MarketTick | undefined>>;
type InstrumentFields = Pick<Instrument, 'instrumentId' | 'volumeMultiple'> & {
  readonly productClass?: string;
};
type ProductFields = Pick<Product, 'productId' | 'volumeMultiple'>;

export function calcPositionRealtimePnl(
  position: HeldPosition,
  marketData: MarketData,
  instruments: readonly InstrumentFields[],
  products: readonly ProductFields[],
): PositionRealtimePnl {
  const { instrumentId } = position;
  const instrument = indexInstruments(instruments).get(instrumentId);
  return valuePosition(
    position,
    quoteOf(instrumentId, instrument, marketData),
    instrument,
    indexProducts(products).get(getProductFromInstrument(instrumentId)),
  );
}

const isCombination = (instrument: InstrumentFields | undefined) =>
  instrument?.productClass === PRODUCT_CLASS.combination;

/** A combination that nobody trades or offers is worth what its legs are, not 0. */
function quoteOf(
  instrumentId: string,
  instrument: InstrumentFields | undefined,
  marketData: MarketData,
): CombinationQuote | undefined {
  const own = marketData[instrumentId];
  if (!isCombination(instrument)) return own;
  const legs = resolveStandardCombinationLegs(instrumentId);
  const [leg1, leg2] = legs ? [marketData[legs.leg1InstrumentId], marketData[legs.leg2InstrumentId]] : [];
  return withSyntheticCombinationQuote(own ?? { instrumentId }, leg1, leg2, !hasBook(own));
}

function valuePosition(
  position: HeldPosition,
  quote: CombinationQuote | undefined,
  instrument: InstrumentFields | undefined,
  product: ProductFields | undefined,
): PositionRealtimePnl {
  const { openCost, positionCost } = position;
  const isSpread = isCombination(instrument);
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
  marketData: MarketData,
  instrumentsById: ReadonlyMap<string, InstrumentFields>,
  productsById: ReadonlyMap<string, ProductFields>,
): PositionRealtimePnl {
  const { instrumentId, posDirection, hedgeFlag } = position;
  const instrument = instrumentsById.get(instrumentId);
  const quote = quoteOf(instrumentId, instrument, marketData);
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
 * What all positions together have gained or lost since they were opened, as far as it is known: an option may go all
 * day without a price. Those that never get an opening cost are left out, and so are combinations: their legs are among
 * the positions.
 */
export function calcRealtimeFloatingProfitTotal(
  positions: readonly (HeldPosition & Pick<Position, 'hedgeFlag'>)[],
  quotes: MarketDataBatch,
  instruments: readonly InstrumentFields[],
  products: readonly ProductFields[],
): number | null {
  const marketData = Object.fromEntries(quotes);
  const { single } = partitionCatalogCombinationPositions(positions, indexInstruments(instruments));
  const held = single.filter(({ position, openCost }) => position > 0 && openCost > 0);
  let total = held.length > 0 ? null : 0;
  for (const position of held) {
    const { floatingProfit } = cachedPositionRealtimePnl(
      position,
      marketData,
      indexInstruments(instruments),
      indexProducts(products),
    );
    if (floatingProfit !== null) total = (total ?? 0) + floatingProfit;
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
