import { hasContract } from '@/strategy-core/instruments/market-checks';
import type { MarketDataDto } from '@/strategy-core/instruments/market-data';
import { isEquityItem, isOptionItem } from '@/strategy-core/strategy/item-kinds';
import type { StrategyItem } from '@/strategy-core/strategy/strategy-item';

const nameLeg = (item: StrategyItem): string =>
  ((isOptionItem(item) || isEquityItem(item)) && item.instrument.quote.contract_code.trim()) || item.symbol;

/** Why the strategy stands on older market data than the newest, for the user; nothing when these have all legs. */
export function describeMissingLegs(
  items: readonly StrategyItem[],
  newest: MarketDataDto,
): string | undefined {
  const missing = items.filter(({ symbol }) => !hasContract(symbol, newest));
  const ended = missing.filter((item) => isOptionItem(item) && item.instrument.series.expired);
  const names = [...new Set((ended.length > 0 ? ended : missing).map(nameLeg))].join('、');
  if (ended.length > 0) return `${names} 已到期，以下为到期前的行情，请删除该合约或更改到期月`;
  return missing.length > 0 ? `缺少 ${names} 的行情，以下为此前的行情` : undefined;
}
