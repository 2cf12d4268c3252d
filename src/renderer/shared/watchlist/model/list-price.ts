import { calculateChangePercentage } from '@/shared-core/format/numbers';
import { formatTickPrice } from '@/shared-core/format/prices';

export const formatListPrice = (price: number, decimals: number | undefined): string =>
  price > 0 ? formatTickPrice(price, decimals) : '--';

/** In percent; not a number, which reads "--", while either price is missing. */
export const listPriceChange = (preClose: number, price: number): number =>
  preClose > 0 && price > 0 ? calculateChangePercentage(preClose, price) : Number.NaN;
