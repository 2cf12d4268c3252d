/*
 * Describes an option, a future or a fund for the charts, combining the contract's title and price
 * step with the sessions and holidays of its market.
 */
import type { SymbolInfoRecord } from '@/http/charts/charts-contract';
// Not from the folder's index, which loads the pinyin tables.
import { buildOptionSeriesTitle, buildUnderlyingSeriesTitle } from '@/shared-core/products/product-profile';
import type { MarketView } from '../market-view';
import { type Instrument, isOption, tickerOf } from '../names';

/** A contract as charts read it. */
export function symbolInfo({ market }: MarketView, instrument: Instrument): SymbolInfoRecord {
  const isOptionContract = isOption(instrument);
  // An option has its product and expiry from its series, anything else carries them itself.
  const { product, exp } = isOptionContract ? instrument.series : instrument;
  // Options have a price step of their own, which can differ from the product's.
  const { tick, decimals } = isOptionContract ? instrument.series.terms : product;
  // Prices are counted in units of 1 / pricescale, and minmov is the tick in these units: a tick
  // of 0.5 with 1 decimal gives 10 and 5. Rounding below removes the floating-point remainder.
  const pricescale = 10 ** decimals;
  const ticker = tickerOf(instrument);
  const name = { exp, productAlias: product.name };
  return {
    ticker,
    name: ticker,
    description: isOptionContract
      ? buildOptionSeriesTitle({ ...name, ...instrument })
      : buildUnderlyingSeriesTitle(name),
    type: isOptionContract ? 'option' : product.isFund ? 'fund' : 'future',
    exchange: product.exchange,
    session: market.sessionString(product),
    session_holidays: market.holidays.join(),
    pricescale,
    minmov: Math.round(tick * pricescale),
  };
}
