import { expect, it } from 'vitest';
import type { AllFutureTermStructuresReply } from '@/http/market/market-contract';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { profilesByUnderlying } from '../../../shared/products/profiles-by-underlying';
import { buildFutureProducts } from './future-products';

const month = (days_to_expiry: number, price: number, bid: number | null = price) => ({
  maturity: days_to_expiry / 365,
  bid,
  ask: price,
  future_tday: price,
  future_yday: price,
  oi_tday: 10,
  oi_yday: 9,
  days_to_expiry,
});
const profile = (productUnd: string, productAlias: string, gui_order: number) =>
  ({ productUnd, productAlias, gui_order, sector: 'EQ' }) as ProductProfile;

it('lists every product with complete months by its name and shape', () => {
  const reply = {
    XX: { exps: { 202605: month(20, 7) }, is_overseas: 0 },
    IC: { exps: { 202605: month(20, 8600), 202606: month(50, 8500) }, is_overseas: 0 },
    IF: { exps: { 202605: month(20, 5300), 202606: month(50, 5300, null), 202609: month(140, 5400) } },
    ZZ: { exps: { 202605: { ...month(20, 7), future_yday: null } }, is_overseas: 0 },
  } as unknown as AllFutureTermStructuresReply;
  const futures = [profile('IF', 'IF', 9), profile('IC', '中证500', 2)];
  const products = buildFutureProducts(reply, profilesByUnderlying(futures, [profile('IF', '沪深300', 1)]));
  expect(products.map(({ metadata, shape }) => [metadata.product_alias, metadata.sector, shape])).toEqual([
    ['沪深300', 'EQ', 'contango'],
    ['中证500', 'EQ', 'back'],
    ['XX', '', 'contango'],
  ]);
});
