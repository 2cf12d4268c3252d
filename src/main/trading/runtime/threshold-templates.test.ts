import { expect, it } from 'vitest';
import type { ProductThresholdConfig } from '@/ctp-trading/records/info-rate';
import { TradingStore } from '@/ctp-trading/state/trading-store';
import type { TradingClient } from '../client/trading-client';
import type { RuntimeStorage } from './runtime-options';
import { ThresholdTemplates } from './threshold-templates';

const limits = (...products: string[]): ProductThresholdConfig => ({
  DCE: Object.fromEntries(products.map((id) => [id, { order_count: { op: '>', threshold: 5 } }])),
});

it.each([
  ['keeps the saved limits that no window has shown yet', false, ['m', 'y']],
  ['drops those that the user has taken away', true, ['y']],
])('%s', async (_case, isReported, kept) => {
  const store = new TradingStore();
  store.setState({ account: { ...store.getState().account, accountId: '88001688' } });
  let saved = limits('m');
  const storage = {
    readThresholdConfig: () => saved,
    saveThresholdConfig: (_id: string, config: ProductThresholdConfig) => {
      saved = config;
    },
  } as unknown as RuntimeStorage;
  const client = { saveInfoRateThresholds: async () => ({ success: true }) } as unknown as TradingClient;
  const templates = new ThresholdTemplates(store, storage);
  if (isReported) templates.takeReported({});
  await templates.save(client, { set: [], remove: [], templateConfig: limits('y') });
  expect(Object.keys(saved.DCE ?? {}).sort()).toEqual(kept);
});
