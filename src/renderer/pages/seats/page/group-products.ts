import type { PositionRankProductList } from '@/http/seats/seats-contract';
import { compareText } from '@/shared-core/products/product-order';
import { scoreProduct } from '@/shared-core/products/product-search';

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

/** What a text finds, best first; products whose exchange alone it names come last. */
export function findProducts(products: readonly PositionRankProduct[], text: string): PositionRankProduct[] {
  const wanted = text.trim();
  const scoreOf = ({ product, product_alias, exchange_name }: PositionRankProduct) =>
    scoreProduct(product, product_alias, wanted) || (exchange_name.includes(wanted) ? Number.EPSILON : 0);
  return products
    .map((product) => ({ product, score: scoreOf(product) }))
    .filter(({ score }) => score > 0)
    .sort((a, b) => b.score - a.score || compareText(a.product.product_alias, b.product.product_alias))
    .map(({ product }) => product);
}
