import { DAY_MS, instantOf, startOfDay, type TimeInput } from '@/shared-core/clock';
import { formatNumber, roundNumber, toFiniteNumber } from '@/shared-core/format/numbers';
import { isValidPrice } from '@/shared-core/series/price-checks';
import { getTradeItems, type SavedTrade, type TradeItem } from './trade-types';

/** Current prices of an instrument; greeks are per unit. */
export interface PriceRecord {
  last?: number | null;
  /** ask and bid */
  mask?: number | null;
  mbid?: number | null;
  /** forward price of the underlying */
  fwd?: number | null;
  delta?: number | null;
  gamma?: number | null;
  vega?: number | null;
  theta?: number | null;
}

/** By instrument symbol. */
export type PriceMap = Readonly<Record<string, PriceRecord>>;
/** Settlement prices by instrument symbol. */
export type ExpiredPriceMap = Readonly<Record<string, number>>;

export interface TradeProfitMetrics {
  /** Never negative. */
  initialInvestment: number;
  tradeProfit: number;
  /** In percent of the investment. */
  tradeProfitRate: string;
}

export interface TradeGreeks {
  delta: number;
  vega: number;
  gamma: number;
  theta: number;
}

export interface TradesSummary {
  totalProfit: number;
  /** In percent. */
  monthlyChangeRate: number;
}

/** Calendar days held, the day of opening included. */
export function calculateDaysHeld(
  created: TimeInput | null | undefined,
  now: TimeInput = Date.now(),
): number {
  if (!created) return 0;
  const days = (startOfDay(instantOf(now)) - startOfDay(instantOf(created))) / DAY_MS + 1;
  return Number.isFinite(days) ? days : 0;
}

/** What one unit of the leg is worth now, or went for. */
export function calculateMarkPrice(
  item: TradeItem | null | undefined,
  trade: Pick<SavedTrade, 'closedAt'>,
  currentPrices: PriceMap | null | undefined,
  expiredPrices: ExpiredPriceMap | null | undefined,
): number | null {
  if (!item) return null;
  if (trade.closedAt && typeof item.close === 'number') return item.close;
  const symbol = item.symbol ?? '';
  const settled = expiredPrices?.[symbol];
  if (Number.isFinite(settled)) return settled!;
  const { last, mask, mbid } = currentPrices?.[symbol] ?? {};
  if (isValidPrice(last)) return last!;
  const sides = [mask, mbid].filter((price): price is number => isValidPrice(price));
  return sides.length > 0 ? sides.reduce((sum, price) => sum + price, 0) / sides.length : null;
}

/** Sums money over the legs; what is not known of a leg leaves it out. */
function sumLegs(
  items: readonly TradeItem[],
  getPrice: (item: TradeItem, basis: number) => number | null,
): number {
  return items.reduce((sum, item) => {
    const { multiplier, quantity, basis } = item;
    if (!multiplier || !quantity || !basis) return sum;
    const value = multiplier * quantity * (getPrice(item, basis) ?? Number.NaN);
    return Number.isFinite(value) ? sum + value : sum;
  }, 0);
}

/** What opening the trade cost or brought in, without its sign. */
export function calculateNetCreditDebit(trade: SavedTrade): number {
  return Math.abs(sumLegs(getTradeItems(trade), (_, basis) => basis));
}

export function calculateTradeProfit(
  trade: SavedTrade,
  currentPrices?: PriceMap | null,
  expiredPrices?: ExpiredPriceMap | null,
): number {
  const items = getTradeItems(trade).filter((item) => item.symbol);
  return sumLegs(items, (item, basis) => {
    const mark = calculateMarkPrice(item, trade, currentPrices, expiredPrices);
    return mark === null ? null : mark - basis;
  });
}

export function calculateTradeProfitMetrics(
  trade: SavedTrade,
  currentPrices?: PriceMap | null,
  expiredPrices?: ExpiredPriceMap | null,
): TradeProfitMetrics {
  const initialInvestment = calculateNetCreditDebit(trade);
  const tradeProfit = calculateTradeProfit(trade, currentPrices, expiredPrices);
  const rate = initialInvestment === 0 ? 0 : (tradeProfit / initialInvestment) * 100;
  return { initialInvestment, tradeProfit, tradeProfitRate: formatNumber(rate, 2) };
}

/** Cash greeks of a leg. */
export function calculateItemGreeks(item: TradeItem, price: PriceRecord | null | undefined): TradeGreeks {
  const units = (item.multiplier || 0) * (item.quantity || 0);
  const onePercent = toFiniteNumber(price?.fwd) * 0.01;
  const read = (field: keyof TradeGreeks) => toFiniteNumber(price?.[field]) * units;
  return {
    delta: read('delta') * onePercent,
    vega: read('vega'),
    gamma: read('gamma') * onePercent ** 2,
    theta: read('theta'),
  };
}

export function calculateTradeGreeks(trade: SavedTrade, currentPrices?: PriceMap | null): TradeGreeks {
  const net = { delta: 0, vega: 0, gamma: 0, theta: 0 };
  for (const item of currentPrices ? getTradeItems(trade) : []) {
    if (!item.symbol) continue;
    const greeks = calculateItemGreeks(item, currentPrices?.[item.symbol]);
    net.delta += greeks.delta;
    net.vega += greeks.vega;
    net.gamma += greeks.gamma;
    net.theta += greeks.theta;
  }
  return net;
}

export function calculateSummary(
  trades: readonly Partial<Pick<TradeProfitMetrics, 'tradeProfit' | 'initialInvestment'>>[],
): TradesSummary {
  const profit = trades.reduce((sum, trade) => sum + (trade.tradeProfit ?? 0), 0);
  const investment = trades.reduce((sum, trade) => sum + (trade.initialInvestment ?? 0), 0);
  return {
    totalProfit: roundNumber(profit, 2),
    monthlyChangeRate: investment > 0 ? (profit / investment) * 100 : 0,
  };
}
