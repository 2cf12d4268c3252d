import { useState } from 'react';
import {
  createStrategyItemIdentity,
  findStrategyItemByIdentity,
  type StrategyItemIdentity,
} from './item-identity';

/** The leg whose card is open. The card closes with its leg. */
export function useSelectedItem<T extends { readonly symbol: string }>(items: readonly T[]) {
  const [identity, setIdentity] = useState<StrategyItemIdentity>();
  const selected = identity && findStrategyItemByIdentity(items, identity);
  if (identity && !selected) setIdentity(undefined);
  return {
    selected,
    /** `among`: the legs after a change that is not drawn yet. */
    select: (item: T, among = items) => setIdentity(createStrategyItemIdentity(among, item)),
    close: () => setIdentity(undefined),
  };
}
