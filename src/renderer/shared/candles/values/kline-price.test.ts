import { expect, it } from 'vitest';
import type { MarketTick } from '@/ctp-trading/records/market-tick';
import type { KlineLoaderSnapshot, KlineSeries } from '../loader/kline-series';
import { readKlineChartPriceValue } from './kline-price';

const series = {} as KlineSeries;
const bar = { timestamp: 0, open: 3490, high: 3510, low: 3480, close: 3500 };
const NO_PRICE = Number.MAX_VALUE;

it.each([
  ['live', { lastPrice: 3502, bidPrice1: 3501, askPrice1: 3503, preClose: 3480 }, [3502, 3501, 3503, 3480]],
  ['before the first trade', { lastPrice: 0, bidPrice1: 3501, askPrice1: 3503 }, [3500, 3501, 3503, 0]],
  [
    'at the price limit',
    { lastPrice: 3600, bidPrice1: 3600, askPrice1: NO_PRICE },
    [3600, 3600, undefined, 0],
  ],
  ['without a quote', null, [3500, undefined, undefined, 0]],
])('reads the prices %s', (_name, quote, prices) => {
  const snapshot: KlineLoaderSnapshot = {
    input: series,
    loading: false,
    error: null,
    bar,
    quote: quote as MarketTick | null,
  };
  const read = (shown: KlineSeries) =>
    (['last', 'bid', 'ask', 'preClose'] as const).map((field) =>
      readKlineChartPriceValue(field, shown, { getSnapshot: () => snapshot }),
    );
  expect(read(series)).toEqual(prices);
  expect(read({ ...series })).toEqual([undefined, undefined, undefined, undefined]);
});
