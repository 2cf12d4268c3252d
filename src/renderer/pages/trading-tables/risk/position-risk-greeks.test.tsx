// @vitest-environment happy-dom
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { act, cleanup, renderHook } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';
import { marketKeys } from '@/http/market/market-keys';
import { RealtimeContext, type RealtimeContextValue } from '@/shared-realtime/realtime-context';
import type { RecordListener } from '@/shared-realtime/subscription-manager';
import { usePositionRiskGreeks } from './use-position-risk-greeks';

afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

const ID = 'm2609-P-3000';
const SUBSCRIPTIONS = [
  {
    key: 'M',
    productUnd: 'M',
    expiration: '202609',
    instrumentIds: [ID],
    instrumentIdByStrikeSide: new Map([['P:3000', ID]]),
  },
];
const chain = (de: number | string) => ({
  context: { i: { i: [], c: { m: [{ exp: '202609', s: { 3000: { p: { cc: ID, de } } } }] } } },
});

it('shows whatever is newer: live greeks, or a chain that was loaded after a silence', async () => {
  vi.useFakeTimers();
  const client = new QueryClient({ defaultOptions: { queries: { staleTime: Number.POSITIVE_INFINITY } } });
  const load = (delta: number | string) =>
    act(async () => {
      vi.advanceTimersByTime(1000);
      client.setQueryData(marketKeys.dto('M', ['202609']), chain(delta));
      await vi.advanceTimersByTimeAsync(1000);
    });
  await load('-0.1');
  let send: RecordListener = () => {};
  const subscribe: RealtimeContextValue['subscribe'] = (_source, _filter, listener) => {
    send = listener;
    return () => {};
  };
  const { result } = renderHook(() => usePositionRiskGreeks(SUBSCRIPTIONS), {
    wrapper: ({ children }) => (
      <QueryClientProvider client={client}>
        <RealtimeContext value={{ subscribe } as RealtimeContextValue}>{children}</RealtimeContext>
      </QueryClientProvider>
    ),
  });
  const delta = () => result.current.getState().byInstrumentId.get(ID)?.delta;
  expect(delta()).toBe(-0.1);
  act(() => send({ optiongreeks: { 'P:3000': { delta: '-0.2' } } }));
  expect(delta()).toBe(-0.2);
  await load(-0.3);
  expect(delta()).toBe(-0.3);
});
