import { expect, it } from 'vitest';
import { ChannelRegistry } from '../channel-registry';
import type { ChromiumWindow } from './chromium-window';
import { createPageCalls } from './page-calls';
import { decodePayload, encodePayload } from './payload';

it('answers a document of which the browser has not told yet', async () => {
  const channels = new ChannelRegistry();
  channels.handleSync('clock', () => 7);
  const calls = createPageCalls({ channels, onPointer: () => {}, onError: () => {} });
  const window = {} as ChromiumWindow;
  const answer = await calls.answerSync(window, encodePayload([null, 'clock', []]));
  expect(decodePayload(answer)).toEqual({ value: 7 });
});
