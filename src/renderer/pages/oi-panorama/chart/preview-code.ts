import { getFrontMonthExp } from '@/shared-core/products/product-expiry';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { buildPreviewCode } from '@/shared-core/series/preview-series';

/** Under which the day's line of a product is asked for; null for products without options. */
export function resolveOiPreviewCode(symbol: string, profiles: readonly ProductProfile[]): string | null {
  const wanted = symbol.toUpperCase();
  const profile = profiles.find(({ productUnd, productOpt }) =>
    [productUnd, productOpt].some((code) => code.toUpperCase() === wanted),
  );
  return (profile && buildPreviewCode(profile.productUnd, getFrontMonthExp(profile))) || null;
}
