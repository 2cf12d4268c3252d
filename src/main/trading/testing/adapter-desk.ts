import type { TradingStatePatch } from '@/ctp-trading/state/trading-state';
import { TradingStore } from '@/ctp-trading/state/trading-store';
import { sampleInstrument } from '@/ctp-trading/testing/sample-records';
import type { GatewayData } from '@/gateway-protocol/message';
import type { GatewayIncomingType } from '@/gateway-protocol/message-types';
import { ProtocolAdapter, type ProtocolAdapterConfig } from '../adapter/protocol-adapter';
import { setupStoreEventListeners } from '../events/store-event-listeners';
import { TradingEventEmitter, type TradingEvents } from '../events/trading-event-emitter';
import { QueryManager } from '../queries/query-manager';

const quiet = { debug: () => {}, info: () => {}, warn: () => {}, error: () => {} };

const TOLD = [
  'orderError',
  'queryError',
  'queryBlocked',
  'error',
  'sessionExpired',
  'traderDisconnected',
] as const;
const ALSO_TOLD = ['mdDisconnected', 'ctpReconnectWaiting', 'loginSuccess', 'bootstrapCompleted'] as const;

/** A protocol adapter whose gateway is played by the test. */
export function openAdapterDesk(
  initialState: TradingStatePatch = {},
  hooks: Partial<ProtocolAdapterConfig> = {},
) {
  const store = new TradingStore({ initialState: { instruments: [sampleInstrument()], ...initialState } });
  const emitter = new TradingEventEmitter();
  const queries = new QueryManager({ logger: quiet });
  /** The queries that went out, with who asked. */
  const sent: string[] = [];
  queries.setSendFunction((type) => sent.push(type));
  setupStoreEventListeners(emitter, store, { logger: quiet });
  const adapter = new ProtocolAdapter({
    eventEmitter: emitter,
    tradingStore: store,
    queryManager: queries,
    logger: quiet,
    ...hooks,
  });
  const events: [type: keyof TradingEvents, payload?: unknown][] = [];
  for (const type of [...TOLD, ...ALSO_TOLD]) {
    emitter.on(type, (payload?: unknown) => events.push(payload === undefined ? [type] : [type, payload]));
  }
  return {
    adapter,
    store,
    queries,
    sent,
    events,
    receive: (type: GatewayIncomingType | `${string}.ack`, data: GatewayData = {}) =>
      adapter.handleMessage({ type, req_id: 'r1', data }),
  };
}
