// @vitest-environment happy-dom
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { act, cleanup, renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { marketApi } from '@/http/market/market-queries';
import { MINUTE_MS, SECOND_MS } from '@/shared-core/clock';
import { RealtimeContext, type RealtimeContextValue } from '@/shared-realtime/realtime-context';
import { MARKET_SETTINGS_DEFAULTS } from '../settings';
import { receiveMarketRecord } from './live-market';
import { useTarvikMarketData } from './use-market-data';

const client = new QueryClient();
const realtime = { subscribe: () => () => {}, onLinked: () => () => {} } as Partial<RealtimeContextValue>;
const LIST = [{ product: 'M', prodUnd: 'M' }];

function useMarket() {
  const { query, rows } = useTarvikMarketData(MARKET_SETTINGS_DEFAULTS, []);
  return { isOld: query.isError, count: rows?.length };
}

const openPage = () =>
  renderHook(useMarket, {
    wrapper: ({ children }) => (
      <QueryClientProvider client={client}>
        <RealtimeContext value={realtime as RealtimeContextValue}>{children}</RealtimeContext>
      </QueryClientProvider>
    ),
  }).result;

const wait = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms));

beforeEach(() => {
  vi.useFakeTimers({ now: Date.parse('2026-03-18T10:14:30+08:00') });
});
afterEach(() => {
  cleanup();
  client.clear();
  vi.restoreAllMocks();
  vi.useRealTimers();
});

it('says that the figures are old while neither live data nor the service answer', async () => {
  const ask = vi.spyOn(marketApi, 'getCtamapAll').mockResolvedValueOnce(LIST);
  const page = openPage();
  await wait(SECOND_MS);
  expect(page.current).toEqual({ isOld: false, count: 1 });

  ask.mockImplementation(
    () => new Promise((_, reject) => setTimeout(() => reject(new Error('请求超时')), 15 * SECOND_MS)),
  );
  await wait(3 * MINUTE_MS);
  expect(page.current).toEqual({ isOld: true, count: 1 });
});

it('soon asks again for a list that failed while the figures go on live', async () => {
  const ask = vi.spyOn(marketApi, 'getCtamapAll').mockResolvedValueOnce(LIST).mockRejectedValue(new Error());
  const page = openPage();
  const trade = async (seconds: number) => {
    for (let second = 0; second < seconds; second += 10) {
      receiveMarketRecord({ product: 'M', price: 3000 + second });
      await wait(10 * SECOND_MS);
    }
  };
  await trade(60);
  expect(page.current.isOld).toBe(true);
  ask.mockResolvedValue(LIST);
  await trade(40);
  expect(page.current.isOld).toBe(false);
});
