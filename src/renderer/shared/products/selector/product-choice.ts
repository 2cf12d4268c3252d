import { getSymbolId } from '@/shared-core/instruments/product-month';
import type { ProductProfile } from '@/shared-core/products/product-profile';

/** What a selector marks: one product and month, or by `isActive` any number of them. */
export interface ProductChoice {
  readonly selectedProductUnd?: string;
  readonly selectedExpiration?: string;
  /** Asked for product ":" month, or for the bare product where only products are chosen. */
  readonly isActive?: (symbol: string) => boolean;
  readonly productOnly: boolean;
}

export function isProductSelected(
  { productUnd, availableExpirations }: ProductProfile,
  { selectedProductUnd, isActive, productOnly }: ProductChoice,
): boolean {
  if (productUnd === selectedProductUnd) return true;
  if (!isActive) return false;
  if (productOnly) return isActive(productUnd);
  return availableExpirations.some(({ exp }) => isActive(getSymbolId(productUnd, exp)));
}

export function isMonthSelected({ productUnd }: ProductProfile, exp: string, choice: ProductChoice): boolean {
  if (choice.isActive) return choice.isActive(getSymbolId(productUnd, exp));
  return productUnd === choice.selectedProductUnd && exp === choice.selectedExpiration;
}
