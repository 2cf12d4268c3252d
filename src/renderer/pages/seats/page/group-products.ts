import type { PositionRankProductList } from '@/http/seats/seats-contract';

export type PositionRankProduct = PositionRankProductList['products'][number];

const PRIORITY_EXCHANGE_NAME = '中国金融期货交易所';

interface ExchangeGroup {
  readonly exchangeName: string;
  readonly products: readonly PositionRankProduct[];
}

/** By exchange, in the order in which they come; the one for index futures first. */
export function groupProductsByExchange(products: readonly PositionRankProduct[]): ExchangeGroup[] {
  return [...new Set(products.map(({ exchange_name }) => exchange_name))]
    .map((exchangeName) => ({
      exchangeName,
      products: products.filter(({ exchange_name }) => exchange_name === exchangeName),
    }))
    .sort(
      (a, b) =>
        Number(b.exchangeName === PRIORITY_EXCHANGE_NAME) - Number(a.exchangeName === PRIORITY_EXCHANGE_NAME),
    );
}
