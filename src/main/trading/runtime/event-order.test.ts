import { afterEach, expect, it, vi } from 'vitest';
import { createNodeWebSocket } from '../connection/gateway-socket';
import { EventEmitter } from '../events/event-emitter';
import { startScriptedGateway } from '../testing/scripted-gateway';
import { CtpMainRuntime } from './ctp-main-runtime';

/** Who listens, told by the file that does. */
const LAYERS = [
  ['state', /events\/store-event-listeners/],
  ['client', /trading\/client\//],
  ['runtime', /trading\/(runtime|reversal)\//],
] as const;

afterEach(() => vi.restoreAllMocks());

it('lets every event change the state first, then reach the runtime, and last the trading client', async () => {
  const listeners: Record<string, string[]> = {};
  const listen = EventEmitter.prototype.on;
  vi.spyOn(EventEmitter.prototype, 'on').mockImplementation(function (this: EventEmitter<object>, ...args) {
    const { stack = '' } = new Error();
    const layer = LAYERS.find(([, file]) => file.test(stack))?.[0] ?? stack;
    const type = String(args[0]);
    listeners[type] = [...(listeners[type] ?? []), layer];
    return listen.apply(this, args);
  });
  const gateway = await startScriptedGateway({
    'site.list': { success: true, site_id: 's1', sites: [{ site_id: 's1', site_name: '模拟' }] },
  });
  const { port } = gateway;
  const runtime = new CtpMainRuntime({
    createSocket: createNodeWebSocket,
    storage: {
      saveCredentials: () => {},
      readThresholdConfig: () => ({}),
      saveThresholdConfig: () => {},
      readReversePositionTasks: () => [],
      saveReversePositionTasks: () => {},
      readAwaitedOrders: () => ({ stops: [], execOrders: [] }),
      saveAwaitedOrders: () => {},
      readUnsettledTransfer: () => undefined,
      saveUnsettledTransfer: () => {},
    },
    logger: { debug: () => {}, info: () => {}, warn: () => {}, error: () => {} },
    publishStatePatch: () => {},
    publishMarketBatch: () => {},
    publishFeedback: () => {},
    publishBankTransferStage: () => {},
    requestRisk: async () => true,
    withdrawRisks: () => {},
    isOrderAckWaitEnabled: () => false,
    orderAckTimeoutMs: 1500,
  });
  await runtime.execute(1, { type: 'connect', host: '127.0.0.1', port });
  await runtime.dispose();
  gateway.close();

  const order = ['state', 'runtime', 'client'];
  expect(Object.keys(listeners).length).toBeGreaterThan(40);
  for (const [type, layers] of Object.entries(listeners)) {
    const sorted = layers.toSorted((one, other) => order.indexOf(one) - order.indexOf(other));
    expect(layers, type).toEqual(sorted);
  }
});
