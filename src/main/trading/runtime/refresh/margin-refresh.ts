import { isProductTrading } from '@/ctp-trading/orders/product-hours';
import { isOptionInstrument } from '@/ctp-trading/orders/volume-limit';
import type { TradingStore } from '@/ctp-trading/state/trading-store';
import { MINUTE_MS } from '@/shared-core/clock';
import type { TradingClient } from '../../client/trading-client';
import type { QueryManager } from '../../queries/query-manager';

interface RefreshContext {
  readonly store: TradingStore;
  readonly queryManager: Pick<QueryManager, 'hasPending'>;
  readonly findClient: () => Pick<TradingClient, 'refreshPositions'> | undefined;
}

/** The margin of sold options moves with their price, and no report tells of it: the positions are asked for again. */
export class MarginRefresh {
  readonly #context: RefreshContext;
  readonly #timer: ReturnType<typeof setInterval>;

  constructor(context: RefreshContext) {
    this.#context = context;
    this.#timer = setInterval(() => this.#refresh(), MINUTE_MS);
  }

  dispose(): void {
    clearInterval(this.#timer);
  }

  #refresh(): void {
    const { queryManager, findClient } = this.#context;
    if (!queryManager.hasPending('query.positions') && this.#hasMovingMargin())
      findClient()?.refreshPositions();
  }

  #hasMovingMargin(): boolean {
    const { isLoggedIn, wsStatus, traderLoggedIn, positions, tradingDay } = this.#context.store.getState();
    if (!isLoggedIn || wsStatus !== 'connected' || traderLoggedIn === false) return false;
    return Object.values(positions).some(
      ({ instrumentId, posDirection, position }) =>
        position > 0 &&
        posDirection === 'SHORT' &&
        isOptionInstrument(instrumentId) &&
        isProductTrading(instrumentId, tradingDay),
    );
  }
}
