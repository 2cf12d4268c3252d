// @vitest-environment happy-dom
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import type { ReactNode } from 'react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { GexReplayFrame } from '@/http/gamma/gamma-contract';
import { gexQueries } from '@/http/gamma/gamma-queries';
import { HOUR_MS } from '@/shared-core/clock';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { RealtimeContext } from '@/shared-realtime/realtime-context';
import { GexLiveWorkbench } from './GexLiveWorkbench';
import { type GexSymbol, gexSymbolOf } from './structure/gex-symbol';
import type { GexChartOverlay } from './structure/live-structure';

const DATE = '2026-03-18';
const feed = { setLive: vi.fn() };
vi.mock('./bars/use-chart-bars', () => ({
  useChartBars: () => ({ feed, state: { kind: 'ready', bars: [], tradingDay: DATE } }),
}));
/** The wall that is drawn. */
vi.mock('./chart/MasterChart', () => ({
  MasterChart: ({ levels, footerTrailing }: { levels: GexChartOverlay; footerTrailing: ReactNode }) => (
    <>
      <output>{levels.callWall}</output>
      {footerTrailing}
    </>
  ),
}));

const DATE_MS = Date.parse(`${DATE}T10:00:00+08:00`);
const symbolOf = (month: string) =>
  gexSymbolOf({ productUnd: 'M', exchange: 'DCE' } as ProductProfile, month);
const symbol = symbolOf('202609');
const month = { expiry: '202609', exchange: 'DCE' };
const levels = { call_wall: 4100, put_wall: null, gamma_flip: null, net_gex_bn: 1 };
const structure = {
  strikes: {},
  expiries: [{ code: '202609', has_gamma: true, agg: levels }],
  events_by_exp: { 202609: [{ kind: 'break_up', ts: '09:30', sym: 'M' }] },
  awaiting_session: false,
  replay_date: DATE,
};
const none = () => () => {};
const realtime = { subscribe: none, getLastData: () => null, onLinked: none };

let queries: QueryClient;
const tell = (changes: Partial<typeof structure> = {}) =>
  queries.setQueryData(gexQueries.latest('M', month).queryKey, { ...structure, ...changes } as never);

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'], now: DATE_MS });
  vi.stubGlobal('fetch', () => new Promise(() => {}));
  queries = new QueryClient();
  tell();
});
afterEach(() => {
  cleanup();
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

const pageOf = (shown: GexSymbol) => (
  <QueryClientProvider client={queries}>
    <RealtimeContext value={realtime as never}>
      <GexLiveWorkbench symbol={shown} active refetchOptionMetrics={async () => {}} />
    </RealtimeContext>
  </QueryClientProvider>
);

it('goes on with the present when a session begins during a replay', async () => {
  queries.setQueryData(
    gexQueries.replay('M', DATE, month).queryKey,
    ['09:05', '09:30'].map((clock) => ({ ...levels, call_wall: 4000, ts: clock }) as GexReplayFrame),
  );
  render(pageOf(symbol));
  const wall = () => screen.getAllByRole('status')[0]?.textContent;
  fireEvent.click(await screen.findByRole('button', { name: /^09:30/ }));
  expect([wall(), feed.setLive.mock.lastCall]).toEqual(['4000', [false]]);

  // Until its first data have come, there is no button that leads back.
  await act(async () => void tell({ awaiting_session: true }));
  await vi.waitFor(() => expect([wall(), feed.setLive.mock.lastCall]).toEqual(['4100', [true]]));
});

it('asks for the sum of all months anew when another month is opened', () => {
  const { queryKey } = gexQueries.latestStrikeExpiry('M');
  queries.setQueryData(queryKey, structure as never);
  const { rerender } = render(pageOf(symbol));
  expect(queries.isFetching({ queryKey })).toBe(0);
  vi.setSystemTime(DATE_MS + HOUR_MS);
  rerender(pageOf(symbolOf('202611')));
  expect(queries.isFetching({ queryKey })).toBe(1);
});
