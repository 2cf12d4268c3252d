// @vitest-environment happy-dom
import { QueryClient, QueryClientProvider, useQuery } from '@tanstack/react-query';
import { act, cleanup, renderHook, waitFor } from '@testing-library/react';
import type { ReactNode } from 'react';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { useStore } from 'zustand';
import { createProductStore } from '@/shared-core/products/product-store';
import { chartQueries } from './charts/charts-queries';
import { initApiClient } from './client/api-client';
import { marketQueries } from './market/market-queries';
import { createProductProfileHooks } from './reference/create-product-profile-hooks';
import { createStaticSlot, loadStatic } from './reference/load-static';
import { createWatchlistHooks } from './watchlist/create-watchlist-hooks';

/** The service as far as these hooks ask it. */
let items: { id: number; symbol: string; sort_order: number }[];
let group: { id: number } | null;
let requests: string[];
let isSilent: boolean;
let isRefusing: boolean;

const answer = (method: string, path: string, body: unknown): unknown => {
  if (path === 'watchlist') return { group, items };
  if (path === 'holidays/SHFE') return '20241231,20250101,20250128';
  if (path === 'reference/product-profiles') {
    return [
      { symbol: 'OPT_DCE_M', product: 'M', product_und: 'M', exps: [{ exp: '202509', expDate: '20990915' }] },
      {
        symbol: 'OPT_CFFEX_IO',
        product: 'IO',
        product_und: 'IF',
        exps: [{ exp: '202510', expDate: '20991017' }],
      },
    ];
  }
  requests.push(`${method} ${path} ${JSON.stringify(body)}`);
  if (isSilent) throw new TypeError('connection lost');
  return {};
};

const wrapper = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>
);
let queryClient: QueryClient;

beforeEach(() => {
  requests = [];
  isSilent = false;
  isRefusing = false;
  group = { id: 9 };
  items = [
    { id: 1, symbol: 'M', sort_order: 0 },
    { id: 2, symbol: 'IF:202509', sort_order: 1 },
  ];
  queryClient = new QueryClient({ defaultOptions: { queries: { retry: false } } });
  vi.stubGlobal('fetch', async (url: string, init: RequestInit) => {
    const path = new URL(url).pathname.replace('/api/', '');
    const body = init.body ? JSON.parse(String(init.body)) : undefined;
    const result = answer(init.method ?? 'GET', path, body);
    if (isRefusing && init.method === 'DELETE')
      return Response.json({ code: 404, message: 'refused' }, { status: 404 });
    return Response.json({ code: 0, result });
  });
  initApiClient({ baseURL: 'http://service.test/api', enableClientTicket: false });
});
afterEach(() => {
  cleanup();
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

describe('the watchlist', () => {
  const storeOf = (user: { id: number } | null) => {
    const account = { user, isAuthenticated: user !== null };
    return Object.assign(<T,>(select: (state: typeof account) => T) => select(account), {
      getState: () => account,
    });
  };
  const onEdited = vi.fn();
  const { useWatchlist } = createWatchlistHooks({ useAuthStore: storeOf({ id: 5 }), onEdited });

  it('shows an edit, and reads the list anew when nobody knows what became of it', async () => {
    const { result } = renderHook(useWatchlist, { wrapper });
    await expect(result.current.removeItem('M')).rejects.toThrow('自选列表尚未就绪');
    await waitFor(() => expect(result.current.isReady).toBe(true));
    expect(result.current).toMatchObject({ symbols: ['M', 'IF:202509'], isLoading: false, error: null });
    expect(result.current.hasSymbol('M')).toBe(true);

    await act(() => result.current.reorderItems([...result.current.items].reverse()));
    expect(requests).toEqual([
      'PUT watchlist/order {"groupId":9,"updates":[{"id":2,"sort_order":0},{"id":1,"sort_order":1}]}',
    ]);
    await waitFor(() => expect(result.current.symbols).toEqual(['IF:202509', 'M']));
    expect(onEdited).toHaveBeenCalledExactlyOnceWith('5');

    // Stored, but the answer is lost.
    isSilent = true;
    items = [items[1]!];
    await act(() => expect(result.current.removeItem('M')).rejects.toThrow());
    await waitFor(() => expect(result.current.symbols).toEqual(['IF:202509']));
    expect(onEdited).toHaveBeenCalledTimes(2);
  });

  it('calls no removal failed of what is gone already, and shows what else has changed', async () => {
    const { result } = renderHook(useWatchlist, { wrapper });
    await waitFor(() => expect(result.current.isReady).toBe(true));
    isRefusing = true;
    await act(() => expect(result.current.removeItem('M')).rejects.toThrow('refused'));
    await waitFor(() => expect(result.current.symbols).toEqual(['M', 'IF:202509']));

    // Another terminal was faster.
    items = [items[1]!, { id: 3, symbol: 'CU', sort_order: 2 }];
    await act(() => result.current.removeItem('M'));
    await waitFor(() => expect(result.current.symbols).toEqual(['IF:202509', 'CU']));
  });

  it('stays away from the service while nobody is signed in', () => {
    const { result } = renderHook(
      () => createWatchlistHooks({ useAuthStore: storeOf(null) }).useWatchlist(),
      { wrapper },
    );
    expect(result.current).toMatchObject({ items: [], isLoading: false, isReady: false, error: null });
    expect(queryClient.isFetching()).toBe(0);
  });
});

it('lets the product store settle on a product of the catalogue', async () => {
  const store = createProductStore();
  const { useInitializeProducts, useProductRuntime } = createProductProfileHooks({
    useProductStore: (selector) => useStore(store, selector),
  });
  const { result } = renderHook(() => [useInitializeProducts(), useProductRuntime()] as const, { wrapper });
  expect(result.current[1]).toMatchObject({ isLoading: true, expiration: null });
  await waitFor(() => expect(result.current[1].isReady).toBe(true));
  expect(result.current[1]).toMatchObject({ productUnd: 'M', expiration: '202509' });
  act(() => {
    expect(result.current[1].selectByKey('nothing')).toBe(false);
    expect(result.current[1].selectByKey('IO')).toBe(true);
  });
  expect(result.current[1]).toMatchObject({ productUnd: 'IF', expiration: '202510' });
});

it('loads a month of options anew for a view that comes back: what was live in it went with the view', async () => {
  const chain = chartQueries.optionChainSnapshot({ productUnd: 'M', expiration: '202509' });
  queryClient.setQueryData(chain.queryKey, null, { updatedAt: Date.now() - 3_600_000 });
  renderHook(() => useQuery(chain), { wrapper });
  await waitFor(() => expect(requests).toEqual([expect.stringMatching(/^GET dto\/M /)]));
});

it("knows this year's holidays from the exchange's new year on", async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: Date.parse('2024-12-31T16:30Z') });
  expect(await queryClient.fetchQuery(marketQueries.holidays())).toEqual(['20250101', '20250128']);
});

it('loads a static list once, and again only after a failure', async () => {
  const slot = createStaticSlot<string>();
  const fetchValue = vi.fn().mockResolvedValueOnce({}).mockResolvedValue(['a']);
  const load = () => loadStatic(slot, 'codes', 'symbol/codes', fetchValue);
  await expect(load()).rejects.toThrow('symbol/codes');
  expect(await Promise.all([load(), load()])).toEqual([['a'], ['a']]);
  expect(await loadStatic(createStaticSlot(), 'codes', 'symbol/codes', fetchValue)).toEqual(['a']);
  expect(fetchValue).toHaveBeenCalledTimes(2);
});
