import type { StrategyItem } from '../strategy/strategy-item';
import { type EncodableItem, StrategyDataParser } from './strategy-data-parser';

/** A strategy's legs as a link carries them. */
export interface StrategyShareSource<T extends EncodableItem = EncodableItem> {
  equities: readonly T[];
  options: readonly T[];
}

export function toStrategyShareSource(
  items: readonly StrategyItem[],
  isOptionItem: (item: StrategyItem) => boolean,
): StrategyShareSource<StrategyItem> {
  return {
    equities: items.filter((item) => !isOptionItem(item)),
    options: items.filter((item) => isOptionItem(item)),
  };
}

/** The legs that a link carries, those on the underlying first. */
export function enabledSharePositions<T extends EncodableItem>(
  source: StrategyShareSource<T> | null | undefined,
): T[] {
  return [...(source?.equities ?? []), ...(source?.options ?? [])].filter(
    (item) => item.enabled && item.symbol,
  );
}

/** The strategy text without prices; symbols stand as they are where that is safe. */
export function encodeShareStrategy(source: StrategyShareSource): string {
  return enabledSharePositions(source)
    .map((item) => {
      const text = StrategyDataParser.encode({ equities: [], options: [item] }, { noBasis: true });
      return /[,@%x]/.test(item.symbol) ? text : decodeURIComponent(text);
    })
    .join(',');
}
