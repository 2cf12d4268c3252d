import { EventEmitter } from 'node:events';
import type { MqttClient } from 'mqtt';
import { expect, it, vi } from 'vitest';
import { BrokerLink } from './broker-link';

it('lets later topics go out when the broker leaves one without an answer', async () => {
  vi.useFakeTimers();
  const asked: string[] = [];
  const client = Object.assign(new EventEmitter(), {
    connected: true,
    subscribe: (topics: string[], _options: object, done: () => void) => {
      asked.push(...topics);
      if (!topics.includes('silent')) done();
    },
  });
  const listener = () => {};
  const link = new BrokerLink(client as unknown as MqttClient, {
    onConnected: listener,
    onReconnecting: listener,
    onError: listener,
    onClosed: listener,
    onMessage: listener,
  });
  void link.syncTopics(new Set(['silent']));
  await vi.advanceTimersByTimeAsync(0);
  const later = link.syncTopics(new Set(['silent', 'later']));
  await vi.advanceTimersByTimeAsync(9000);
  expect(asked).toEqual(['silent']);
  await vi.advanceTimersByTimeAsync(1000);
  await later;
  expect(asked).toEqual(['silent', 'later']);
  vi.useRealTimers();
});
