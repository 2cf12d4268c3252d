import type { TradingStore } from '@/ctp-trading/state/trading-store';
import type { TradingLogger } from '@/ctp-trading/trading-logger';
import type { QueryType } from '@/ctp-trading/vocabulary/query-types';
import type { GatewayData } from '@/gateway-protocol/message';
import type { TradingEventEmitter } from '../events/trading-event-emitter';
import type { QueryManager } from '../queries/query-manager';

/** How far a login has come, as the gateway's reports tell it. */
export interface LoginProgress {
  isInitializing: boolean;
  isSettlementConfirmed: boolean;
  isManualLoginInFlight: boolean;
  isLoggingOut: boolean;
  /** The gateway restores the trading session by itself. */
  isWaitingCtpReconnect: boolean;
  traderConnected: boolean;
  /** Whether the state of the trading front has been reported at all. */
  traderConnectionInitialized: boolean;
  loginSuccessEmitted: boolean;
}

export const NO_LOGIN: Readonly<LoginProgress> = {
  isInitializing: false,
  isSettlementConfirmed: false,
  isManualLoginInFlight: false,
  isLoggingOut: false,
  isWaitingCtpReconnect: false,
  traderConnected: false,
  traderConnectionInitialized: false,
  loginSuccessEmitted: false,
};

/** What every part of the protocol adapter works with. */
export interface AdapterContext {
  readonly emitter: TradingEventEmitter;
  readonly store: TradingStore;
  readonly logger: TradingLogger;
  /** Queries of the trading session. */
  readonly queries: QueryManager;
  /** Background refreshes of the instrument catalogue. */
  readonly metadataQueries?: QueryManager;
  readonly login: LoginProgress;
}

/** Takes the data of one message and the id of the request that it answers, if any. */
export type MessageHandler = (data: GatewayData, reqId: string) => void;

/** The queue that waits for the answer to an instrument query; either may. */
export function findInstrumentQueryOwner(context: AdapterContext): QueryManager | undefined {
  const queues = [context.metadataQueries, context.queries];
  return queues.find((queue) => queue?.isWaitingFor('query.instrument'));
}

export function findQueryOwner(context: AdapterContext, type: QueryType): QueryManager | undefined {
  return type === 'query.instrument' ? findInstrumentQueryOwner(context) : context.queries;
}

/**
 * Maps one row of an answer. A row that cannot be read is left out, and the log tells of it: the rest of the
 * answer still counts, above all its end.
 */
export function readRow<Row>(
  context: AdapterContext,
  map: () => Row | null,
  onUnreadable?: () => void,
): Row | null {
  try {
    return map();
  } catch (error) {
    context.logger.error('ProtocolAdapter dropped an unreadable row', error);
    onUnreadable?.();
    return null;
  }
}
