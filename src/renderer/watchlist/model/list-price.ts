import { formatNumber } from '@/shared-core/format/numbers';

/** With the decimals of a tick; of an unknown product at most four. */
export const formatListPrice = (price: number, decimals: number | undefined): string =>
  price > 0 ? formatNumber(price, 4, decimals) : '--';
