import type { AddressInfo } from 'node:net';
import { createServer as createTcpServer } from 'node:net';
import { gzipSync } from 'node:zlib';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { DATA_SOURCES, type DataSource } from '@/http/live/live-contract';
import { bindSubscriptionManagerToRealtimeClient } from './bind-subscription-manager';
import {
  ConnectionState,
  DEFAULT_REALTIME_MQTT_CONFIG,
  RealtimeMqttClient,
  type RealtimeMqttConfig,
  type StreamProfiles,
} from './realtime-mqtt-client';
import { equals } from './subscription-filter';
import { SubscriptionManager } from './subscription-manager';
import { eventually, TestBroker } from './test-broker';

const { DATAVIEW, OPTIONFLOW, OPTIONGREEKS } = DATA_SOURCES;

let broker: TestBroker;
let client: RealtimeMqttClient;
let profiles: StreamProfiles;
const allPro = Object.fromEntries(Object.values(DATA_SOURCES).map((source) => [source, 'pro']));

const createClient = (config: Partial<RealtimeMqttConfig> = {}) => {
  client = new RealtimeMqttClient({
    ...DEFAULT_REALTIME_MQTT_CONFIG,
    brokerUrl: broker.url,
    reconnectPeriod: 5,
    authorize: async () => ({ profiles }),
    ...config,
  });
  return client;
};
const live = (source: DataSource, d: unknown) => ({ t: 'live', s: source, d });
const quoteTopic = (instr: string, tier = 'pro') => `zent/stream/dataview/${tier}/instr/${instr}`;

beforeEach(async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  profiles = allPro;
  broker = new TestBroker();
  await broker.start();
});
afterEach(async () => {
  await client.destroy();
  await broker.stop();
  vi.restoreAllMocks();
});

