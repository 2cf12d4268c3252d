/*
 * Answers the requests about volatility: the figures of one month, full records by month, the
 * smiles of a past close and two maps across products. Handlers take a fresh view through look,
 * resolve product and month from the request, and leave the figures to the record builders. One
 * view serves the whole of a request, so its parts belong to the same moment. In the maps,
 * products without a fitting series are left out rather than sent empty.
 */
import { z } from 'zod';
import {
  type PastSurfaceReply,
  type SkewmapProductData,
  type SkewmapReply,
  type SurfacemapProductEntry,
  type SurfacemapResponse,
  type SurfaceReply,
  VOLATILITY_PATHS,
} from '@/http/volatility/volatility-contract';
import type { Product } from '../../market/catalogue/products';
import type { OptionSeries } from '../../market/options/series';
import {
  type Look,
  listOptionProducts,
  type MarketView,
  requireProduct,
  requireSeries,
} from '../market-view';
import { volatilityFigures } from '../options/option-figures';
import { hasNight } from '../reference/catalogue-item';
import { open, type Route } from '../route';
import { expiryRecord } from './expiry-record';
import { smilePoints } from './smile-points';
import { surfaceMapEntry } from './surface-map';

/**
 * Lists the months of a product but fills in the record of the wanted one alone; the others are
 * null. Months are compared by identity, so wanted has to be the very object that market.series
 * yields, not an equal copy.
 */
function skewMapEntry(view: MarketView, product: Product, wanted: OptionSeries): SkewmapProductData {
  const { market, at } = view;
  return {
    ctamap_data: {
      exp: market.mainSeries(product, at)?.exp,
      prodUnd: product.code,
      product_alias: product.name,
      sector: product.sector.code,
      exchange: product.exchange,
      has_night_trading: Number(hasNight(view, product)),
      is_overseas: Number(product.isOverseas),
      gui_order: product.order,
    },
    exp_data: Object.fromEntries(
      market
        .series(product, at)
        .map((series) => [series.exp, series === wanted ? expiryRecord(view, series) : null]),
    ),
  };
}

/** The fitted smiles of a trading day's close; none for a day without one. */
function pastSurface(view: MarketView, product: Product, date: string): PastSurfaceReply {
  const { market, at } = view;
  const closing = market.sessionsOn(date, product)?.segments.at(-1)?.end;
  // Covers a date without sessions and a session that has not closed yet at the view's time.
  if (closing === undefined || closing > at) return {};
  // One millisecond before the end, so the moment still lies ahead of the close; series and
  // strikes are those listed then, not today's.
  const then = closing - 1;
  return Object.fromEntries(
    market
      .series(product, then)
      .map((series) => [
        series.exp,
        { theo_vol: smilePoints(view, series, then, market.strikes(series, then)) },
      ]),
  );
}

/** What the options say about the moves to come. */
export function volatilityRoutes(look: Look): Route[] {
  const find = (params: Readonly<Record<string, string>>) => {
    const view = look();
    return { view, series: requireSeries(view, requireProduct(view, params.product), params.exp) };
  };
  return [
    open('GET', VOLATILITY_PATHS.indicators, ({ params }) => {
      const { view, series } = find(params);
      return volatilityFigures(view, series);
    }),
    open('GET', VOLATILITY_PATHS.surface, ({ params }): SurfaceReply => {
      const view = look();
      const months = view.market.series(requireProduct(view, params.product), view.at);
      return Object.fromEntries(months.map((series) => [series.exp, expiryRecord(view, series)]));
    }),
    open('GET', VOLATILITY_PATHS.yesterdaySurface, ({ params }) => {
      // The record holds yesterday's values beside today's, so this is the surface record for a
      // single month.
      const { view, series } = find(params);
      return expiryRecord(view, series);
    }),
    open('GET', VOLATILITY_PATHS.pastSurface, ({ params: { symbol = '', date = '' } }) => {
      const view = look();
      // Takes the part after the last underscore: 'x_ab' gives 'ab', and a symbol without one is
      // used whole.
      return pastSurface(view, requireProduct(view, symbol.split('_').at(-1)), date);
    }),
    open(
      'POST',
      VOLATILITY_PATHS.skewmap,
      ({ body }): SkewmapReply => {
        const view = look();
        const { selectedExpiries } = body;
        const isAll = Object.keys(selectedExpiries).length === 0;
        // A selection turns add_overseas on whatever the body says; with no selection the body
        // decides.
        const query = new URLSearchParams({ add_overseas: String(!isAll || body.add_overseas) });
        const entries = listOptionProducts(view, query).flatMap((product): [string, SkewmapProductData][] => {
          const exp = selectedExpiries[product.optionCode];
          // A product that the selection does not name has exp undefined, matches no series and
          // drops out below.
          const wanted = isAll
            ? view.market.mainSeries(product, view.at)
            : view.market.series(product, view.at).find((series) => series.exp === exp);
          return wanted ? [[product.optionCode, skewMapEntry(view, product, wanted)]] : [];
        });
        return Object.fromEntries(entries);
      },
      {
        body: z.object({
          selectedExpiries: z.record(z.string(), z.string()).default({}),
          add_overseas: z.boolean().default(false),
        }),
      },
    ),
    open('GET', VOLATILITY_PATHS.surfacemap, ({ query }): SurfacemapResponse => {
      const view = look();
      const entries = listOptionProducts(view, query).flatMap(
        (product): [string, SurfacemapProductEntry][] => {
          const entry = surfaceMapEntry(view, product);
          return entry ? [[product.optionCode, entry]] : [];
        },
      );
      return Object.fromEntries(entries);
    }),
  ];
}
