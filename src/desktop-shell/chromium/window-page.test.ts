import { expect, it, vi } from 'vitest';
import { Emitter } from '../emitter';
import type { WindowEvents } from '../types';
import type { DevToolsEvent } from './devtools';
import { encodePayload } from './payload';
import { WindowPage, type WindowPageOptions } from './window-page';

const ORIGIN = 'https://app.example';

function openPage() {
  const send = vi.fn(async (_method: string) => ({}));
  const events = new Emitter<WindowEvents>(() => {});
  const loaded = vi.fn();
  events.on('pageLoaded', loaded);
  const page = new WindowPage({
    devtools: { send },
    pages: { isOwnOrigin: (origin: string) => origin === ORIGIN },
    events,
    pageScript: '',
    binding: 'post',
    receiver: 'receive',
    title: '',
    backgroundColor: '#000000',
    onMessage: () => {},
    onReady: () => {},
    mayClose: () => true,
  } as unknown as WindowPageOptions);
  const tell = (method: string, params: object) => page.handleEvent({ method, params } as DevToolsEvent);
  const load = (origin: string, runsScript: boolean) => {
    tell('Page.frameNavigated', { frame: { url: `${origin}/` } });
    const context = { id: 1, origin, auxData: { isDefault: true, frameId: 'target' } };
    tell('Runtime.executionContextCreated', { context });
    const payload = encodePayload(['started']);
    if (runsScript) tell('Runtime.bindingCalled', { name: 'post', payload, executionContextId: 1 });
    tell('Page.loadEventFired', {});
  };
  const countReloads = async () => {
    await new Promise(setImmediate);
    return send.mock.calls.filter(([method]) => method === 'Page.reload').length;
  };
  return { page, load, loaded, countReloads };
}

it('loads a page anew that came without its bridge, but not for ever', async () => {
  const { page, load, loaded, countReloads } = openPage();
  await page.attach({ targetId: 'target', sessionId: 'session' });
  load(ORIGIN, false);
  expect([await countReloads(), loaded.mock.calls.length]).toEqual([1, 0]);
  load(ORIGIN, true);
  load('https://elsewhere.example', false);
  expect([await countReloads(), loaded.mock.calls.length]).toEqual([1, 2]);
  for (let time = 0; time < 9; time += 1) load(ORIGIN, false);
  expect(await countReloads()).toBe(6);
  expect(loaded).toHaveBeenCalledTimes(6);
});
