import { useState } from 'react';
import {
  createStrategyItemIdentity,
  findStrategyItemByIdentity,
  type StrategyItemIdentity,
} from './item-identity';

/** The leg whose card is open. The card closes with its leg. */
export function useSelectedItem<T extends { readonly symbol: string }>(items: readonly T[]) {
  const [identity, setIdentity] = useState<StrategyItemIdentity>();
  const [card, setCard] = useState(0);
  const selected = identity && findStrategyItemByIdentity(items, identity);
  if (identity && !selected) setIdentity(undefined);
  return {
    selected,
    /** The press that selects a leg still closes the card before: each has a key of its own. */
    card,
    select(item: T): void {
      setIdentity(createStrategyItemIdentity(items, item));
      setCard(card + 1);
    },
    /** The card stays with its leg. `among`: the legs after a change that is not drawn yet. */
    follow: (item: T, among = items) => setIdentity(createStrategyItemIdentity(among, item)),
    close: () => setIdentity(undefined),
  };
}
