/*
 * Serves the charts: price and volatility histories, symbol descriptions and search, rows for
 * options and their underlyings, batches of legs, and expected moves. Each handler takes one view
 * by calling look and passes it on, so the parts of an answer agree on the instant. Names are
 * resolved against that view, and the row builders of the neighbouring modules do the rest. Single
 * requests fail with 404 for an unknown instrument, whereas batches report it in the leg's own
 * result.
 */
import { z } from 'zod';
import {
  CHART_PATHS,
  type ExpectedMovesReply,
  type HistoryReply,
  type OptionSeriesReply,
  type SearchSymbolsReply,
  type UnderlyingSeriesReply,
  type VolatilityHistoryReply,
} from '@/http/charts/charts-contract';
import { dayCode, SECOND_MS } from '@/shared-core/clock';
import type { Resolution } from '../../market/history/price-history';
import { ServiceFailure, ValidationFailure } from '../failure';
import { figure } from '../figures';
import { type Look, type MarketView, requireProduct, requireSeries } from '../market-view';
import { findInstrument, findSeries, isOption } from '../names';
import { expectedMoves } from '../options/option-figures';
import { open, type Route } from '../route';
import { barRecord, barsOf, barTime } from './bars';
import { instrumentSeries } from './instrument-series';
import { optionRows, underlyingRows } from './series-rows';
import { limitSpan, readSeriesWindow, seriesWindow, spanOf } from './series-window';
import { symbolInfo } from './symbol-info';
import { searchSymbols } from './symbol-search';

/**
 * Minutes per bar as text, or a trading day. The query's text is checked against this list before
 * it is turned into a number.
 */
const RESOLUTIONS = ['1', '5', '15', '30', '60', '1D'];
/**
 * Also used when the size asked for is 0 or not a number.
 */
const DEFAULT_PAGE_SIZE = 50;

/**
 * Bounds the work of one batch; a longer list fails the body's validation before any series is
 * built.
 */
const MOST_INSTRUMENTS = 200;

const text = z.string();
/**
 * The type decides which fields are required. They are checked as text alone; whether such an
 * instrument exists is settled later, by instrumentSeries.
 */
const instrumentRequest = z.discriminatedUnion('type', [
  z.object({ type: z.literal('option'), productOpt: text, exp: text, right: text, strike: text }),
  z.object({ type: z.literal('future'), productUnd: text, exp: text }),
  z.object({ type: z.literal('etf'), productUnd: text }),
]);

/**
 * Reads what the history routes have in common. Times arrive in Unix seconds and leave in
 * milliseconds.
 */
function readHistoryQuery(query: URLSearchParams) {
  const text = query.get('resolution') ?? '';
  // A missing parameter becomes NaN, which survives the multiplication and is caught below.
  const [from, to] = ['from', 'to'].map((name) => Number(query.get(name) ?? Number.NaN) * SECOND_MS);
  if (!RESOLUTIONS.includes(text)) {
    throw new ValidationFailure([
      { loc: ['query', 'resolution'], msg: `应为 ${RESOLUTIONS.join('、')} 之一` },
    ]);
  }
  // The sum is NaN or infinite as soon as one of the two is, so a single test covers both. The
  // comparisons with undefined satisfy the type of the destructured array.
  if (from === undefined || to === undefined || !Number.isFinite(from + to)) {
    throw new ValidationFailure([{ loc: ['query', 'from'], msg: '应为 Unix 秒' }]);
  }
  const resolution: Resolution = text === '1D' ? text : Number(text);
  // Intraday spans are cut from the front: bars of 1 minute reach back 60 days at most, those of
  // 60 minutes 3600. Daily bars are not limited.
  const span = resolution === '1D' ? { from, to } : limitSpan({ from, to }, resolution);
  return { symbol: query.get('symbol') ?? '', resolution, span };
}

/**
 * Turns an unknown name into a 404. The batch routes do without it, so that one bad leg does not
 * cost the others their answer.
 */
function requireInstrument(view: MarketView, name: string) {
  const instrument = findInstrument(view, name);
  if (!instrument) throw new ServiceFailure(404, `没有合约 ${name}`);
  return instrument;
}

