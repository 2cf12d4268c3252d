/*
 * Builds a list of candidate contracts product by product, keeps those that fit the search text,
 * and cuts one page out of the result. Products are narrowed and ordered first, then underlyings
 * are gathered before options, and that order carries through to the pages. Since the cut comes
 * last, a request for a late page does the same matching as one for the first.
 */
import type { Product } from '../../market/catalogue/products';
import { optionCode } from '../../market/options/series';
import type { MarketView } from '../market-view';
import { type Instrument, isOption, tickerOf } from '../names';

export interface SymbolQuery {
  search: string;
  exchange: string;
  type: string;
  page: number;
  pageSize: number;
}

interface Candidate {
  instrument: Instrument;
  /** The exchange's code. */
  code: string;
}

function futuresOf({ market, at }: MarketView, product: Product): Candidate[] {
  return market.underlyings(product, at).map((instrument) => ({ instrument, code: instrument.code }));
}

function optionsOf({ market, at }: MarketView, product: Product): Candidate[] {
  const options = market.series(product, at).flatMap((series) =>
    market.strikes(series, at).flatMap((strike) =>
      (['C', 'P'] as const).map((right) => ({
        instrument: { series, right, strike },
        code: optionCode(series, right, strike),
      })),
    ),
  );
  return options.sort((a, b) => (a.code < b.code ? -1 : 1));
}

/** Listed contracts, futures and funds before options, of either those of a product that is named by its code first; a page at a time. */
export async function searchSymbols(view: MarketView, query: SymbolQuery): Promise<Instrument[]> {
  // Loaded on the first search: the pinyin tables are large.
  const { buildSearchText } = await import('@/shared-core/products/product-search');
  const { search, exchange, type, page, pageSize } = query;
  // An empty search is a prefix of every name, so it lists all contracts that the other filters
  // leave.
  const wanted = search.trim().toLowerCase();
  const isNamed = ({ code, optionCode }: Product) => [code, optionCode].includes(wanted.toUpperCase());
  // The filter makes a new array, so the sort cannot reorder the market's own list. Products that
  // are equally named or unnamed keep their order.
  const products = view.market.products
    .filter((product) => !exchange || product.exchange === exchange)
    .sort((one, other) => Number(isNamed(other)) - Number(isNamed(one)));
  // Without a type both lists are filled; "fund" keeps funds, and another type except "option"
  // keeps the rest.
  const underlyings =
    type === 'option' ? [] : products.filter(({ isFund }) => !type || isFund === (type === 'fund'));
  const options = type && type !== 'option' ? [] : products;
  const matches = (product: Product) => {
    // Worked out once per product, not per contract.
    const names = buildSearchText(product.name, product.code, product.optionCode).split(' ');
    const isProduct = names.some((name) => name.startsWith(wanted));
    return ({ instrument, code }: Candidate) =>
      isProduct ||
      code.toLowerCase().includes(wanted) ||
      tickerOf(instrument).toLowerCase().includes(wanted) ||
      (product.name + (isOption(instrument) ? instrument.series : instrument).exp.slice(2)).includes(wanted);
  };
  const found = [
    ...underlyings.flatMap((product) => futuresOf(view, product).filter(matches(product))),
    ...options.flatMap((product) => optionsOf(view, product).filter(matches(product))),
  ];
  // Page 2 of 30 takes positions 30 to 59; a page past the end is empty.
  return found.slice((page - 1) * pageSize, page * pageSize).map(({ instrument }) => instrument);
}
