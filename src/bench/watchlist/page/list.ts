import { QueryClient } from '@tanstack/react-query';
import { sampleInstrument } from '@/ctp-trading/testing/sample-records';
import { marketQueries } from '@/http/market/market-queries';
import { referenceQueries } from '@/http/reference/reference-queries';
import { watchlistKeys } from '@/http/watchlist/watchlist-queries';
import { getGlobalOverseasMarketConfig } from '@/renderer/ground/navigation/overseas-market-config';
import { normalizeProductProfile } from '@/shared-core/products/product-profile';

const MONTH = '202705';

/** P, PA … PX, Q, QA …: no product is called so, and no two alike. */
const PRODUCTS = Array.from(
  { length: 50 },
  (_, index) => 'PQ'.charAt(index / 25) + ' ABCDEFGHIJKLMNOPQRSTUVWX'.charAt(index % 25).trim(),
);

export const USER_ID = 7;

export const INSTRUMENTS = PRODUCTS.map((product) => {
  const productId = product.toLowerCase();
  return sampleInstrument({ instrumentId: `${productId}2705`, productId, exchangeId: 'DCE' });
});

/** Fifty products in the list of a user, with all that the service has to say of them. */
export function createFilledCache(): QueryClient {
  const client = new QueryClient({
    defaultOptions: { queries: { staleTime: Number.POSITIVE_INFINITY, retry: false } },
  });
  const profiles = PRODUCTS.flatMap(
    (product) =>
      normalizeProductProfile({
        symbol: `OPT_DCE_${product}`,
        product,
        product_und: product,
        product_alias: `品种${product}`,
        symbol_und: `FUT_DCE_${product}`,
        front_exp: MONTH,
        exps: [{ exp: MONTH }],
        minMove_und: 1,
      }) ?? [],
  );
  const items = PRODUCTS.map((symbol, id) => ({
    id,
    symbol,
    sort_order: id,
    group_id: USER_ID,
    name: `${symbol}:主力`,
    exchange: 'DCE',
    sector: 'AG',
    created_at: '',
    updated_at: '',
  }));
  const codes = PRODUCTS.map((product) => `${product}:${MONTH}`);
  const overseas = { add_overseas: getGlobalOverseasMarketConfig().enableOverseasMarkets };
  client.setQueryData(watchlistKeys.snapshot(String(USER_ID)), { group: { id: USER_ID }, items });
  client.setQueryData(referenceQueries.productProfiles(overseas).queryKey, profiles);
  client.setQueryData(
    marketQueries.lastBars(codes).queryKey,
    new Map(codes.map((code) => [code, { close: 3000, pre_close: 2990 }])),
  );
  return client;
}
