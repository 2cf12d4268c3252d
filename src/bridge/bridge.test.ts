import { describe, expect, expectTypeOf, it, vi } from 'vitest';
import { type BridgeTransport, bridgeMembers, createElectronApi, type ElectronApi } from '.';

/** Runs the function as the windows do: from its text alone. */
function installedFromText(transport: BridgeTransport): ElectronApi {
  const create = new Function(`return ${createElectronApi.toString()}`)() as typeof createElectronApi;
  return create(JSON.parse(JSON.stringify(bridgeMembers)), transport);
}

function recordingTransport() {
  const listeners = new Set<(payload: unknown) => void>();
  return {
    listeners,
    platform: 'linux',
    requestSync: vi.fn((): unknown => 'token'),
    request: vi.fn(async (): Promise<unknown> => true),
    send: vi.fn(),
    subscribe: vi.fn((_channel: string, listener: (payload: unknown) => void) => {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    }),
  };
}

describe('the window’s bridge object', () => {
  it('offers every member, each on a channel of its own', () => {
    const api = installedFromText(recordingTransport());
    expect(Object.keys(api)).toHaveLength(63);
    const channels = Object.values(bridgeMembers).map((member) => member.channel);
    expect(new Set(channels).size).toBe(channels.length);
    expect(Object.isFrozen(api)).toBe(true);
  });

  it('sends the arguments in order and hands the answer back', async () => {
    const transport = recordingTransport();
    const api = installedFromText(transport);
    expect(api.getPlatform()).toBe('linux');
    expect(api.readAuthToken()).toBe('token');
    await expect(api.openExternalUrl('https://example.org')).resolves.toBe(true);
    api.replyCtpRisk('7', true);
    expect(transport.request).toHaveBeenCalledWith('app:open-external-url', 'https://example.org');
    expect(transport.send).toHaveBeenCalledWith('ctp:risk-reply', '7', true);
  });

  it('keeps the registrations of one callback apart', () => {
    const transport = recordingTransport();
    const api = installedFromText(transport);
    const callback = vi.fn();
    const removeFirst = api.onMaximizedWindowChanged(callback);
    api.onMaximizedWindowChanged(callback);
    removeFirst();
    removeFirst();
    for (const listener of transport.listeners) listener(true);
    expect(callback.mock.calls).toEqual([[true]]);
  });

  it('types both ends from the table', () => {
    expectTypeOf<ElectronApi['isMainWindow']>().returns.toEqualTypeOf<boolean>();
    expectTypeOf<ElectronApi['isMaximizedWindow']>().returns.toEqualTypeOf<Promise<boolean>>();
    const probe = (api: ElectronApi) => api.invokeCtp({ type: 'start-reverse-position', input: {} as never });
    expectTypeOf(probe).returns.toEqualTypeOf<Promise<string | null>>();
    expectTypeOf<ElectronApi['unsubscribeCtp']>().returns.toEqualTypeOf<void>();
  });
});
