import type { CalendarSpreadRow, IntercommodityPair, SpreadProduct } from '@/http/spreads/spreads-contract';
import { isSameExpiryMonth } from '@/shared-core/instruments/expiry';
import type { ProductProfile } from '@/shared-core/products/product-profile';

type DeskProduct = Pick<ProductProfile, 'exchange' | 'productUnd'>;

const sameCode = (a: string, b: string): boolean =>
  a.localeCompare(b, undefined, { sensitivity: 'accent' }) === 0;

const isOnDesk = ({ symbol, exchange }: SpreadProduct, profile: DeskProduct): boolean =>
  exchange === profile.exchange && sameCode(symbol, profile.productUnd);

/** The product that the rest of the screen shows; none when it can't be told from another. */
export function deskSpreadProduct<Product extends SpreadProduct>(
  products: readonly Product[],
  profile: DeskProduct,
): Product | undefined {
  const [match, other] = products.filter((product) => isOnDesk(product, profile));
  return other ? undefined : match;
}

export const deskSpreadPair = (pair: IntercommodityPair, profile: DeskProduct): boolean =>
  isOnDesk(pair.product_a, profile) || isOnDesk(pair.product_b, profile);

const CONTRACT = /^(?:([a-z]+)\.)?([a-z]+)(\d{3,4}|\d{6})$/i;

export function isDeskContract(
  code: string | null,
  { exchange, productUnd }: DeskProduct,
  expiration: string,
): boolean {
  const [, place = exchange, product = '', month] = CONTRACT.exec(code ?? '') ?? [];
  return place === exchange && sameCode(product, productUnd) && isSameExpiryMonth(month, expiration);
}

/** Whether one leg is the product's contract of that month. */
export const deskSpreadContainsMonth = (
  row: Pick<CalendarSpreadRow, 'near_contract' | 'far_contract'>,
  profile: DeskProduct,
  expiration: string,
): boolean =>
  isDeskContract(row.near_contract, profile, expiration) ||
  isDeskContract(row.far_contract, profile, expiration);
