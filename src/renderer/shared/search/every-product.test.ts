import { expect, it } from 'vitest';
import { PRODUCTS } from '@/local-market/market/catalogue/products';
import { SimulatedMarket } from '@/local-market/market/simulated-market';
import { futureItem, optionItem } from '@/local-market/service/reference/catalogue-item';
import { parseTime } from '@/shared-core/clock';
import { normalizeProductProfile, type ProductProfile } from '@/shared-core/products/product-profile';
import { listProducts } from '../products/selector/list-products';
import { buildCatalogRows } from './list-rows';
import { searchSymbols } from './search-symbols';
import { tarvikSearchToolEntries } from './tool-entries';
import { buildWatchEntries } from './watch-entries';

const view = { market: new SimulatedMarket(), at: parseTime('2026-03-18 10:35:00')! };
const profiles = PRODUCTS.flatMap(
  (product) => normalizeProductProfile((product.option ? optionItem : futureItem)(view, product)) ?? [],
);
const byCode = new Map(profiles.map((profile) => [profile.productUnd, profile]));
const watchEntries = buildWatchEntries(
  byCode,
  profiles.map(({ productUnd, productAlias }) => ({ symbol: productUnd, name: productAlias })),
);

type Find = (query: string, chosen: ProductProfile) => string | undefined;
const inCatalogue =
  (mode: 'sector' | 'exchange' | 'watch'): Find =>
  (query) => {
    const question = { mode, facet: '', query, readsContractCodes: false, profiles, watchEntries };
    const [row] = buildCatalogRows(question);
    if (row?.kind === 'watch') return row.entry.productUnd;
    return row?.kind === 'profile' ? row.profile.productUnd : undefined;
  };
const lists: Record<string, Find> = {
  everything: (query) => searchSymbols(profiles, tarvikSearchToolEntries, [], query)[0]?.id.split(':')[1],
  sectors: inCatalogue('sector'),
  exchanges: inCatalogue('exchange'),
  watchlist: inCatalogue('watch'),
  'selector, beside a chosen product': (query, chosen) =>
    listProducts({
      profiles,
      facet: { key: 'sector', value: null },
      query,
      exchangeLabels: new Map(),
      isSelected: (profile) => profile === chosen,
    })[0]?.productUnd,
};

it.each(Object.entries(lists))('puts first the product whose code or name is typed: %s', (_name, find) => {
  expect(profiles).toHaveLength(PRODUCTS.length);
  const wrong = profiles.flatMap((profile, index) => {
    const chosen = profiles[(index + 1) % profiles.length]!;
    return [profile.productUnd.toLowerCase(), profile.productAlias.toLowerCase()]
      .filter((text) => find(text, chosen) !== profile.productUnd)
      .map((text) => `${text} finds ${find(text, chosen)}`);
  });
  expect(wrong).toEqual([]);
});
