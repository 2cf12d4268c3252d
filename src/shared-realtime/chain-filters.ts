import { formatYYMM } from '@/shared-core/instruments/expiry';
import { buildDataviewUnderlyingSymbol } from '@/shared-core/instruments/product-month';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { equals, type FilterCondition } from './subscription-filter';

type Text = string | null | undefined;

/** The greeks of a product's month. */
export function buildOptionChainGreeksFilter(
  profile: Pick<ProductProfile, 'productUnd'> | null | undefined,
  expiration: Text,
): { prodUnd: FilterCondition; expiry_month: FilterCondition } | undefined {
  const month = formatYYMM(expiration);
  if (!profile || !month) return undefined;
  return { prodUnd: equals(profile.productUnd), expiry_month: equals(month) };
}

/** The live price of the month's underlying. */
export function buildOptionChainDataviewFilter(
  profile: Pick<ProductProfile, 'symbolUnd' | 'isETF'> | null | undefined,
  expiration: Text,
): { instr: FilterCondition } | undefined {
  if (!profile?.symbolUnd || !expiration) return undefined;
  return { instr: equals(buildDataviewUnderlyingSymbol(profile, expiration)) };
}
