import { calculateDTE } from '@/shared-core/instruments/days-to-expiry';
import type { SaveTradeSpec } from '../records/order-items';
import {
  calculateSummary,
  calculateTradeGreeks,
  calculateTradeProfitMetrics,
  type ExpiredPriceMap,
  type PriceMap,
  type TradeGreeks,
  type TradeProfitMetrics,
  type TradesSummary,
} from './trade-metrics';
import { getTradeItems, type SavedTrade } from './trade-types';

/** Prices by trade code. */
export interface TradePriceQueries {
  getCurrentPricesBatch(codes: string[]): Promise<Readonly<Record<string, PriceMap>>>;
  getExpiredPricesBatch(codes: string[]): Promise<Readonly<Record<string, ExpiredPriceMap>>>;
}

export type EnrichedSavedTrade<T extends SavedTrade = SavedTrade> = T &
  TradeProfitMetrics &
  TradeGreeks & { currentPrices: PriceMap | null; quantity: number };

/** The day after which settlement prices are no longer asked for. */
const FORGOTTEN_AFTER_DAYS = 30;

/** An expiry date passes with the afternoon session. */
export function isTradeExpired(expiration: string | null | undefined): boolean {
  return calculateDTE(expiration ?? '', false) <= 0;
}

export function isExpiredOverThirtyDays(expiration: string | null | undefined): boolean {
  return calculateDTE(expiration ?? '', false) < -FORGOTTEN_AFTER_DAYS;
}

/** How many units the trade was opened in: its smallest leg. */
function calculateTradeQuantity(trade: SavedTrade): number {
  const sizes = getTradeItems(trade).map(({ quantity }) => Math.abs(quantity ?? 0));
  return sizes.length > 0 ? Math.min(...sizes) : 0;
}

/** Adds current or settlement prices to the trades and what follows from them. */
export async function enrichSavedTrades<T extends SavedTrade>(
  trades: readonly T[],
  { getCurrentPricesBatch, getExpiredPricesBatch }: TradePriceQueries,
): Promise<EnrichedSavedTrade<T>[]> {
  const open = trades.filter((trade) => !trade.closedAt);
  const expired = new Set<SavedTrade>(open.filter((trade) => isTradeExpired(trade.expiration)));
  const active = new Set<SavedTrade>(open.filter((trade) => !expired.has(trade)));
  const ask = async <P>(query: (codes: string[]) => Promise<P>, some: ReadonlySet<SavedTrade>) =>
    some.size > 0 ? await query([...some].map(({ code }) => code)) : undefined;
  const [current, settled] = await Promise.all([
    ask(getCurrentPricesBatch, active),
    ask(getExpiredPricesBatch, expired),
  ]);
  return trades.map((trade) => {
    const currentPrices = (active.has(trade) && current?.[trade.code]) || null;
    const expiredPrices = (expired.has(trade) && settled?.[trade.code]) || null;
    return {
      ...trade,
      currentPrices,
      quantity: calculateTradeQuantity(trade),
      ...calculateTradeProfitMetrics(trade, currentPrices, expiredPrices),
      ...calculateTradeGreeks(trade, currentPrices),
    };
  });
}

/** The saved trades valued, those that still run, and the sum of all. */
export async function buildSavedTradeSnapshot<T extends SavedTrade>(
  trades: readonly T[],
  queries: TradePriceQueries,
): Promise<{
  positions: EnrichedSavedTrade<T>[];
  totalSummary: TradesSummary;
  trades: EnrichedSavedTrade<T>[];
}> {
  const enriched = await enrichSavedTrades(trades, queries);
  return {
    positions: enriched.filter((trade) => !trade.closedAt && !isTradeExpired(trade.expiration)),
    totalSummary: calculateSummary(enriched),
    trades: enriched,
  };
}

/** The trade that the strategy would be, had it been opened then. */
export function createSimulatedTrade(spec: SaveTradeSpec, startTime: string): SavedTrade {
  return { code: 'simulated', created: startTime, expiration: spec.expiration, strategy: spec.strategy };
}
