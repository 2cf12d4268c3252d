import { parseInstrumentId } from '@/shared-core/instruments/instrument-id';
import type { Direction } from '../vocabulary/directions';
import type { Offset } from '../vocabulary/offsets';

export interface Trade {
  readonly tradeKey: string;
  readonly tradeId: string;
  readonly orderSysId: string;
  readonly instrumentId: string;
  readonly exchangeId: string;
  readonly direction: Direction;
  readonly offset: Offset;
  readonly rawOffset: string;
  readonly inferredOffset: string;
  readonly closeTodayVolume: number;
  readonly closeYesterdayVolume: number;
  readonly closeSplitAvailable?: boolean;
  readonly price: number;
  readonly volume: number;
  readonly tradeTime: string;
  readonly tradeDate: string;
  readonly commission: number;
  readonly commissionAvailable?: boolean;
  /** Marked to the previous settlement. */
  readonly closeProfit: number;
  readonly closeProfitAvailable?: boolean;
  /** Trade against trade. */
  readonly closeProfitByTrade: number;
  readonly closeProfitByTradeAvailable?: boolean;
  /** "realtime" for a live fill. */
  readonly eventSource: string;
  readonly hedgeFlag: string;
}

export function tradeKey(trade: {
  readonly exchangeId: string;
  readonly instrumentId: string;
  readonly orderSysId: string;
  readonly tradeId: string;
}): string {
  return `${trade.exchangeId}|${trade.instrumentId}|${trade.orderSysId}|${trade.tradeId}`;
}

/** What all fills of one order add up to. */
export interface OrderTradeSummary {
  readonly totalAmount: number;
  readonly totalVolume: number;
  /** Absent while no volume has been filled. */
  readonly averagePrice?: number;
}

/**
 * By a part of the order's key, then by the key. On a busy day there are thousands of them: this way one more
 * fill copies only a few.
 */
export type OrderTradeSummaries = Readonly<Record<string, Readonly<Record<string, OrderTradeSummary>>>>;

type FilledOrder = Pick<Trade, 'exchangeId' | 'orderSysId' | 'instrumentId'>;

/** System ids are unique within an exchange only, and a combination is filled leg by leg. */
const summaryKey = ({ exchangeId, orderSysId, instrumentId }: FilledOrder) =>
  `${exchangeId}|${orderSysId}|${instrumentId}`;
/** Begins with a letter, as keys that look like numbers are sorted with every copy. */
const summaryPart = ({ orderSysId }: FilledOrder) => `p${orderSysId.slice(-2)}`;

export function findOrderTradeSummary(
  summaries: OrderTradeSummaries,
  order: FilledOrder,
): OrderTradeSummary | undefined {
  const { exchangeId, orderSysId, instrumentId } = order;
  const part = summaries[summaryPart(order)];
  const find = (id: string) => part?.[summaryKey({ exchangeId, orderSysId, instrumentId: id })];
  const own = find(instrumentId);
  // Asked for every order on the screen with every change: few of them need a closer look.
  if (own || !part || !instrumentId.includes('&')) return own;
  const id = parseInstrumentId(instrumentId);
  return id.kind === 'combination' ? lessSecondLeg(find(id.leg1), find(id.leg2)) : undefined;
}

/** A combination costs its first leg less its second. */
function lessSecondLeg(
  leg1: OrderTradeSummary | undefined,
  leg2: OrderTradeSummary | undefined,
): OrderTradeSummary | undefined {
  if (leg1?.averagePrice === undefined || leg2?.averagePrice === undefined) return undefined;
  return {
    totalAmount: leg1.totalAmount - leg2.totalAmount,
    totalVolume: leg1.totalVolume,
    averagePrice: leg1.averagePrice - leg2.averagePrice,
  };
}

/** With new trades, all at once: each part is copied a single time. */
export function withFills(summaries: OrderTradeSummaries, trades: readonly Trade[]): OrderTradeSummaries {
  const parts = new Map<string, Record<string, OrderTradeSummary>>();
  for (const trade of trades) {
    const { orderSysId, price, volume } = trade;
    if (orderSysId === '' || !Number.isFinite(price) || !Number.isFinite(volume)) continue;
    const name = summaryPart(trade);
    const part = parts.get(name) ?? { ...summaries[name] };
    parts.set(name, part);
    const key = summaryKey(trade);
    part[key] = addFill(part[key], price, volume);
  }
  return parts.size > 0 ? { ...summaries, ...Object.fromEntries(parts) } : summaries;
}

/** Values that a repeated report may lack; what was known before then stays. */
const OPTIONAL_GROUPS = [
  { flag: 'commissionAvailable', values: ['commission'] },
  { flag: 'closeProfitAvailable', values: ['closeProfit'] },
  { flag: 'closeProfitByTradeAvailable', values: ['closeProfitByTrade'] },
  { flag: 'closeSplitAvailable', values: ['closeTodayVolume', 'closeYesterdayVolume'] },
] as const satisfies readonly { flag: keyof Trade; values: readonly (keyof Trade)[] }[];

function mergeRepeatedTrade(stored: Trade, incoming: Trade): Trade {
  const merged: Record<string, unknown> = { ...incoming };
  for (const { flag, values } of OPTIONAL_GROUPS) {
    if (incoming[flag] !== false || stored[flag] === false) continue;
    for (const field of [flag, ...values]) merged[field] = stored[field];
  }
  return merged as unknown as Trade;
}

/** The list with the trade first, in place of an earlier report of the same fill; the same record if it is equal. */
export function replaceTrade(trades: readonly Trade[], incoming: Trade): Trade[] {
  // Whole days are repeated from their beginning, which stands last.
  const index = trades.findLastIndex((trade) => trade.tradeKey === incoming.tradeKey);
  return [mergeTrade(trades[index]!, incoming)].concat(trades.toSpliced(index, 1));
}

/** The same record if the report says nothing new. */
export function mergeTrade(stored: Trade, incoming: Trade): Trade {
  const merged = mergeRepeatedTrade(stored, incoming);
  return tradesEqual(stored, merged) ? stored : merged;
}

function tradesEqual(left: Trade, right: Trade): boolean {
  const fields = Object.keys(right) as (keyof Trade)[];
  return fields.length === Object.keys(left).length && fields.every((field) => left[field] === right[field]);
}

function addFill(summary: OrderTradeSummary | undefined, price: number, volume: number): OrderTradeSummary {
  const totalAmount = (summary?.totalAmount ?? 0) + price * volume;
  const totalVolume = (summary?.totalVolume ?? 0) + volume;
  return totalVolume === 0
    ? { totalAmount, totalVolume }
    : { totalAmount, totalVolume, averagePrice: totalAmount / totalVolume };
}
