// @vitest-environment happy-dom
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { act, cleanup, renderHook } from '@testing-library/react';
import type { PropsWithChildren } from 'react';
import { afterEach, expect, it, vi } from 'vitest';
import { chartKeys } from '@/http/charts/charts-queries';
import { DATA_SOURCES } from '@/http/live/live-contract';
import { formatTime } from '@/shared-core/clock';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { RealtimeContext, type RealtimeContextValue } from '@/shared-realtime/realtime-context';
import type { StreamRecord } from '@/shared-realtime/subscription-filter';
import type { OptionChainModel } from '../../../shared/option-chain-parts/model/chain-model';
import { useFocusedStrike } from './use-focused-strike';
import { useOptionChainLiveRuntime } from './use-option-chain-live-runtime';

afterEach(cleanup);

const PROFILE = {
  productUnd: 'M',
  symbolUnd: 'FUT_DCE_M',
  optionMinimumPriceMove: 0.5,
  availableExpirations: [{ exp: '202511', expDate: '20251024' }],
} as ProductProfile;
const option = (cc: string) => ({ cc, b: 20, a: 21, l: 20, iv: 18 });
const LOADED = {
  context: {
    i: {
      i: [{ s: 'M2511', cc: 'm2511', l: 3010 }],
      c: { M2511: { exp: '2511', s: { 3000: { c: option('m2511-C-3000'), p: option('m2511-P-3000') } } } },
    },
  },
};

it('feeds a chain from the service alone, and measures its prices only when asked', () => {
  const listeners = new Map<string, Set<(record: StreamRecord) => void>>();
  const realtime = {
    getLastData: () => null,
    subscribe(source, _filter, listener) {
      const heard = listeners.get(source) ?? new Set();
      listeners.set(source, heard.add(listener));
      return () => void heard.delete(listener);
    },
  } as Partial<RealtimeContextValue> as RealtimeContextValue;
  const client = new QueryClient();
  client.setQueryData(chartKeys.optionChainSnapshot({ productUnd: 'M', expiration: '202511' }), LOADED);
  const wrapper = ({ children }: PropsWithChildren) => (
    <QueryClientProvider client={client}>
      <RealtimeContext value={realtime}>{children}</RealtimeContext>
    </QueryClientProvider>
  );
  const request: Parameters<typeof useOptionChainLiveRuntime>[0] = {
    activeProfile: PROFILE,
    activeExpiration: '202511',
  };
  const { result, rerender } = renderHook(useOptionChainLiveRuntime, { wrapper, initialProps: request });
  const tell = (mbid: number) => {
    const message = {
      prodUnd: 'M',
      expiry_month: '2511',
      last_update: formatTime(Date.now(), 'YYYY-MM-DD HH:mm:ss'),
      optiongreeks: { 'C:3000': { mbid } },
    };
    act(() => {
      for (const hear of [...(listeners.get(DATA_SOURCES.OPTIONGREEKS) ?? [])]) hear(message);
    });
    const { source, activitySource } = result.current;
    const bid = source.getSnapshot()?.quotesByCode.get('m2511-C-3000')?.bid;
    return [bid, activitySource.getSnapshot().input.state];
  };
  expect(tell(22)).toEqual([22, 'disabled']);
  rerender({ ...request, trackActivity: true });
  expect(tell(23)).toEqual([23, 'receiving']);
  rerender({ ...request, live: false });
  expect([result.current.staticRows, listeners.get(DATA_SOURCES.OPTIONGREEKS)?.size]).toEqual([[], 0]);
});

it('turns to the strike that a click names, and to the contract where one place lists it', () => {
  const quotes = ['call', 'put', 'twice'].map((contract_code) => [contract_code, { contract_code }] as const);
  const model = { quotesByCode: new Map(quotes) } as unknown as OptionChainModel;
  const runtime = {
    source: { getSnapshot: () => model, subscribe: () => () => {} },
    staticRows: [
      { strike: 2.45, callCode: 'call', putCode: 'twice' },
      { strike: 2.5, callCode: 'twice', putCode: 'put' },
    ],
  };
  const onSelectStrike = vi.fn();
  const request = { chainKey: 'M202511', runtime, focusedStrike: 2.45, onSelectStrike };
  const { result, rerender } = renderHook(useFocusedStrike, { initialProps: request });
  act(() => result.current.onFocusStrike?.(3));
  act(() => result.current.onSelectInstrument?.('twice'));
  expect([result.current.focusedStrike, onSelectStrike.mock.calls]).toEqual([2.45, []]);
  act(() => result.current.onFocusStrike?.(2.5));
  act(() => result.current.onSelectInstrument?.('put'));
  expect(onSelectStrike.mock.calls).toEqual([
    [2.5, undefined],
    [2.5, 'P'],
  ]);
  expect([result.current.focusedStrike, result.current.focusToken]).toEqual([2.5, 2]);
  rerender({ ...request, chainKey: 'M202601' });
  expect(result.current.focusedStrike).toBe(2.45);
});
