// @vitest-environment happy-dom
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { act, cleanup, renderHook, waitFor } from '@testing-library/react';
import type { ReactNode } from 'react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { initApiClient } from '@/http/client/api-client';
import { usePastSmiles } from './use-past-smiles';

const SURFACE = { 202604: { theo_vol: [[800, 12]] } };
/** By date; a date that is not here waits until it is. */
let answers: Map<string, unknown>;
let asked: string[];

beforeEach(() => {
  answers = new Map();
  asked = [];
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  vi.stubGlobal('fetch', async (url: string) => {
    const [kind, , date = ''] = new URL(url).pathname.replace('/api/', '').split('/');
    if (kind === 'holidays') return Response.json({ code: 0, result: '20260101' });
    asked.push(date);
    const result = await vi.waitUntil(() => answers.get(date));
    return result === 'failed' ? new Response('', { status: 500 }) : Response.json({ code: 0, result });
  });
  initApiClient({ baseURL: 'http://service.test/api', enableClientTicket: false });
});
afterEach(() => {
  cleanup();
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

async function open() {
  const client = new QueryClient({ defaultOptions: { queries: { retry: false } } });
  const wrapper = ({ children }: { children: ReactNode }) => (
    <QueryClientProvider client={client}>{children}</QueryClientProvider>
  );
  const hook = renderHook(({ symbol }) => usePastSmiles(symbol, '2026-03-17'), {
    wrapper,
    initialProps: { symbol: 'OPT_SHFE_AU' },
  });
  const read = () => hook.result.current;
  await waitFor(() => expect(read().control.dates).toHaveLength(8));
  const isOn = (date: string) => Boolean(read().control.shown[date]);
  const isAwaited = (date: string) => Boolean(read().control.awaited[date]);
  return {
    ...hook,
    read,
    isOn,
    isAwaited,
    toggle: (date: string) => act(() => read().control.onToggle(date)),
  };
}

it('lays past smiles over the charts, each fetched once', async () => {
  const { toggle, isOn, read } = await open();
  answers.set('2026-03-16', SURFACE).set('2026-03-13', SURFACE);
  toggle('2026-03-16');
  toggle('2026-03-13');
  await waitFor(() => expect([isOn('2026-03-16'), isOn('2026-03-13')]).toEqual([true, true]));
  expect(read().overlay.data).toEqual({ '2026-03-16': SURFACE, '2026-03-13': SURFACE });
  toggle('2026-03-16');
  expect(isOn('2026-03-16')).toBe(false);
  toggle('2026-03-16');
  expect(isOn('2026-03-16')).toBe(true);
  expect(asked).toEqual(['2026-03-16', '2026-03-13']);
});

it.each([['failed'], [{}]])('leaves a day off that answers with %o', async (answer) => {
  const { toggle, isOn, isAwaited } = await open();
  toggle('2026-03-16');
  expect(isAwaited('2026-03-16')).toBe(true);
  answers.set('2026-03-16', answer);
  await waitFor(() => expect(isAwaited('2026-03-16')).toBe(false));
  expect(isOn('2026-03-16')).toBe(false);
});

it('switches all days off for another product, also one that is still on its way', async () => {
  const { toggle, isOn, read, rerender } = await open();
  answers.set('2026-03-16', SURFACE);
  toggle('2026-03-16');
  await waitFor(() => expect(isOn('2026-03-16')).toBe(true));
  toggle('2026-03-13');
  rerender({ symbol: 'OPT_DCE_M' });
  expect(read().overlay).toMatchObject({ data: {}, overlay: {} });

  answers.set('2026-03-13', SURFACE).set('2026-03-12', SURFACE);
  toggle('2026-03-12');
  await waitFor(() => expect(isOn('2026-03-12')).toBe(true));
  expect(read().overlay.data).toEqual({ '2026-03-12': SURFACE });
});
