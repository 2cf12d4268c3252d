import { send } from './ctp-bridge';

export type CtpQueryTransport = ReturnType<typeof createCtpElectronQueryTransport>;

/** Asks for fresh data, and says what this window needs kept fresh. */
export function createCtpElectronQueryTransport() {
  return {
    refreshAccount: () => send({ type: 'refresh-account' }),
    refreshPositions: () => send({ type: 'refresh-positions' }),
    refreshOrders: () => send({ type: 'refresh-orders' }),
    refreshExecOrders: () => send({ type: 'refresh-exec-orders' }),
    refreshTrades: () => send({ type: 'refresh-trades' }),
    refreshInstruments: () => send({ type: 'refresh-instruments' }),
    queryBrokerTradingParams: () => send({ type: 'query-broker-trading-params' }),
    acquireAccountRefresh: (ownerId: string) => send({ type: 'acquire-account-refresh', ownerId }),
    releaseAccountRefresh: (ownerId: string) => send({ type: 'release-account-refresh', ownerId }),
    /** The owner's whole list; an empty one withdraws it. */
    syncMarketDataOwner: (ownerId: string, symbols: readonly string[]) =>
      send({ type: 'sync-market-owner', ownerId, symbols }),
  };
}
