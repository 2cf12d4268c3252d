import { compareProductsByProfile } from '@/shared-core/products/product-order';
import type { ProductProfile } from '@/shared-core/products/product-profile';

/** A product's card among all term structures. */
export interface TermStructureMetadata {
  readonly product_alias: string;
  readonly product_und: string;
  readonly sector: string;
  readonly exchange: string;
  readonly gui_order: number | null;
  readonly has_night_trading: 0 | 1;
  readonly is_overseas?: unknown;
}

const OVERSEAS_FLAGS: readonly unknown[] = [true, false, 0, 1, '0', '1'];

export function buildTermStructureMetadata(
  productUnd: string,
  profile: ProductProfile | undefined,
  productInfo: { readonly is_overseas?: unknown } | undefined,
): TermStructureMetadata {
  const answered = productInfo?.is_overseas;
  return {
    product_alias: profile?.productAlias ?? productUnd,
    product_und: productUnd,
    sector: profile?.sector ?? '',
    exchange: profile?.exchange ?? '',
    gui_order: profile?.gui_order ?? null,
    has_night_trading: profile?.hasNightTrading ? 1 : 0,
    is_overseas: OVERSEAS_FLAGS.includes(answered) ? answered : profile && Number(profile.isOverseas),
  };
}

/** Volatilities stand in the order of all product lists. */
export const compareVolatilityProducts = compareProductsByProfile;
