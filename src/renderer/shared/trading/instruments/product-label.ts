import type { Product } from '@/ctp-trading/records/catalog';
import { indexProducts } from '@/shared-core/instruments/catalogue-index';

/** au 黄金 */
export function productLabel(
  productId: string,
  products: readonly Pick<Product, 'productId' | 'productName'>[],
): string {
  const name = indexProducts(products).get(productId)?.productName;
  return name ? `${productId} ${name}` : productId;
}