describe('live data', () => {
  it('comes back after a broker restart: every topic once, no value twice', async () => {
    const manager = new SubscriptionManager();
    const unbind = bindSubscriptionManagerToRealtimeClient(manager, createClient());
    const received: string[] = [];
    const take = (name: string) => (record: object) =>
      received.push(`${name} ${Object.values(record).at(-1)}`);
    const instruments = ['FUT_DCE_M:202509', 'SHSE_510050', 'FUT_CFFEX_IF:202509'];
    for (const instr of instruments) {
      manager.subscribe(DATAVIEW, { instr: equals(instr) }, take(`a ${instr}`));
      manager.subscribe(DATAVIEW, { instr: equals(instr) }, take(`b ${instr}`));
    }
    manager.subscribe(OPTIONFLOW, undefined, take('flow'));
    await client.subscribeRawTopic('zent/user/1/tarvik/layouts/changed', ({ data }) =>
      received.push(`raw ${(data as { n: number }).n}`),
    );

    const topics = instruments.map((instr) => quoteTopic(encodeURIComponent(instr)));
    const everyTopic = [...topics, 'zent/stream/optionflow/pro', 'zent/user/1/tarvik/layouts/changed'].sort();
    const round = async (n: number) => {
      await eventually(() => expect([...broker.asked].sort()).toEqual(everyTopic));
      received.length = 0;
      for (const [i, instr] of instruments.entries()) {
        await broker.publish(topics[i]!, live(DATAVIEW, { instr, value: n }), (text) => gzipSync(text));
      }
      await broker.publish('zent/stream/optionflow/pro', live(OPTIONFLOW, [{ n }, { n: n + 1 }]));
      await broker.publish('zent/user/1/tarvik/layouts/changed', { n });
      await eventually(() => expect(received).toContain(`raw ${n}`));
      expect([...received].sort()).toEqual(
        [
          ...instruments.flatMap((instr) => [`a ${instr} ${n}`, `b ${instr} ${n}`]),
          `flow ${n}`,
          `flow ${n + 1}`,
          `raw ${n}`,
        ].sort(),
      );
    };
    await round(1);
    for (const n of [10, 20]) {
      await broker.stop();
      await eventually(() => expect(client.connectionState).not.toBe(ConnectionState.CONNECTED));
      await broker.start();
      await round(n);
    }
    unbind();
  });

  it('leaves a topic to the broker only as long as somebody wants it', async () => {
    createClient();
    const first = await client.subscribe(DATAVIEW, { instr: equals('M') });
    const second = await client.subscribe(DATAVIEW, { instr: equals('M') });
    const messages: unknown[] = [];
    client.onMessage(({ data }) => messages.push(data));
    first!();
    await client.subscribe(DATAVIEW, { instr: equals('IF') });
    await broker.publish(quoteTopic('M'), { symbol: 'M', last_trade_price: 3 });
    await eventually(() => expect(messages).toHaveLength(1));
    expect(messages[0]).toMatchObject({ instr: 'M', value: 3 });
    second!();
    await client.subscribe(OPTIONFLOW);
    await broker.publish(quoteTopic('M'), { instr: 'M', value: 4 });
    await broker.publish(quoteTopic('IF'), { instr: 'IF', value: 5 });
    await eventually(() => expect(messages.at(-1)).toMatchObject({ value: 5 }));
    expect(messages).toHaveLength(2);
  });

  it('goes without the topics that the broker refuses, and asks again later', async () => {
    broker.refuse = (topic) => topic === quoteTopic('M');
    createClient();
    const messages: unknown[] = [];
    client.onMessage(({ data }) => messages.push(data));
    await Promise.all(['M', 'IF'].map((instr) => client.subscribe(DATAVIEW, { instr: equals(instr) })));
    broker.refuse = () => false;
    await client.subscribe(OPTIONFLOW);
    for (const instr of ['M', 'IF']) await broker.publish(quoteTopic(instr), { instr });
    await eventually(() => expect(messages).toHaveLength(2));
    expect(broker.asked.filter((topic) => topic === quoteTopic('IF'))).toHaveLength(1);
  });

  it('follows the signed-in user from tier to tier', async () => {
    profiles = {};
    createClient();
    await client.subscribe(OPTIONGREEKS, { prodUnd: equals('M'), expiry_month: equals('2509') });
    expect(broker.asked).toEqual([]);
    for (const tier of ['basic', 'pro']) {
      profiles = { [OPTIONGREEKS]: tier };
      await client.refreshAuthorization();
      await eventually(() =>
        expect(broker.asked.at(-1)).toBe(`zent/stream/optiongreeks/${tier}/prodUnd/M/expiry_month/2509`),
      );
    }
  });
});

describe('without a broker', () => {
  it('there is no live data and no attempt', async () => {
    const authorize = vi.fn();
    createClient({ brokerUrl: '', authorize });
    await client.connect();
    expect(await client.subscribe(OPTIONFLOW)).toBeNull();
    expect(await client.subscribeRawTopic('a', () => {})).toBeNull();
    expect(authorize).not.toHaveBeenCalled();
  });

  it('that answers, the client gives up in time and tries again', async () => {
    const connections: object[] = [];
    const silent = createTcpServer((socket) => {
      connections.push(socket.on('error', () => {}));
    });
    await new Promise<void>((resolve) => silent.listen(0, '127.0.0.1', resolve));
    const { port } = silent.address() as AddressInfo;
    createClient({ brokerUrl: `ws://127.0.0.1:${port}/mqtt`, connectTimeout: 20 });
    const unsubscribe = await client.subscribe(OPTIONFLOW);
    expect(unsubscribe).toBeTypeOf('function');
    await eventually(() => expect(connections.length).toBeGreaterThan(2));
    await client.destroy();
    silent.close();
  });

  it('waits longer after every failure, up to a minute, and no longer for those who subscribe meanwhile', async () => {
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
    const waits = vi.spyOn(globalThis, 'setTimeout');
    try {
      createClient({ brokerUrl: 'no address', reconnectPeriod: 3000 });
      await client.connect();
      for (let failure = 0; failure < 5; failure++) {
        await client.subscribe(OPTIONFLOW);
        await vi.advanceTimersToNextTimerAsync();
      }
      expect(waits.mock.calls.map(([, delay]) => delay)).toEqual([6000, 12000, 24000, 48000, 60000, 60000]);
    } finally {
      vi.useRealTimers();
    }
  });
});
