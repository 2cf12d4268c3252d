import { expect, it, vi } from 'vitest';
import { buildMarketRankingData, normalizeCtamapFields } from './ctamap';
import { createMarketApi, fetchMarketDto } from './market-api';
import { marketKeys } from './market-keys';

it('asks as the service expects', async () => {
  const send = vi.fn(async ({ path }: { path: string }) => (path.startsWith('warehouse') ? {} : null));
  const api = createMarketApi(send as never);
  expect(await fetchMarketDto(api, 'CU', ['2505', '2506'])).toBeNull();
  await api.getMarketDto('CU');
  await api.getHolidays();
  await api.getLastBar('M:202509/1');
  await api.getPriceVolatilityPreview(['M:2509']);
  await api.getWarehouseSeasonalHistory([2026, 2025]);
  expect(send.mock.calls.flat()).toMatchObject([
    { path: 'dto/CU?exps=2505,2506' },
    { path: 'dto/CU' },
    { path: 'holidays/SHFE' },
    { path: 'last-bar/M%3A202509%2F1' },
    { path: 'price-volatility-series', method: 'POST', body: { codes: '["M:2509"]' } },
    { path: 'warehouse/seasonal-history-all', body: { years: ['2026', '2025'] } },
  ]);
});

it('refuses a market data object without underlyings', async () => {
  const api = createMarketApi((async () => ({ context: { i: {} } })) as never);
  await expect(fetchMarketDto(api, 'CU')).rejects.toThrow('Invalid market DTO: context.i.i is required');
});

it('keys equal requests alike', () => {
  expect(marketKeys.dto(' cu ', ['2506', 2505, '2506'])).toEqual(marketKeys.dto('CU', ['2505', '2506']));
});

it('normalises overview rows and ranks them', () => {
  expect(
    normalizeCtamapFields({ exp: 0, exchange: '', expiry_date: '2025-06-25', carry: '3', secret: 1 }),
  ).toEqual({
    exp: '0',
    exchange: null,
    expiry_date: '2025-06-25',
    expiry_date_num: 20250625,
    carry: 3,
  });
  expect(normalizeCtamapFields({ price: 1 })).toEqual({ price: 1 });
  // 10.06 today and 8.94 yesterday.
  expect(normalizeCtamapFields({ atmv_current: 10.0641, atmv_1dchg: 1.1262 }).atmv_1dchg).toBe(1.12);
  const rows = [1, null, 3, 2].map((carry) => ({ carry, atmv_1dchg: null }));
  const { topCarries, bottomCarries, topAtmvs } = buildMarketRankingData(rows, { listSize: 2 });
  expect([topCarries, bottomCarries].map((list) => list.map((row) => row.carry))).toEqual([
    [3, 2],
    [1, 2],
  ]);
  expect(topAtmvs).toEqual([]);
});
