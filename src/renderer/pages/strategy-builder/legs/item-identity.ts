interface Item {
  readonly symbol: string;
}

/** Names a leg also after the strategy has been built anew: the how manieth one of its contract it is. */
export interface StrategyItemIdentity {
  readonly symbol: string;
  readonly occurrence: number;
}

export function createStrategyItemIdentity(items: readonly Item[], item: Item): StrategyItemIdentity {
  const index = items.indexOf(item);
  if (index < 0) throw new Error('Strategy item is not part of the collection');
  const { symbol } = item;
  return { symbol, occurrence: items.slice(0, index).filter((other) => other.symbol === symbol).length };
}

export const findStrategyItemByIdentity = <T extends Item>(
  items: readonly T[],
  { symbol, occurrence }: StrategyItemIdentity,
): T | undefined => items.filter((item) => item.symbol === symbol)[occurrence];
