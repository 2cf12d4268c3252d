import type { Product } from '../../market/catalogue/products';
import type { OptionSeries } from '../../market/options/series';
import { changeSince, figure } from '../figures';
import { type MarketView, previousClosing } from '../market-view';
import { shortlyBefore, underlyingChange, volatilityFigures } from '../options/option-figures';
import { DELTA_LEVELS, smileAt, volatilityAtDelta } from './smile-points';

function levelsOf(view: MarketView, series: OptionSeries) {
  const [now, yesterday, before] = [
    view.at,
    previousClosing(view, series.product),
    shortlyBefore(view, series),
  ].map((at) => {
    const fitted = smileAt(view, series, at);
    return DELTA_LEVELS.map((delta) => volatilityAtDelta(fitted, delta));
  });
  const pairs = (valueAt: (index: number) => number) =>
    DELTA_LEVELS.map((delta, index) => [delta, figure(valueAt(index))]);
  return {
    theovol_tday: pairs((i) => now![i]!),
    theovol_diff: pairs((i) => now![i]! - yesterday![i]!),
    svalphaT: pairs((i) => now![i]! - before![i]!),
  };
}

/** A product's volatilities by month and delta, with their change since yesterday and in the last minutes. */
export function surfaceMapEntry(view: MarketView, product: Product) {
  const { market, at } = view;
  const main = market.mainSeries(product, at);
  if (!main) return undefined;
  const exps = market.series(product, at).map((series) => {
    const { skew } = volatilityFigures(view, series);
    return [series.exp, { sector: product.sector.code, skew, ...levelsOf(view, series), is_ready: 1 }];
  });
  const before = market.lastPrice(main.underlying, shortlyBefore(view, main));
  return {
    ctn: underlyingChange(view, main),
    frontfwd_mom: changeSince(before, market.lastPrice(main.underlying, at)),
    exp: main.exp,
    is_overseas: Number(product.isOverseas),
    exps: Object.fromEntries(exps),
  };
}
