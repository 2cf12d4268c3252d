import { gcd } from '../math/strategy-math';
import { OptionItem } from './option-item';
import type { ItemOwner } from './strategy-item';

/**
 * One leg for each option: legs on the same one become a new leg with their summed quantity and size-weighted
 * basis. That leg sees the strategy given, but is not part of it.
 */
export function mergeOptionItems(items: readonly OptionItem[], strategy?: ItemOwner): OptionItem[] {
  const bySymbol = new Map<string, OptionItem[]>();
  for (const item of items) bySymbol.set(item.symbol, [...(bySymbol.get(item.symbol) ?? []), item]);
  if (bySymbol.size === items.length) return [...items];
  return [...bySymbol.values()].map((group) => {
    const [first] = group;
    if (group.length === 1) return first!;
    const size = group.reduce((sum, item) => sum + item.size, 0);
    const merged = new OptionItem(
      first!.instrument,
      group.reduce((sum, item) => sum + item.quantity, 0),
    );
    merged.basis = size === 0 ? 0 : group.reduce((sum, item) => sum + item.basis * item.size, 0) / size;
    merged.parent = strategy;
    return merged;
  });
}

/** How many units of the strategy its legs make up. */
export function countUnits(items: readonly OptionItem[]): number {
  return items.length === 0 ? 1 : gcd(items.map((item) => item.size)) || 1;
}
