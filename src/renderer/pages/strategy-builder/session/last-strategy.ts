import type { Strategy } from '@/strategy-core/strategy/strategy';
import type { StrategyRecord } from '@/strategy-core/strategy/strategy-dto';
import { onAuthSessionCleared } from '../../../ground/session/session-cleared';

/** Where a strategy was built. */
export interface StrategyPlace {
  productUnd: string;
  /** YYYYMM */
  activeExpiration: string;
  definitionId: number;
  /** Names the entry in the window's history: going back to it finds the strategy again. */
  locationKey: string;
}

export interface LastStrategy extends StrategyPlace {
  strategy: StrategyRecord;
}

/** What was last built in this window, for the user's return from another page. It goes with the user. */
let last: LastStrategy | undefined;
onAuthSessionCleared(dropLastStrategy);

export const getLastStrategy = (): LastStrategy | undefined => last;

export function dropLastStrategy(): void {
  last = undefined;
}

/** A cost that nobody typed is left out: on the return it is the market's of then. */
export function keepLastStrategy(strategy: Strategy, place: StrategyPlace): void {
  last = {
    ...place,
    strategy: {
      symbol: strategy.symbol ?? '',
      isCashSecured: strategy.isCashSecured,
      items: strategy.items.map(({ symbol, quantity, enabled, isCustomPrice, basis }) => ({
        symbol,
        quantity,
        enabled,
        basis: isCustomPrice ? basis : undefined,
      })),
    },
  };
}
