import { parseCompositeCode } from '@/shared-core/instruments/composite-code';
import { formatYYYYMM } from '@/shared-core/instruments/expiry';
import type { Product } from '../market/catalogue/products';
import type { Underlying } from '../market/futures/contracts';
import type { OptionSeries, Right } from '../market/options/series';
import type { MarketView } from './market-view';

/** One option among those of its month. */
export interface OptionChoice {
  series: OptionSeries;
  right: Right;
  strike: number;
}

export type Instrument = Underlying | OptionChoice;

export const isOption = (instrument: Instrument): instrument is OptionChoice => 'series' in instrument;

// OPT_DCE_M, FUT_DCE_M, SHSE_510050
export const optionSymbolId = ({ exchange, optionCode }: Product) => `OPT_${exchange}_${optionCode}`;
export const underlyingSymbolId = ({ exchange, code, isFund }: Product) =>
  `${isFund ? '' : 'FUT_'}${exchange}_${code}`;

/** M2509, M2509C3000, 510050, 5100502509C3.1 */
export function tickerOf(instrument: Instrument): string {
  if (!isOption(instrument)) return instrument.id;
  const { series, right, strike } = instrument;
  return `${series.product.optionCode}${series.exp.slice(2)}${right}${strike}`;
}

/** The short name for one in any other form; a name that stands for nothing stays. */
export function symbolOf(view: MarketView, name: string): string {
  const instrument = findInstrument(view, name);
  return instrument ? tickerOf(instrument) : name;
}

/** M:202509:C:3000 under the option product's code. */
export const optionInstrumentName = ({ series, right, strike }: OptionChoice) =>
  [series.product.optionCode, series.exp, right, strike].join(':');

/** An option as its exchange writes it: m2609-C-3000, SR609C6000, 510050C2609M03100. */
function readOptionCode(code: string) {
  const [, fund, fundRight, fundMonth, thousandths] = /^(\d{6})([CP])(\d{4})M(\d{5})$/.exec(code) ?? [];
  if (fund) {
    return { productCode: fund, expiration: fundMonth, right: fundRight, strike: Number(thousandths) / 1000 };
  }
  const [, productCode, expiration, right, strike] =
    /^([A-Z]+)(\d{3,4})-?([CP])-?(\d+(?:\.\d+)?)$/.exec(code) ?? [];
  return productCode ? { productCode, expiration, right, strike: Number(strike) } : undefined;
}

function readName({ market }: MarketView, name: string) {
  const [code, month, right, strike] = name.split(':');
  const inCapitals = name.toUpperCase();
  const parts = name.includes(':')
    ? { productCode: code, expiration: month, right, strike: Number(strike) }
    : (readOptionCode(inCapitals) ?? parseCompositeCode(inCapitals));
  const product = market.product(parts.productCode ?? '');
  return product && { ...parts, product, exp: formatYYYYMM(parts.expiration) };
}

/**
 * What a name stands for, in whichever form it comes: M202509, M2509, M:202509, SR509, 510050, 510050202509,
 * M2509C3000, M:202509:C:3000, or as exchanges write it. A future without a month is the one that carries the trade.
 */
export function findInstrument(view: MarketView, name: string): Instrument | undefined {
  const { market, at } = view;
  const found = readName(view, name);
  if (!found) return undefined;
  const { product, exp, right, strike } = found;
  if (!right) return exp ? market.underlying(product, exp) : market.mainUnderlying(product, at);
  const series = market.seriesOf(product, exp);
  if (!series || (right !== 'C' && right !== 'P') || strike === undefined) return undefined;
  // An option that has ended keeps the strikes of its last day.
  const isListed = market.strikes(series, Math.min(at, series.expiry - 1)).includes(strike);
  return isListed ? { series, right, strike } : undefined;
}

/** The options of the month that such a name gives, or of the main month. */
export function findSeries(view: MarketView, name: string): OptionSeries | undefined {
  const { market, at } = view;
  const found = readName(view, name);
  if (!found) return undefined;
  return found.exp ? market.seriesOf(found.product, found.exp) : market.mainSeries(found.product, at);
}
