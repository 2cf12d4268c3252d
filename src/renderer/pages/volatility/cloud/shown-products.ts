import type { SurfacemapResponse } from '@/http/volatility/volatility-contract';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { passesOverviewFilters } from '../../../shared/market-parts/overview/overview-filter';
import type { OverviewFilters } from '../../../shared/market-parts/overview/overview-settings';
import { processSurfacemapData, type SurfacemapProduct } from './surfacemap-data';

/** The products that the user wants to see; a pinned one stands alone, whatever the filters. */
export function selectShownProducts(
  response: SurfacemapResponse,
  profiles: readonly ProductProfile[],
  settings: OverviewFilters,
  watched: ReadonlySet<string>,
  pinned: string,
): SurfacemapProduct[] {
  return processSurfacemapData(response, profiles, (product) =>
    pinned ? product?.productUnd === pinned : passesOverviewFilters(settings, watched, product),
  );
}
