/*
 * Serves the catalogue: the sectors and exchanges to filter by, and the product records for
 * options and for futures. Handlers call `look` per request, so answers follow the market rather
 * than the moment the routes were built.
 */
import { REFERENCE_PATHS, type ReferenceFiltersReply } from '@/http/reference/reference-contract';
import { type Look, listOptionProducts } from '../market-view';
import { open, type Route } from '../route';
import { futureItem, optionItem } from './catalogue-item';

/** What the market consists of. */
export function referenceRoutes(look: Look): Route[] {
  return [
    open('GET', REFERENCE_PATHS.filters, (): ReferenceFiltersReply => {
      // The map is keyed by sector code, so ten products of one sector yield one entry.
      const { market } = look();
      const sectors = new Map(market.products.map(({ sector }) => [sector.code, sector.alias]));
      return {
        sectors: [...sectors].map(([sector, sector_alias]) => ({ sector, sector_alias })),
        exchanges: market.exchanges.map(({ code, name }) => ({ exchange: code, exchange_name: name })),
      };
    }),
    open('GET', REFERENCE_PATHS.productProfiles, ({ query }) => {
      // One view serves both the choice of products and their records.
      const view = look();
      return listOptionProducts(view, query).map((product) => optionItem(view, product));
    }),
    open('GET', REFERENCE_PATHS.futureProfiles, () => {
      // Funds are left out here.
      const view = look();
      return view.market.products
        .filter((product) => !product.isFund)
        .map((product) => futureItem(view, product));
    }),
  ];
}
