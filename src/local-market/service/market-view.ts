import type { Product } from '../market/catalogue/products';
import type { OptionSeries } from '../market/options/series';
import type { SimulatedMarket } from '../market/simulated-market';
import { ServiceFailure } from './failure';

/** The market at one moment: everything in an answer is read from the same one. */
export interface MarketView {
  market: SimulatedMarket;
  at: number;
}

/** Looks at the market now. */
export type Look = () => MarketView;

export function requireProduct({ market }: MarketView, code = ''): Product {
  const product = market.product(code);
  if (!product) throw new ServiceFailure(404, `没有品种 ${code}`);
  return product;
}

export function requireSeries({ market, at }: MarketView, product: Product, exp = ''): OptionSeries {
  const series = market.series(product, at).find((month) => month.exp === exp || month.exp.slice(2) === exp);
  if (!series) throw new ServiceFailure(404, `${product.name}没有 ${exp} 月期权`);
  return series;
}

/** Overseas products only for callers that ask for them. */
export function listProducts({ market }: MarketView, query: URLSearchParams): Product[] {
  const withOverseas = query.get('add_overseas') === 'true';
  return market.products.filter((product) => withOverseas || !product.isOverseas);
}

/** The futures of the Chinese exchanges. */
export const listDomestic = ({ market }: MarketView): Product[] =>
  market.products.filter(({ isFund, isOverseas }) => !isFund && !isOverseas);

export const listOptionProducts = (view: MarketView, query: URLSearchParams) =>
  listProducts(view, query).filter((product) => product.option);

/** The last moment of the trading day before the one in which the market stands. */
export function previousClosing({ market, at }: MarketView, product: Product): number {
  const today = market.sessionsOn(market.tradingDayAt(at, product), product);
  return (today?.segments[0]?.start ?? at) - 1;
}
