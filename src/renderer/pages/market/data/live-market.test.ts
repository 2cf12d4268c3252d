import { expect, it, vi } from 'vitest';
import {
  mapLiveMarketRows,
  marketDataStore,
  publishMarketData,
  receiveMarketRecord,
  replaceMarketData,
} from './live-market';

const priceOf = (product: string) => marketDataStore.getState().dataByProduct.get(product)?.price;

it('tells its readers once of what has changed, and of nothing else', async () => {
  replaceMarketData([
    { product: 'M', price: 3000, ctn: 0 },
    { product: 'CU', price: 80000 },
    { product: null, price: 1 },
  ]);
  const listener = vi.fn();
  const stop = marketDataStore.subscribe(listener);
  publishMarketData([]);
  publishMarketData([
    { product: 'XX', price: 5 },
    { product: 'M', price: 3000, ctn: null },
  ]);
  expect(listener).not.toHaveBeenCalled();

  const copper = marketDataStore.getState().dataByProduct.get('CU');
  receiveMarketRecord({ product: 'M', price: '3010' });
  receiveMarketRecord({ product: 'M', price: 3011 });
  await Promise.resolve();
  expect(listener).toHaveBeenCalledOnce();
  expect(marketDataStore.getState().dataByProduct.get('M')).toEqual({ product: 'M', price: 3011, ctn: 0 });
  expect(marketDataStore.getState().dataByProduct.get('CU')).toBe(copper);
  stop();
});

it('never takes the figures of a cached list for the latest', () => {
  const morning = [{ product: 'M', price: 3000 }];
  replaceMarketData(morning);
  publishMarketData([{ product: 'M', price: 3050 }]);
  replaceMarketData(morning);
  expect(priceOf('M')).toBe(3050);
  expect(mapLiveMarketRows([{ product: 'M', price: 3000 }])).toEqual([{ product: 'M', price: 3050 }]);
  replaceMarketData([{ product: 'M', price: 3060 }]);
  expect(priceOf('M')).toBe(3060);
});
