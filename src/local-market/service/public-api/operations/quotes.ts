/*
 * Answers questions about prices, either bars of one instrument over a span or the newest bar or
 * quote for a list of names. The bar questions all pass through barsIn, which settles the span,
 * fetches the bars and gives them their outward field names; they differ only in the resolution
 * they hand over. The list questions go through namedInstruments first and drop what can't be
 * found or has no data, so an answer may hold fewer rows than names asked for.
 */
import { DAY_MS, formatTime } from '@/shared-core/clock';
import type { Resolution } from '../../../market/history/price-history';
import { barsOf, barTime, currentDayBar } from '../../charts/bars';
import { limitSpan } from '../../charts/series-window';
import { changeSince } from '../../figures';
import type { MarketView } from '../../market-view';
import { findInstrument, type Instrument, isOption, tickerOf } from '../../names';
import { dateText } from '../../times';
import { ApiFailure } from '../failure';
import type { FieldName } from '../fields';
import type { Operation, Question } from '../operation';

/**
 * Numbers are minutes. Both the check in readResolution and the text of its failure are built from
 * this list, so a new resolution is added here alone.
 */
const RESOLUTIONS: readonly Resolution[] = [1, 5, 15, 30, 60, '1D'];
const YEAR_MS = 365 * DAY_MS;

const barFields = [
  'open',
  'high',
  'low',
  'close',
  'pre_close',
  'volume',
  'oi',
] as const satisfies readonly FieldName[];

function barsIn(question: Question, resolution: Resolution) {
  // Day bars give question.span lengths of their own, 60 days and three years. Minute bars take
  // the plain span and pass it through limitSpan, which depends on the resolution.
  const span =
    resolution === '1D' ? question.span(60 * DAY_MS, 3 * YEAR_MS) : limitSpan(question.span(), resolution);
  // The time column holds a date for day bars, taken from the trading day, and the result of
  // barTime for the others.
  return barsOf(question.view, question.instrument(), resolution, span).map((bar) => ({
    time: resolution === '1D' ? dateText(bar.tradingDay) : barTime(bar, resolution),
    open: bar.open,
    high: bar.high,
    low: bar.low,
    close: bar.close,
    pre_close: bar.previousClose,
    volume: bar.volume,
    oi: bar.openInterest,
  }));
}

function readResolution(question: Question): Resolution {
  const text = question.text('resolution') || '1D';
  // Compared as text because the list mixes numbers and '1D': '15' finds 15, and '1d' is accepted
  // through the upper case. A missing value has already become '1D', while '2' or '015' matches
  // nothing and ends in the 422.
  const resolution = RESOLUTIONS.find((known) => String(known) === text.toUpperCase());
  if (resolution) return resolution;
  throw new ApiFailure(422, 'invalid_parameter', `resolution 应为 ${RESOLUTIONS.join('、')} 之一`);
}

/**
 * Gives a list of one quote or none, so that callers can flatMap over it. Options and other
 * instruments leave here in the same shape, although the market keeps them differently.
 */
function quoteOf(view: MarketView, instrument: Instrument) {
  const { market, at } = view;
  const symbol = tickerOf(instrument);
  if (isOption(instrument)) {
    const quote = market.option(instrument.series, instrument.right, instrument.strike, at);
    if (!quote) return [];
    const { last, previousClose, bid, ask, volume, openInterest } = quote;
    // The time of an option is that of its whole chain, not one of the single quote.
    const time = formatTime(market.chain(instrument.series, at).time);
    return [{ symbol, time, last, previousClose, bid, ask, volume, openInterest }];
  }
  const { time, last, previousClose, bids, asks, volume, openInterest } = market.quote(instrument, at);
  // A side of the book may be empty; its price is then undefined and becomes null in the answer.
  const [bid, ask] = [bids[0]?.price, asks[0]?.price];
  return [{ symbol, time: formatTime(time), last, previousClose, bid, ask, volume, openInterest }];
}

/**
 * Names are trimmed, so spaces around them do no harm, and unknown ones are dropped without a
 * failure. The order of the list is kept, which lets a caller match rows by symbol but not by
 * position.
 */
const namedInstruments = (question: Question) =>
  question.list('symbols').flatMap((name) => findInstrument(question.view, name.trim()) ?? []);

/** Prices, now and before. */
export const quoteOperations: readonly Operation[] = [
  {
    id: 'get_quote_history',
    path: 'quotes/history',
    summary: '历史 K 线',
    needs: ['symbol'],
    takes: ['resolution', 'from', 'to'],
    data: ['symbol', 'items'],
    rows: { items: ['time', ...barFields] },
    answer: (question) => ({
      symbol: tickerOf(question.instrument()),
      items: barsIn(question, readResolution(question)),
    }),
  },
  {
    id: 'get_last_bars',
    path: 'quotes/last-bars',
    summary: '批量最新日 K 线',
    needs: ['symbols'],
    data: ['items'],
    rows: { items: ['symbol', 'trading_day', ...barFields] },
    answer: (question) => ({
      items: namedInstruments(question).flatMap((instrument) => {
        const bar = currentDayBar(question.view, instrument);
        // An instrument without a bar for the current day gets no row.
        if (!bar) return [];
        const { trade_date, open, high, low, close, pre_close, vol, oi } = bar;
        const trading_day = dateText(String(trade_date));
        return [
          { symbol: tickerOf(instrument), trading_day, open, high, low, close, pre_close, volume: vol, oi },
        ];
      }),
    }),
  },
  {
    id: 'get_latest_quotes',
    path: 'quotes/latest',
    summary: '批量最新报价',
    needs: ['symbols'],
    data: ['items'],
    rows: { items: ['symbol', 'time', 'last', 'pre_close', 'ctn', 'bid', 'ask', 'volume', 'oi'] },
    answer: (question) => ({
      items: namedInstruments(question)
        .flatMap((instrument) => quoteOf(question.view, instrument))
        .map(({ symbol, time, last, previousClose, bid, ask, volume, openInterest }) => ({
          symbol,
          time,
          last,
          pre_close: previousClose,
          ctn: changeSince(previousClose, last),
          // Nobody buys or sells at 0.
          bid: bid || null,
          ask: ask || null,
          volume,
          oi: openInterest,
        })),
    }),
  },
  {
    id: 'get_minute_bars',
    path: 'quotes/minutes',
    summary: '一分钟 K 线',
    needs: ['symbol'],
    takes: ['from', 'to'],
    data: ['symbol', 'items'],
    rows: { items: ['time', ...barFields] },
    // The same path as the history with the resolution fixed at one minute, so limitSpan applies
    // here as well.
    answer: (question) => ({ symbol: tickerOf(question.instrument()), items: barsIn(question, 1) }),
  },
  {
    id: 'get_daily_bars',
    path: 'quotes/daily',
    summary: '日 K 线',
    needs: ['symbol'],
    data: ['symbol', 'items'],
    rows: { items: ['time', ...barFields] },
    answer: (question) => ({ symbol: tickerOf(question.instrument()), items: barsIn(question, '1D') }),
  },
];
