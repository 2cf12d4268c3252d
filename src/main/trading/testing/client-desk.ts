import { vi } from 'vitest';
import { TradingStore } from '@/ctp-trading/state/trading-store';
import { sampleInstrument } from '@/ctp-trading/testing/sample-records';
import type { GatewayData } from '@/gateway-protocol/message';
import { TradingClient, type TradingClientConfig } from '../client/trading-client';
import { type OrderAck, TradingEventEmitter } from '../events/trading-event-emitter';
import { QueryManager } from '../queries/query-manager';

const quiet = { debug: () => {}, info: () => {}, warn: () => {}, error: () => {} };

/** A trading client whose gateway is played by the test. */
export function openClientDesk(config: Partial<TradingClientConfig> = {}) {
  const sent: { type: string; data: GatewayData; reqId: string }[] = [];
  const store = new TradingStore({
    initialState: { wsStatus: 'connected', isLoggedIn: true, instruments: [sampleInstrument()] },
  });
  const emitter = new TradingEventEmitter();
  const queries = new QueryManager({ logger: quiet });
  queries.setSendFunction(() => {});
  const confirm = vi.fn(async () => true);
  const client = new TradingClient({
    wsManager: {
      send(type, data = {}) {
        const reqId = `r${sent.length + 1}`;
        sent.push({ type, data, reqId });
        // Thresholds are no matter of most tests: nothing is ever near one.
        if (type === 'order.inforate.check' && passesChecks) passCheck(reqId);
        return reqId;
      },
    },
    queryManager: queries,
    tradingStore: store,
    eventEmitter: emitter,
    confirmOrderRisk: confirm,
    logger: quiet,
    ...config,
  });

  let passesChecks = true;
  const passCheck = (reqId: string, items: readonly object[] = []) =>
    queueMicrotask(() =>
      emitter.emit('orderInfoRateCheck', { reqId, success: true, anyTriggered: false, items, errorMsg: '' }),
    );

  const requestsOf = (type: string) => sent.filter((message) => message.type === type);

  /** Answers the latest request of a type. */
  const acknowledge = (type: 'order.new' | 'order.cancel', fields: Partial<OrderAck> = {}) => {
    emitter.emit('orderAck', {
      reqId: requestsOf(type).at(-1)?.reqId ?? '',
      operation: type === 'order.new' ? 'new' : 'cancel',
      success: true,
      clientOrderId: '',
      tradingDay: '20260105',
      errorCode: '',
      errorMessage: '',
      errorSource: '',
      replayed: false,
      recoveryState: '',
      submitEvidence: '',
      activityLifecycle: '',
      cancelIntentId: '',
      cancelErrorCode: '',
      ...fields,
    });
  };

  return {
    client,
    store,
    emitter,
    queries,
    confirm,
    sent,
    requestsOf,
    acknowledge,
    passCheck,
    holdChecks: () => {
      passesChecks = false;
    },
  };
}

/** Lets pending promise steps run; no time passes. */
export const settle = () => vi.advanceTimersByTimeAsync(0);
