// @vitest-environment happy-dom
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { act, renderHook } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';
import { marketApi } from '@/http/market/market-queries';
import { volatilityApi } from '@/http/volatility/volatility-queries';
import { MINUTE_MS, shanghaiTime } from '@/shared-core/clock';
import { useVolatilityData } from './use-volatility-data';

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

it('shows the present market in a window that was covered when it opened', async () => {
  vi.useFakeTimers({ now: shanghaiTime(2026, 3, 18, 11, 29) });
  const visibility = vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('visible');
  const turn = (state: DocumentVisibilityState) => {
    visibility.mockReturnValue(state);
    window.dispatchEvent(new Event('visibilitychange'));
  };
  const pass = (minutes: number) => act(() => vi.advanceTimersByTimeAsync(minutes * MINUTE_MS));
  const load = vi.spyOn(volatilityApi, 'getSurfaceByProduct').mockResolvedValue({});
  vi.spyOn(marketApi, 'getFutureTermStructure').mockResolvedValue({});

  const client = new QueryClient();
  const { unmount } = renderHook(
    () => useVolatilityData('M', { autoRefresh: true, onlyRefreshInTradeTime: true }),
    { wrapper: ({ children }) => <QueryClientProvider client={client}>{children}</QueryClientProvider> },
  );
  await pass(10);
  turn('hidden');
  await pass(86);
  load.mockClear();
  turn('visible');
  await pass(0);
  expect(load, 'at 13:05').toHaveBeenCalledOnce();
  unmount();
});
