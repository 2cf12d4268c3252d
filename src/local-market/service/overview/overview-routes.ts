/*
 * Answers market questions over HTTP: `overviewRoutes` turns `look`, which yields the current
 * market view, into a list of routes. Each handler calls `look` once per request and hands that
 * view to the helpers, so the parts of one answer rest on the same view. Codes that match nothing
 * are treated by kind of route: lists leave them out, single lookups refuse with 404 or leave it
 * to `requireProduct`, and the `dto` route answers null.
 */
import { setImmediate as nextTurn } from 'node:timers/promises';
import { z } from 'zod';
import {
  type AllFutureTermStructuresReply,
  type AllVolatilityTermStructuresReply,
  type LastBarRecord,
  MARKET_PATHS,
  type WarehouseHistoryReply,
  type WarehouseSeasonalReply,
} from '@/http/market/market-contract';
import { REFERENCE_PATHS } from '@/http/reference/reference-contract';
import { formatYYYYMM } from '@/shared-core/instruments/expiry';
import { hasWarehouse } from '../../market/reference/warehouse';
import { currentDayBar } from '../charts/bars';
import { ServiceFailure } from '../failure';
import { type Look, listOptionProducts, listProducts, requireProduct } from '../market-view';
import { findInstrument } from '../names';
import { marketDataObject } from '../options/market-data-object';
import { open, type Route } from '../route';
import { dayPreview } from './day-preview';
import { marketRow } from './market-row';
import { futureTermStructure, volatilityTermStructure } from './term-structures';
import { receiptHistory, seasonalReceipts } from './warehouse';

/**
 * Holds for both routes that take a list of codes, since the text form is parsed by the same
 * schema: 500 codes pass, 501 are refused.
 */
const MOST_CODES = 500;
const codes = z.array(z.string()).max(MOST_CODES);
/** The list travels as one JSON text. */
const codesText = z.string().transform((text, context) => {
  // Broken JSON and a list of the wrong shape or length both throw here, and both end as one
  // validation issue instead of an exception that escapes the transform.
  try {
    return codes.parse(JSON.parse(text));
  } catch {
    context.addIssue({ code: 'custom', message: '应为代码列表的 JSON 文本' });
    // The issue added above makes the parse fail; this value merely satisfies the return type.
    return z.NEVER;
  }
});
/**
 * Numbers may come as text: '2024' becomes 2024. An empty list passes.
 */
const years = z.array(z.coerce.number().int().min(2000).max(2100)).max(30);

/** The market at a glance: overview, term structures, last bars and warehouse stocks. */
export function overviewRoutes(look: Look): Route[] {
  return [
    open('GET', MARKET_PATHS.ctamap, ({ query }) => {
      const view = look();
      return listOptionProducts(view, query).map((product) => marketRow(view, product));
    }),
    open('GET', MARKET_PATHS.dto, ({ params, query }) => {
      const view = look();
      const product = view.market.product(params.product ?? '');
      // Splitting an empty text gives one empty entry, so without the filter a missing `exps`
      // would send '' to `formatYYYYMM` instead of yielding an empty list.
      const exps = (query.get('exps') ?? '').split(',').filter(Boolean).map(formatYYYYMM);
      return product ? marketDataObject(view, product, exps) : null;
    }),
    open('GET', MARKET_PATHS.futureTermStructure, ({ params }) => {
      const view = look();
      return futureTermStructure(view, requireProduct(view, params.product));
    }),
    open('GET', MARKET_PATHS.allFutureTermStructures, ({ query }): AllFutureTermStructuresReply => {
      const view = look();
      // `futureTermStructure` can handle funds too, but this reply leaves them out.
      const futures = listProducts(view, query).filter((product) => !product.isFund);
      return Object.fromEntries(
        futures.map((product) => [
          product.code,
          { exps: futureTermStructure(view, product), is_overseas: Number(product.isOverseas) },
        ]),
      );
    }),
    open('GET', MARKET_PATHS.allVolatilityTermStructures, ({ query }): AllVolatilityTermStructuresReply => {
      const view = look();
      // Keyed by the option code, whereas the futures reply above is keyed by the product code.
      return Object.fromEntries(
        listOptionProducts(view, query).map((product) => [
          product.optionCode,
          volatilityTermStructure(view, product),
        ]),
      );
    }),
    open(
      'POST',
      MARKET_PATHS.lastBars,
      ({ body }): LastBarRecord[] => {
        const view = look();
        // A code without an instrument or a bar adds nothing, so the reply can be shorter than the
        // request: match by `ts_code`, not by position. A code sent twice is answered twice.
        return body.codes.flatMap((code) => {
          const instrument = findInstrument(view, code);
          const bar = instrument && currentDayBar(view, instrument);
          return bar ? [{ ts_code: code, ...bar }] : [];
        });
      },
      { body: z.object({ codes }) },
    ),
    open('GET', MARKET_PATHS.lastBar, ({ params: { ticker = '' } }): LastBarRecord => {
      const view = look();
      const instrument = findInstrument(view, ticker);
      const bar = instrument && currentDayBar(view, instrument);
      // An unknown ticker and an instrument without a bar end in the same 404.
      if (!bar) throw new ServiceFailure(404, `没有合约 ${ticker}`);
      return { ts_code: ticker, ...bar };
    }),
    open(
      'POST',
      MARKET_PATHS.priceVolatilitySeries,
      async ({ body }) => {
        // Taken before the loop and kept through all its pauses, so that the previews share one
        // view even if `look` has moved on meanwhile.
        const view = look();
        const previews: unknown[] = [];
        // The pause must be a `setImmediate`: awaiting a promise that is already resolved would go
        // on before waiting network events get their turn.
        for (const code of body.codes) {
          const preview = dayPreview(view, code);
          if (preview) previews.push(preview);
          // The whole market takes a while: others get their answers in between.
          await nextTurn();
        }
        return previews;
      },
      { body: z.object({ codes: codesText }) },
    ),
    open('GET', REFERENCE_PATHS.holidays, ({ params: { exchange = '' } }) => {
      const { market } = look();
      // The exchange is merely checked; the days returned are the same for all of them.
      // Upper-casing lets 'abc' match a code 'ABC'.
      if (!market.exchanges.some(({ code }) => code === exchange.toUpperCase())) {
        throw new ServiceFailure(404, `没有交易所 ${exchange}`);
      }
      return market.holidays.join();
    }),
    open(
      'POST',
      MARKET_PATHS.warehouseSeasonal,
      ({ body }): WarehouseSeasonalReply => {
        const view = look();
        const stored = view.market.products.filter(hasWarehouse);
        return Object.fromEntries(
          stored.map((product) => [product.code, seasonalReceipts(view, product, body.years)]),
        );
      },
      { body: z.object({ years }) },
    ),
    open(
      'POST',
      MARKET_PATHS.warehouseHistory,
      ({ body }): WarehouseHistoryReply => {
        const view = look();
        const product = requireProduct(view, body.product);
        // A product without a warehouse gets an empty object, not an error.
        return hasWarehouse(product) ? receiptHistory(view, product) : {};
      },
      { body: z.object({ product: z.string() }) },
    ),
  ];
}
