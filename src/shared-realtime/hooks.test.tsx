// @vitest-environment happy-dom
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { act, cleanup, renderHook, waitFor } from '@testing-library/react';
import type { ReactNode } from 'react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { initApiClient } from '@/http/client/api-client';
import { DATA_SOURCES } from '@/http/live/live-contract';
import { normalizeProductProfile, type ProductProfile } from '@/shared-core/products/product-profile';
import { RealtimeContext } from './realtime-context';
import { equals } from './subscription-filter';
import { SubscriptionManager, type TransportMessage } from './subscription-manager';
import { useMarketBars } from './use-market-bars';
import { useSubscribe } from './use-subscribe';

const { DATAVIEW } = DATA_SOURCES;
let manager: SubscriptionManager;
let upstream: TransportMessage[];
let wrapper: (props: { children: ReactNode }) => ReactNode;

beforeEach(() => {
  manager = new SubscriptionManager();
  upstream = [];
  manager.setSendMessageCallback((message) => upstream.push(message));
  const context = {
    subscribe: manager.subscribe.bind(manager),
    unsubscribe: manager.unsubscribe.bind(manager),
    getLastData: manager.getLastData.bind(manager),
    subscribeTopic: () => () => {},
    onLinked: () => () => {},
    onLinkLost: () => () => {},
  };
  const queryClient = new QueryClient();
  wrapper = ({ children }) => (
    <QueryClientProvider client={queryClient}>
      <RealtimeContext value={context}>{children}</RealtimeContext>
    </QueryClientProvider>
  );
});
afterEach(() => {
  cleanup();
  vi.unstubAllGlobals();
});

it('keeps a subscription while its filter says the same, and calls the latest listener', () => {
  const heard: string[] = [];
  const { result, rerender, unmount } = renderHook(
    ({ instr, name }) =>
      useSubscribe({
        source: DATAVIEW,
        filter: { instr: equals(instr) },
        onData: ({ value }) => heard.push(`${name} ${value}`),
        returnData: true,
      }),
    { wrapper, initialProps: { instr: 'M', name: 'first' } },
  );
  rerender({ instr: 'M', name: 'second' });
  act(() =>
    manager.dispatchByFilter(DATAVIEW, [
      { instr: 'M', value: 1 },
      { instr: 'IF', value: 2 },
    ]),
  );
  expect(result.current).toMatchObject({ hasData: true, data: { value: 1 } });
  expect(heard).toEqual(['second 1']);
  expect(upstream.map(({ t }) => t).join('')).toBe('s');
  rerender({ instr: 'IF', name: 'second' });
  expect(result.current.data).toBeNull();
  unmount();
  expect(upstream.map(({ t }) => t).join('')).toBe('susu');
});

it('closes the bars of known contracts at their live prices', async () => {
  vi.stubGlobal('fetch', async () =>
    Response.json({
      code: 0,
      result: [
        { ts_code: 'M:202509', close: 3000, pre_close: 2990 },
        { ts_code: 'X:202509', close: 1, pre_close: 1 },
      ],
    }),
  );
  initApiClient({ baseURL: 'http://service.test/api', enableClientTicket: false });
  const productProfiles = [
    normalizeProductProfile({
      symbol: 'OPT_DCE_M',
      product_und: 'M',
      symbol_und: 'FUT_DCE_M',
    }) as ProductProfile,
  ];
  const { result, rerender } = renderHook(({ symbols }) => useMarketBars(symbols, { productProfiles }), {
    wrapper,
    initialProps: { symbols: ['X:202509', 'M:202509', 'M'] },
  });
  await waitFor(() => expect(result.current.lastBarsBySymbol.size).toBe(2));
  const prices = [3010, 0, Number.MAX_VALUE].map((value) => ({ instr: 'FUT_DCE_M:202509', value }));
  act(() => manager.dispatchByFilter(DATAVIEW, prices));
  rerender({ symbols: ['M', 'M:202509', 'X:202509', 'M'] });
  await waitFor(() =>
    expect([...result.current.lastBarsBySymbol.values()].map(({ close }) => close)).toEqual([3010, 1]),
  );
  expect(upstream).toHaveLength(1);
});
