/*
 * Builds a product's entry for a map of volatility by month and delta. Each month is read at three
 * moments, now, the previous closing and shortly before now, and the differences between these
 * readings are the changes that the entry reports. The main series supplies the figures of the
 * product as a whole.
 */
import type { SurfacemapExpiryEntry, SurfacemapProductEntry } from '@/http/volatility/volatility-contract';
import type { Product } from '../../market/catalogue/products';
import type { OptionSeries } from '../../market/options/series';
import { changeSince, figure } from '../figures';
import { type MarketView, previousClosing } from '../market-view';
import { shortlyBefore, underlyingChange, volatilityFigures } from '../options/option-figures';
import { levelPairs, volatilityLevels } from './smile-points';

function monthRecord(view: MarketView, series: OptionSeries): SurfacemapExpiryEntry {
  const { product } = series;
  const { skew, ready_fit: isReady } = volatilityFigures(view, series);
  const [now, yesterday, before] = [view.at, previousClosing(view, product), shortlyBefore(view, series)].map(
    (at) => volatilityLevels(view, series, at),
  );
  // Without a skew each value goes out as null, while the delta levels stay in place. Otherwise
  // index i means the same delta in the three readings: 21.5 now and 20 yesterday give a
  // difference of 1.5 points.
  const pairs = (valueAt: (index: number) => number) =>
    levelPairs((index) => (skew === null ? null : figure(valueAt(index))));
  return {
    sector: product.sector.code,
    skew,
    theovol_tday: pairs((i) => now![i]!),
    theovol_diff: pairs((i) => now![i]! - yesterday![i]!),
    svalphaT: pairs((i) => now![i]! - before![i]!),
    is_ready: isReady,
  };
}

/** A product's volatilities by month and delta, with their change since yesterday and in the last minutes. */
export function surfaceMapEntry(view: MarketView, product: Product): SurfacemapProductEntry | undefined {
  const { market, at } = view;
  const main = market.mainSeries(product, at);
  // No main series means no entry, and the surfacemap route then leaves the product out.
  if (!main) return undefined;
  const before = market.lastPrice(main.underlying, shortlyBefore(view, main));
  return {
    ctn: underlyingChange(view, main),
    frontfwd_mom: figure(100 * changeSince(before, market.lastPrice(main.underlying, at))),
    exp: main.exp,
    is_overseas: Number(product.isOverseas),
    exps: Object.fromEntries(
      market.series(product, at).map((series) => [series.exp, monthRecord(view, series)]),
    ),
  };
}
