import { formatNumber } from '@/shared-core/format/numbers';

/** With two decimals, and more where the price step is finer: 108.105 must not read 108.11. */
export function formatOrderPrice(price: number): string {
  const exact = formatNumber(price, 4);
  const decimals = exact.split('.')[1]?.length ?? 0;
  return decimals > 2 ? exact : formatNumber(price, 2, 2);
}
