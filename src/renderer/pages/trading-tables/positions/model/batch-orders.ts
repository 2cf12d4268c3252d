import type { PriceMode } from '@/ctp-trading/records/conditional-order';
import type { MarketTick } from '@/ctp-trading/records/market-tick';
import { resolveTopOrderPrice } from '../../../../shared/order-tickets/prices/price-modes';
import type { LegOrder } from '../../../../shared/order-tickets/ticket/ticket-orders';
import type { BatchRow } from './batch-draft';

export interface BatchMarket {
  readonly getMarket: (instrumentId: string) => MarketTick | undefined;
  readonly getPriceTick: (instrumentId: string) => number;
}

/** 0 when the market gives none. */
function priceOf(
  { direction, instrumentId }: BatchRow,
  mode: PriceMode,
  { getMarket, getPriceTick }: BatchMarket,
): number {
  const side = direction === 'LONG' ? 'buy' : 'sell';
  return resolveTopOrderPrice(side, mode, getMarket(instrumentId), getPriceTick(instrumentId));
}

export function uniqueUnresolvedInstrumentIds(
  rows: readonly BatchRow[],
  mode: PriceMode,
  market: BatchMarket,
): string[] {
  const unpriced = rows.filter((row) => !(priceOf(row, mode, market) > 0));
  return [...new Set(unpriced.map(({ instrumentId }) => instrumentId))];
}

function toLegOrder(row: BatchRow, price: number): LegOrder {
  const { id: legId, instrumentId, exchangeId, direction, offset, volume, hedgeFlag, lock } = row;
  return {
    legId,
    kind: 'single',
    input: {
      instrumentId,
      exchangeId,
      direction,
      offset,
      priceType: 'LIMIT',
      price,
      volume,
      hedgeFlag,
      timeInForce: 'GFD',
      ...(lock && { operation: 'LOCK', ...lock }),
    },
  };
}

/** The orders of all rows that have a price. */
export const priceBatchRows = (rows: readonly BatchRow[], mode: PriceMode, market: BatchMarket): LegOrder[] =>
  rows.flatMap((row) => {
    const price = priceOf(row, mode, market);
    return price > 0 ? toLegOrder(row, price) : [];
  });

export type BatchPlaceOrders =
  | { readonly ok: true; readonly orders: readonly LegOrder[] }
  | { readonly ok: false; readonly unresolvedInstrumentIds: readonly string[] };

/** One contract without a price keeps all orders back. */
export function resolveBatchPlaceOrders(
  rows: readonly BatchRow[],
  mode: PriceMode,
  market: BatchMarket,
): BatchPlaceOrders {
  const unresolvedInstrumentIds = uniqueUnresolvedInstrumentIds(rows, mode, market);
  return unresolvedInstrumentIds.length > 0
    ? { ok: false, unresolvedInstrumentIds }
    : { ok: true, orders: priceBatchRows(rows, mode, market) };
}
