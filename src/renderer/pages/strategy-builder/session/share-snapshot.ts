import { formatRankingDTE } from '@/shared-core/instruments/days-to-expiry';
import { buildStrategySharePath } from '@/strategy-core/codec/share-route';
import { enabledSharePositions, toStrategyShareSource } from '@/strategy-core/codec/share-source';
import { findStrategyDefinition } from '@/strategy-core/definitions/catalog';
import { isOptionItem } from '@/strategy-core/strategy/item-kinds';
import type { Strategy } from '@/strategy-core/strategy/strategy';

export interface ShareLeg {
  symbol: string;
  /** Negative when sold. */
  quantity: number;
  /** How long an option has left. */
  remaining?: string;
}

/** The strategy as it is shared. */
export interface ShareSnapshot {
  url: string;
  name: string;
  legs: ShareLeg[];
}

const toSource = ({ items }: Strategy) => toStrategyShareSource(items, isOptionItem);

export const hasShareableLegs = (strategy: Strategy | undefined): boolean =>
  strategy !== undefined && enabledSharePositions(toSource(strategy)).length > 0;

/** None while there is nothing to share. */
export function createShareSnapshot(
  strategy: Strategy | undefined,
  name: string,
  place: { productUnd?: string; activeExpiration: string; definitionId: number },
): ShareSnapshot | undefined {
  if (!strategy) return undefined;
  const source = toSource(strategy);
  const path = buildStrategySharePath({
    productUnd: place.productUnd,
    expiration: place.activeExpiration,
    // What the receiver's builder offers: the legs may have become a strategy that it doesn't.
    definitionId: findStrategyDefinition(strategy.definition.id)?.id ?? place.definitionId,
    strategy: source,
  });
  if (!path) return undefined;
  const legs = enabledSharePositions(source).map((item) => ({
    symbol: item.symbol,
    quantity: item.quantity,
    ...(isOptionItem(item) && { remaining: formatRankingDTE(item.dte) }),
  }));
  return { url: window.location.origin + path, name, legs };
}
