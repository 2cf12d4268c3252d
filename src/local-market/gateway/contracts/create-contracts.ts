import { optionProductFromBase, STATIC_PRODUCT_VOLUME_PROPS } from '@/ctp-trading/orders/product-props';
import { dayCode } from '@/shared-core/clock';
import { nameWithMonth } from '@/shared-core/instruments/expiry';
import type { Product } from '../../market/catalogue/products';
import { endOfContract } from '../../market/futures/contracts';
import { type OptionSeries, optionCode, type Right } from '../../market/options/series';
import type { SimulatedMarket } from '../../market/simulated-market';
import type { Contract, Future, Option, Spread } from './contract';

/** What the exchanges call a spread of two months of one product. */
const SPREAD_PREFIXES: Readonly<Record<string, string>> = { DCE: 'SP', GFEX: 'SP', CZCE: 'SPD' };

const RIGHT_NAMES = { C: '购', P: '沽' } as const;

/** Funds have a counter of their own, and so have overseas products. */
export const isListedHere = ({ isFund, isOverseas }: Product) => !isFund && !isOverseas;

/** Everything that trades of a product at a moment: its months, their options and the spreads between them. */
export function createContracts(market: SimulatedMarket, product: Product, at: number): Contract[] {
  if (!isListedHere(product)) return [];
  const futures = market.underlyings(product, at).map((underlying): Future => {
    const { code, exp } = underlying;
    return {
      kind: 'future',
      id: code,
      name: nameWithMonth(product.name, exp),
      exchange: product.exchange,
      product,
      productId: productIdOf(code),
      multiplier: product.multiplier,
      tick: product.tick,
      lastDay: dayCode(endOfContract(underlying)),
      ...orderVolumes(product, 'future'),
      underlying,
    };
  });
  const options = market.series(product, at).flatMap((series) => optionsOf(market, series, at));
  return [...futures, ...options, ...spreadsBetween(product, futures)];
}

function optionsOf(market: SimulatedMarket, series: OptionSeries, at: number): Option[] {
  const { product, terms, exp, expDate, underlying } = series;
  const volumes = orderVolumes(product, 'option');
  const productIdFor = (right: Right) => {
    if (product.exchange === 'CFFEX') return product.optionCode;
    const future = productIdOf(underlying.code);
    // Zhengzhou has calls and puts as two products.
    return product.exchange === 'CZCE' ? future + right : optionProductFromBase(future).toLowerCase();
  };
  const create = (right: Right, strike: number): Option => ({
    kind: 'option',
    id: optionCode(series, right, strike),
    name: `${nameWithMonth(product.name, exp)}${RIGHT_NAMES[right]}${strike}`,
    exchange: product.exchange,
    product,
    productId: productIdFor(right),
    multiplier: terms.multiplier,
    tick: terms.tick,
    lastDay: expDate,
    ...volumes,
    series,
    right,
    strike,
  });
  return market.strikes(series, at).flatMap((strike) => [create('C', strike), create('P', strike)]);
}

/** Each month that carries the trade, against the next one. */
function spreadsBetween(product: Product, futures: readonly Future[]): Spread[] {
  const prefix = SPREAD_PREFIXES[product.exchange];
  if (!prefix) return [];
  const main = futures.filter(({ underlying }) =>
    product.months.main.includes(Number(underlying.exp.slice(4))),
  );
  return main.slice(1).map((far, index) => {
    const near = main[index]!;
    const { underlying: _month, ...terms } = near;
    return {
      ...terms,
      kind: 'spread',
      id: `${prefix} ${near.id}&${far.id}`,
      name: `${near.name}/${far.underlying.exp.slice(2)}`,
      near,
      far,
    };
  });
}

const productIdOf = (contractCode: string) => contractCode.replace(/\d+$/, '');

function orderVolumes({ code, optionCode: ownCode }: Product, type: 'future' | 'option') {
  const listed = type === 'future' ? code : ownCode === code ? optionProductFromBase(code) : ownCode;
  const props = STATIC_PRODUCT_VOLUME_PROPS.find((prop) => prop.product === listed && prop.type === type);
  return {
    limitOrderMaxVolume: props?.limitOrderMaxVolume ?? 100,
    marketOrderMaxVolume: props?.marketOrderMaxVolume ?? 0,
  };
}