/** History and description of everything that has a price. */
export function chartRoutes(look: Look): Route[] {
  /** A history of the month's volatilities, at the times of its price bars. */
  const volatilityHistory = (path: string, field: 'atm' | 'skew') =>
    open('GET', path, ({ query }): VolatilityHistoryReply => {
      const view = look();
      const { symbol, resolution, span } = readHistoryQuery(query);
      // Called just for its 404. Without it an unknown symbol would look like a known one that has
      // no options, and get an empty history.
      requireInstrument(view, symbol);
      const series = findSeries(view, symbol);
      const bars = series ? view.market.volatilityBars(series, resolution, span, view.at) : [];
      return { data: bars.map((bar) => [barTime(bar, resolution), figure(bar[field])]) };
    });

  return [
    open('GET', CHART_PATHS.history, ({ query }): HistoryReply => {
      const view = look();
      const { symbol, resolution, span } = readHistoryQuery(query);
      const bars = barsOf(view, requireInstrument(view, symbol), resolution, span);
      return { data: bars.map((bar) => barRecord(bar, resolution)) };
    }),
    volatilityHistory(CHART_PATHS.atmvHistory, 'atm'),
    volatilityHistory(CHART_PATHS.skewHistory, 'skew'),
    open('GET', CHART_PATHS.rv22History, ({ query }): VolatilityHistoryReply => {
      const view = look();
      const { symbol, resolution, span } = readHistoryQuery(query);
      requireInstrument(view, symbol);
      // Realised volatility exists here per trading day; at another resolution the answer is an
      // empty list, not an error.
      const series = resolution === '1D' ? findSeries(view, symbol) : undefined;
      const values = series ? view.market.realisedVolatilityBars(series, span, view.at) : [];
      return { data: values.map(({ time, value }) => [dayCode(time), figure(value)]) };
    }),
    open('GET', CHART_PATHS.symbol, ({ params }) => {
      const view = look();
      return symbolInfo(view, requireInstrument(view, params.symbol ?? ''));
    }),
    open('GET', CHART_PATHS.searchSymbols, async ({ query }): Promise<SearchSymbolsReply> => {
      const view = look();
      const text = (name: string) => query.get(name) ?? '';
      // A page that is missing, 0 or not a number becomes 1. The view is kept across the wait, so
      // the results are described as of the instant at which they were searched.
      const found = await searchSymbols(view, {
        search: text('search'),
        exchange: text('exchange'),
        type: text('symbolType'),
        page: Number(text('page')) || 1,
        pageSize: Number(text('pageSize')) || DEFAULT_PAGE_SIZE,
      });
      return { data: found.map((instrument) => symbolInfo(view, instrument)) };
    }),
    open(
      'POST',
      CHART_PATHS.optionSeries,
      ({ params, body }): OptionSeriesReply => {
        const view = look();
        const { product = '', exp = '', right = '', strike = '' } = params;
        // The path's parts are joined into the colon-separated name that findInstrument reads.
        const option = requireInstrument(view, [product, exp, right, strike].join(':'));
        // A name may resolve to something other than an option; past this test the type has a
        // series, too.
        if (!isOption(option)) throw new ServiceFailure(404, '没有该期权');
        const { series } = option;
        // One span serves both lists, so the option and its underlying cover the same time.
        const span = spanOf(view, series.product, body);
        return {
          option_series: optionRows(view, option, body.freq, span),
          underlying_series: underlyingRows(view, series.underlying, series, body.freq, span),
        };
      },
      { body: z.object(seriesWindow) },
    ),
    open(
      'POST',
      CHART_PATHS.instrumentSeriesBatch,
      ({ body: { instruments, ...window } }) => {
        const view = look();
        // The legs share one window, and the results keep the order of the request.
        return { results: instruments.map((request) => instrumentSeries(view, request, window)) };
      },
      { body: z.object({ ...seriesWindow, instruments: z.array(instrumentRequest).max(MOST_INSTRUMENTS) }) },
    ),
    open(
      'POST',
      CHART_PATHS.instrumentQueryBatch,
      ({ body }) => {
        const view = look();
        // Here each query carries its own window, so it is passed both as the request and as the
        // window.
        return { results: body.instrument_queries.map((query) => instrumentSeries(view, query, query)) };
      },
      {
        body: z.object({
          instrument_queries: z.array(instrumentRequest.and(z.object(seriesWindow))).max(MOST_INSTRUMENTS),
        }),
      },
    ),
    open('GET', CHART_PATHS.underlyingSeries, ({ params, query }): UnderlyingSeriesReply => {
      const view = look();
      const series = requireSeries(view, requireProduct(view, params.product), params.exp);
      // Just the bar length comes from the query. Without start and end, spanOf falls back to the
      // running trading day.
      const window = readSeriesWindow({ freq: query.get('freq') ?? '1m' });
      return underlyingRows(
        view,
        series.underlying,
        series,
        window.freq,
        spanOf(view, series.product, window),
      );
    }),
    open('GET', CHART_PATHS.expectedMoves, ({ params }): ExpectedMovesReply => {
      const view = look();
      const series = requireSeries(view, requireProduct(view, params.product), params.exp);
      return expectedMoves(view, series);
    }),
  ];
}
