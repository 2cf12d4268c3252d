import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { DATA_SOURCES } from '@/http/live/live-contract';
import { DEFAULT_REALTIME_MQTT_CONFIG, type StreamProfiles } from './realtime-mqtt-client';
import { createRealtimeSession } from './realtime-session';
import { eventually, TestBroker } from './test-broker';

let broker: TestBroker;
let profiles: StreamProfiles;
let announceUser: () => void;
let frames: (() => void)[];
const paint = () => {
  for (const frame of frames.splice(0)) frame();
};

const createSession = () =>
  createRealtimeSession(
    { ...DEFAULT_REALTIME_MQTT_CONFIG, brokerUrl: broker.url },
    {
      readStreamProfiles: () => profiles,
      onUserChanged: (listener) => {
        announceUser = listener;
        return () => {
          announceUser = () => {};
        };
      },
    },
  );

beforeEach(async () => {
  frames = [];
  vi.stubGlobal('requestAnimationFrame', (frame: () => void) => frames.push(frame));
  vi.stubGlobal('window', new EventTarget());
  profiles = { [DATA_SOURCES.CTAMAP]: 'basic' };
  broker = new TestBroker();
  await broker.start();
});
afterEach(async () => {
  await broker.stop();
  vi.unstubAllGlobals();
});

it('serves what was subscribed before it began, and follows the signed-in user', async () => {
  const { context, start } = createSession();
  const records: unknown[] = [];
  const notices: unknown[] = [];
  context.subscribe(DATA_SOURCES.CTAMAP, undefined, (record) => records.push(record.product));
  const stopListening = context.subscribeTopic('notice', ({ data }) => notices.push(data));
  context.subscribeTopic('unwanted', () => {})();
  const askedWhenLinked: number[] = [];
  context.onLinked(() => askedWhenLinked.push(broker.asked.length));
  const stop = start();
  expect(broker.asked).toEqual([]);
  paint();
  await eventually(() => expect([...broker.asked].sort()).toEqual(['notice', 'zent/stream/ctamap/basic']));

  profiles = { [DATA_SOURCES.CTAMAP]: 'pro' };
  announceUser();
  await eventually(() => expect(broker.asked.slice(2).sort()).toEqual(['notice', 'zent/stream/ctamap/pro']));
  await eventually(() => expect(askedWhenLinked.at(-1)).toBe(4));
  stopListening();
  await broker.publish('zent/stream/ctamap/pro', [{ product: 'M' }, { product: 'IO' }]);
  await eventually(() => expect(records).toEqual(['M', 'IO']));
  const late: unknown[] = [];
  context.subscribe(DATA_SOURCES.CTAMAP, undefined, (record) => late.push(record.product));
  expect(late).toEqual(['IO']);
  expect(notices).toEqual([]);
  stop();
  await eventually(() => expect(broker.clientCount).toBe(0));
});

it('comes back with the network', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  const { context, start } = createSession();
  const lost = vi.fn();
  context.onLinkLost(lost);
  const stop = start();
  paint();
  await eventually(() => expect(broker.clientCount).toBe(1));
  await broker.stop();
  await eventually(() => expect(lost).toHaveBeenCalled());
  await broker.start();
  window.dispatchEvent(new Event('online'));
  await eventually(() => expect(broker.clientCount).toBe(1));
  stop();
});

it('never connects when it ends before the first paint', async () => {
  const { context, start } = createSession();
  start()();
  paint();
  context.subscribeTopic('notice', () => {})();
  await new Promise((resolve) => setTimeout(resolve));
  expect(broker.clientCount).toBe(0);
});
