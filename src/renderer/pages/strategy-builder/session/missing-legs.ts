import { expiryInstant } from '@/shared-core/instruments/days-to-expiry';
import { EngineClock } from '@/strategy-core/calendar/clock-context';
import {
  getMonthStrikes,
  hasContract,
  hasValidUnderlyingInstrument,
} from '@/strategy-core/instruments/market-checks';
import type { MarketDataDto } from '@/strategy-core/instruments/market-data';
import type { SessionProfile } from '@/strategy-core/session/session-types';
import { isEquityItem, isOptionItem } from '@/strategy-core/strategy/item-kinds';
import type { Strategy } from '@/strategy-core/strategy/strategy';
import type { StrategyItemRecord, StrategyRecord } from '@/strategy-core/strategy/strategy-dto';
import type { StrategyItem } from '@/strategy-core/strategy/strategy-item';

/** As the exchange writes it. */
export const nameLeg = (item: StrategyItem): string =>
  ((isOptionItem(item) || isEquityItem(item)) && item.instrument.quote.contract_code.trim()) || item.symbol;

const nameLegs = (items: readonly StrategyItem[]) => [...new Set(items.map(nameLeg))].join('、');

/** An option's symbol holds its last day: CU:260424:C:82000. */
const getLastDay = ({ symbol }: { symbol: string }) => /:(\d{6}):[CP]:/.exec(symbol)?.[1];

function hasEnded(item: { symbol: string }): boolean {
  const date = getLastDay(item);
  return date !== undefined && expiryInstant(`20${date}`) <= EngineClock.nowMs;
}

/**
 * Why the strategy stands on older market data than the newest, for the user, which price it lacks, or which of its
 * legs it counts without showing them; nothing when it shows all legs at their newest prices.
 */
export function describeMissingLegs(
  { items, underlying, series, openEquities }: Strategy,
  newest: MarketDataDto,
): string | undefined {
  const open = items.filter(({ isOpen }) => isOpen);
  const missing = open.filter(({ symbol }) => !hasContract(symbol, newest));
  const closed = items.filter(({ isClosed }) => isClosed);
  // A service may go on listing them for a while.
  const ended = open.filter(hasEnded);
  if (ended.length > 0) {
    const age = missing.length > 0 ? '以下为到期前的行情，' : '';
    return `${nameLegs(ended)} 已到期，${age}请删除该合约或更改到期月`;
  }
  if (missing.length > 0) return `缺少 ${nameLegs(missing)} 的行情，以下为此前的行情`;
  const underlyings = [underlying, ...series.map(({ chain }) => chain?.underlying)];
  // A future may be of another month than the options.
  const unpriced = [...underlyings, ...openEquities.map(({ instrument }) => instrument)].find(
    (one) => one && !hasValidUnderlyingInstrument(newest, one.symbol),
  );
  if (unpriced) {
    const { contract_code: code, last } = unpriced.quote;
    return `缺少 ${code.trim() || unpriced.symbol} 的行情${last > 0 ? '，以下为此前的行情' : ''}`;
  }
  return closed.length > 0 ? `${nameLegs(closed)} 已到期或平仓，其盈亏已计入策略` : undefined;
}

/**
 * The legs that can be restored, and for the user the names of the others. A saved trade keeps what it has made. Awaited
 * are those of a listed month that the data lack as a whole: unlike a strike, it comes back.
 */
export function splitRecord(
  record: StrategyRecord,
  marketData: MarketDataDto,
  isSavedTrade: boolean,
  months: SessionProfile['availableExpirations'],
) {
  const isThere = (item: StrategyItemRecord) =>
    hasContract(item.symbol, marketData) && (isSavedTrade || !hasEnded(item));
  const isAwaited = (item: StrategyItemRecord) =>
    months.some(({ expDate }) => getLastDay(item) === expDate.slice(-6)) &&
    !hasEnded(item) &&
    getMonthStrikes(item.symbol, marketData).length === 0;
  const nameOf = ({ name, symbol }: StrategyItemRecord) => name ?? symbol;
  return {
    items: record.items.filter(isThere),
    missing: record.items.filter((item) => !isThere(item)).map(nameOf),
    awaited: record.items.filter(isAwaited).map(nameOf),
  };
}
