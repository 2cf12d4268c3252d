import type { Product } from '@/ctp-trading/records/catalog';

/** Indexes each list once: another list takes its place whenever the catalogue changes. */
function indexOnce<Field extends string>(field: Field) {
  const indexes = new WeakMap<object, ReadonlyMap<string, unknown>>();
  return <Item extends Readonly<Record<Field, string>>>(
    items: readonly Item[],
  ): ReadonlyMap<string, Item> => {
    const known = indexes.get(items);
    if (known) return known as ReadonlyMap<string, Item>;
    const index = new Map(items.map((item) => [item[field], item]));
    indexes.set(items, index);
    return index;
  };
}

/** Some 15000 instruments: too many to search through for every price that comes in. */
export const indexInstruments = indexOnce('instrumentId');
export const indexProducts = indexOnce('productId');

/** au 黄金 */
export function productLabel(
  productId: string,
  products: readonly Pick<Product, 'productId' | 'productName'>[],
): string {
  const name = indexProducts(products).get(productId)?.productName;
  return name ? `${productId} ${name}` : productId;
}
