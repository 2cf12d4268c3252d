import type { StrategyItem } from '@/strategy-core/strategy/strategy-item';

/** What an order holds of one contract: legs on the same one are added up. */
export interface ContractLeg {
  /** The first of them. */
  item: StrategyItem;
  /** Never 0; negative when sold. */
  quantity: number;
}

export const isOrderable = ({ enabled, isClosed, quantity }: StrategyItem): boolean =>
  enabled && !isClosed && quantity !== 0;

/** Two legs of one contract would trade with each other, or twice. */
export function mergeContracts(items: readonly StrategyItem[]): ContractLeg[] {
  const bySymbol = new Map<string, ContractLeg>();
  for (const item of items.filter(isOrderable)) {
    const known = bySymbol.get(item.symbol);
    bySymbol.set(item.symbol, {
      item: known?.item ?? item,
      quantity: (known?.quantity ?? 0) + item.quantity,
    });
  }
  return [...bySymbol.values()].filter(({ quantity }) => quantity !== 0);
}

/** Changes with contracts, sides and lots, and with nothing else. */
export const identifyContracts = (items: readonly StrategyItem[]): string =>
  mergeContracts(items)
    .map(({ item, quantity }) => `${item.symbol} ${quantity}`)
    .sort()
    .join();
