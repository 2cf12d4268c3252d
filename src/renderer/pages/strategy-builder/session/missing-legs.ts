import { expiryInstant } from '@/shared-core/instruments/days-to-expiry';
import { EngineClock } from '@/strategy-core/calendar/clock-context';
import { hasContract } from '@/strategy-core/instruments/market-checks';
import type { MarketDataDto } from '@/strategy-core/instruments/market-data';
import { isEquityItem, isOptionItem } from '@/strategy-core/strategy/item-kinds';
import type { StrategyItemRecord, StrategyRecord } from '@/strategy-core/strategy/strategy-dto';
import type { StrategyItem } from '@/strategy-core/strategy/strategy-item';

/** As the exchange writes it. */
export const nameLeg = (item: StrategyItem): string =>
  ((isOptionItem(item) || isEquityItem(item)) && item.instrument.quote.contract_code.trim()) || item.symbol;

/** An option's symbol holds its last day: CU:260408:C:82000. */
function hasEnded({ symbol }: { symbol: string }): boolean {
  const date = /:(\d{6}):[CP]:/.exec(symbol)?.[1];
  return date !== undefined && expiryInstant(`20${date}`) <= EngineClock.nowMs;
}

/** Why the strategy stands on older market data than the newest, for the user; nothing when these have all legs. */
export function describeMissingLegs(
  items: readonly StrategyItem[],
  newest: MarketDataDto,
): string | undefined {
  const missing = items.filter(({ symbol }) => !hasContract(symbol, newest));
  const ended = missing.filter(hasEnded);
  const names = [...new Set((ended.length > 0 ? ended : missing).map(nameLeg))].join('、');
  if (ended.length > 0) return `${names} 已到期，以下为到期前的行情，请删除该合约或更改到期月`;
  return missing.length > 0 ? `缺少 ${names} 的行情，以下为此前的行情` : undefined;
}

/** The legs that can be restored, and for the user the names of the others. */
export function splitRecord(record: StrategyRecord, marketData: MarketDataDto) {
  const isThere = (item: StrategyItemRecord) => hasContract(item.symbol, marketData) && !hasEnded(item);
  return {
    items: record.items.filter(isThere),
    missing: record.items.filter((item) => !isThere(item)).map(({ name, symbol }) => name ?? symbol),
  };
}
