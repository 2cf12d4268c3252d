import { QueryClient } from '@tanstack/react-query';
import { afterEach, expect, it, vi } from 'vitest';
import { DATA_SOURCES } from '@/http/live/live-contract';
import { marketApi } from '@/http/market/market-queries';
import { volatilityApi } from '@/http/volatility/volatility-queries';
import { SECOND_MS } from '@/shared-core/clock';
import type { StreamRecord } from '@/shared-realtime/subscription-filter';
import type { LightChartSymbol } from '../page-contract';
import { createChartStore } from '../store/chart-store';
import { followFigures } from './follow-figures';

afterEach(() => {
  vi.restoreAllMocks();
});

function follow(store: ReturnType<typeof createChartStore>) {
  const send = new Map<string, (record: StreamRecord) => void>();
  const symbol = {
    profile: { productUnd: 'M', symbolUnd: 'FUT_DCE_M', isETF: false, symbolId: 'OPT_DCE_M' },
  };
  const stop = followFigures(
    { ...symbol, expiry: '202605', code: 'M202605' } as LightChartSymbol,
    new QueryClient(),
    {
      getLastData: () => null,
      onLinked: () => () => {},
      subscribe(source, _filter, listener) {
        send.set(source, listener);
        return () => {};
      },
    },
    store.getState,
  );
  return { send, stop };
}

it('keeps a live price that is newer than the answer it comes before, and takes the rest from that', async () => {
  const answers: (() => void)[] = [];
  const later = <Answer>(answer: object) =>
    new Promise<Answer>((resolve) => answers.push(() => resolve(answer as Answer)));
  vi.spyOn(marketApi, 'getLastBar').mockImplementation(() =>
    later({ close: 3300, pre_close: 3250, pre_close_1w: 3200 }),
  );
  vi.spyOn(volatilityApi, 'getIndicators').mockImplementation(() => later({ atmv: 11, rv22: 9 }));
  const store = createChartStore();
  store.getState().updatePriceSeries({ currentPrice: 78120 });
  const { send, stop } = follow(store);
  // Nothing of the product before stays.
  expect(store.getState().priceSeries.currentPrice).toBeNull();

  const tm = Date.now() / SECOND_MS + 1;
  send.get(DATA_SOURCES.DATAVIEW)?.({ value: 3315, pre_close: 3250, tm });
  send.get(DATA_SOURCES.FITTERPORT)?.({ atmv: 12, tm });
  for (const answer of answers) answer();
  await vi.waitFor(() => expect(store.getState().optionMetrics.rv22).toBe(9));
  expect(store.getState().priceSeries).toEqual({
    currentPrice: 3315,
    percentageChange: 2,
    preClose: 3250,
    preClose1w: 3200,
  });
  expect(store.getState().optionMetrics.atmv).toBe(12);
  stop();
});

it('asks again for figures that did not come', async () => {
  vi.useFakeTimers();
  vi.spyOn(marketApi, 'getLastBar').mockResolvedValue({ ts_code: 'M202605', close: 3300 });
  vi.spyOn(volatilityApi, 'getIndicators')
    .mockRejectedValueOnce(new Error('no network'))
    .mockResolvedValue({ atmv: 11 } as never);
  const store = createChartStore();
  const { stop } = follow(store);
  await vi.advanceTimersByTimeAsync(30 * SECOND_MS);
  expect(store.getState().optionMetrics.atmv).toBe(11);
  stop();
  vi.useRealTimers();
});
