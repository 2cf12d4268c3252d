import type { AllFutureTermStructuresReply } from '@/http/market/market-contract';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { passesOverviewFilters } from '../../../shared/market-parts/overview/overview-filter';
import type { OverviewFilters } from '../../../shared/market-parts/overview/overview-settings';
import { buildFutureDataByExpiry } from '../../../shared/market-parts/term-structure/futures-data';
import {
  buildTermStructureBundle,
  type TermStructureBundle,
} from '../../../shared/market-parts/term-structure/term-bundle';
import { isContangoFromTermTables } from '../../../shared/market-parts/term-structure/term-tables';
import {
  buildTermStructureMetadata,
  compareVolatilityProducts,
  type TermStructureMetadata,
} from '../term-metadata';

/** Prices that rise with the months, or fall. */
export type TermShape = 'contango' | 'back';

export interface FutureProduct extends TermStructureBundle {
  readonly metadata: TermStructureMetadata;
  readonly shape: TermShape;
  readonly priceDecimals: number | undefined;
}

/** All products with at least one month whose figures are complete, in the order of all product lists. */
export function buildFutureProducts(
  reply: AllFutureTermStructuresReply,
  profiles: ReadonlyMap<string, ProductProfile>,
): FutureProduct[] {
  return Object.entries(reply)
    .sort(([a], [b]) => compareVolatilityProducts(profiles, a, b))
    .flatMap(([product, info]) => {
      const months = buildFutureDataByExpiry(info.exps);
      if (Object.keys(months).length === 0) return [];
      const bundle = buildTermStructureBundle({}, months);
      return [
        {
          ...bundle,
          metadata: buildTermStructureMetadata(product, profiles.get(product), info),
          priceDecimals: profiles.get(product)?.underlyingPricePrecision,
          shape: isContangoFromTermTables(bundle.termTables) ? 'contango' : 'back',
        },
      ];
    });
}

export const filterFutureProducts = (
  products: readonly FutureProduct[],
  filters: OverviewFilters,
  watched: ReadonlySet<string>,
): FutureProduct[] =>
  products.filter(({ metadata }) =>
    passesOverviewFilters(filters, watched, {
      productUnd: metadata.product_und,
      sector: metadata.sector,
      exchange: metadata.exchange,
      hasNightTrading: metadata.has_night_trading === 1,
    }),
  );
