// @vitest-environment happy-dom
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { act, cleanup, renderHook, waitFor } from '@testing-library/react';
import type { ReactNode } from 'react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { initApiClient } from '@/http/client/api-client';
import type { FlowColumnSetting, RankingBody } from '@/http/flow/flow-contract';
import { useAuthStore } from '../../ground/session/auth-store';
import { useFlowRankingSettings } from './settings';
import { useRankingColumns } from './use-ranking-columns';
import { useRankingPage } from './use-ranking-page';

/** The service as far as the ranking asks it. */
let totalCount: number;
/**
 * What the service has stored as column settings; a POST replaces it whole.
 */
let columns: FlowColumnSetting[];
/**
 * The page numbers asked for, in the order of the requests.
 */
let pages: (number | undefined)[];
let client: QueryClient;

/**
 * Reads client when it renders, so each test gets the one made for it in beforeEach.
 */
const wrapper = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={client}>{children}</QueryClientProvider>
);

beforeEach(() => {
  // One row more than two pages of 50, so that a third page exists and vanishes when a single row
  // goes.
  totalCount = 101;
  columns = [];
  pages = [];
  // Data stays fresh for a minute, so a hook mounted again is served from the cache. The column
  // test depends on this.
  client = new QueryClient({ defaultOptions: { queries: { staleTime: 60_000 } } });
  // The settings store lives in its module and would otherwise carry a sort or a tab from one test
  // into the next.
  useFlowRankingSettings.setState(useFlowRankingSettings.getInitialState());
  // Has to be in place before a hook renders. A request that is not for column settings is taken
  // for a ranking.
  vi.stubGlobal('fetch', async (url: string, { method, body }: RequestInit) => {
    const sent = body ? JSON.parse(String(body)) : undefined;
    if (url.endsWith('column-settings')) {
      if (method === 'POST') columns = sent.columns;
      return Response.json({ code: 0, result: columns });
    }
    const { page = 1, pageSize = 50 } = sent as RankingBody;
    pages.push(page);
    // With 101 rows, page 3 gets min(50, 101 - 100) = 1 row. Beyond the end the difference is
    // negative, and max lifts it to 0, since Array would throw on a negative length.
    const count = Math.min(pageSize, Math.max(0, totalCount - (page - 1) * pageSize));
    return Response.json({ code: 0, result: { data: Array(count).fill({}), totalCount } });
  });
  initApiClient({ baseURL: 'http://service.test/api', enableClientTicket: false });
});
afterEach(() => {
  cleanup();
  vi.unstubAllGlobals();
});

it('begins at the first page of another list, and never stands behind the last', async () => {
  const order = { conditions: [], sortConfig: [{ id: 'oi', desc: true }] };
  const { result, rerender } = renderHook((asked: typeof order) => useRankingPage(asked, 'sector'), {
    wrapper,
    initialProps: order,
  });
  act(() => result.current.setPage(3));
  await waitFor(() => expect(result.current.query.data).toMatchObject({ page: 3, totalCount: 101 }));

  // Now two pages hold everything and page 3 is empty, so the hook has to step back to page 2.
  totalCount = 100;
  await act(() => result.current.query.refetch());
  await waitFor(() => expect(result.current.query.data?.page).toBe(2));
  expect(result.current.page).toBe(2);

  // Forgets the earlier requests. The final [1] then proves that the new order was asked for from
  // page 1 at once, without a detour through page 2.
  pages = [];
  rerender({ ...order, sortConfig: [{ id: 'oi', desc: false }] });
  await waitFor(() => expect(result.current.query.isFetching).toBe(false));
  expect([result.current.page, pages]).toEqual([1, [1]]);
});

it('takes the columns of the account, and keeps those that were saved since', async () => {
  // The account knows a single column. It must come first, and the defaults must fill up the rest
  // to 13.
  columns = [{ key: 'volume', visible: false, order: 0 }];
  const first = renderHook(useRankingColumns, { wrapper });
  await waitFor(() =>
    expect(first.result.current.columnConfig[0]).toMatchObject({ key: 'volume', visible: false }),
  );
  expect(first.result.current.columnConfig).toHaveLength(13);

  const arranged = first.result.current.columnConfig.map((entry) => ({ ...entry, visible: true }));
  await act(() => first.result.current.saveColumnConfig(arranged));
  // Only the cache and the service now remember the arrangement.
  first.unmount();
  // Within a minute the page is not asked for anew: what was loaded first must not come back.
  const again = renderHook(useRankingColumns, { wrapper });
  // Checked without waiting: the saved columns must be there on the first render.
  expect(again.result.current.columnConfig).toEqual(arranged);
  expect(columns[0]).toEqual({ key: 'volume', visible: true, order: 0 });

  // The next user has arranged none.
  columns = [];
  // The hook stays mounted, so this shows that the columns follow the user and not only the
  // mounting.
  act(() => useAuthStore.getState().setUser({ id: 2 }));
  expect(again.result.current.columnConfig[0]).not.toMatchObject({ key: 'volume' });
  // The session store is shared as well; the user must not remain signed in after the test.
  act(() => useAuthStore.getState().clearUser());
});
