import { SERVICE_PATHS as paths, type ReferenceFiltersReply } from '@/http/client/service-contract';
import { type Look, listOptionProducts } from '../market-view';
import { open, type Route } from '../route';
import { futureItem, optionItem } from './catalogue-item';

/** What the market consists of. */
export function referenceRoutes(look: Look): Route[] {
  return [
    open('GET', paths.referenceFilters, (): ReferenceFiltersReply => {
      const { market } = look();
      const sectors = new Map(market.products.map(({ sector }) => [sector.code, sector.alias]));
      return {
        sectors: [...sectors].map(([sector, sector_alias]) => ({ sector, sector_alias })),
        exchanges: market.exchanges.map(({ code, name }) => ({ exchange: code, exchange_name: name })),
      };
    }),
    open('GET', paths.productProfiles, ({ query }) => {
      const view = look();
      return listOptionProducts(view, query).map((product) => optionItem(view, product));
    }),
    open('GET', paths.futureProfiles, () => {
      const view = look();
      return view.market.products
        .filter((product) => !product.isFund)
        .map((product) => futureItem(view, product));
    }),
  ];
}
