/*
 * Answers with option quotes, whole chains, greeks and an overview of the market. The question
 * picks the series, the chain is read at one moment, and each quote passes through shared helpers
 * that settle how its figures are shown. The field lists document the records that those helpers
 * build, so a field added to one has to be added to the other. The live chain and the snapshot
 * differ only in the moment they are read at.
 */
import { formatTime } from '@/shared-core/clock';
import type { OptionQuote } from '../../../market/options/option-quote';
import type { OptionSeries } from '../../../market/options/series';
import { ServiceFailure } from '../../failure';
import { figure } from '../../figures';
import type { MarketView } from '../../market-view';
import { isOption, tickerOf } from '../../names';
import { shownVolatility } from '../../options/quote-records';
import { marketRow } from '../../overview/market-row';
import type { FieldName } from '../fields';
import type { Operation } from '../operation';
import { volatilityOrGap } from './volatility-months';

/**
 * Has to name the same fields as `greeksOf` returns. `satisfies` checks only that the names are
 * known fields, not that the two agree.
 */
const greekFields = ['iv', 'delta', 'gamma', 'theta', 'vega'] as const satisfies readonly FieldName[];
const quoteFields = [
  'contract_code',
  'last',
  'pre_close',
  'bid',
  'ask',
  'theo',
  'volume',
  'oi',
  ...greekFields,
] as const satisfies readonly FieldName[];

/**
 * Used by full quotes and by the list of greeks, so an option shows the same figures in both.
 */
const greeksOf = (quote: OptionQuote) => ({
  iv: volatilityOrGap(shownVolatility(quote)),
  delta: figure(quote.delta),
  gamma: figure(quote.gamma),
  theta: figure(quote.theta),
  vega: figure(quote.vega),
});

const quoteOf = (quote: OptionQuote) => ({
  contract_code: quote.code,
  last: quote.last,
  pre_close: quote.previousClose,
  // Nobody buys or sells at 0.
  bid: quote.bid || null,
  ask: quote.ask || null,
  theo: quote.theoretical,
  volume: quote.volume,
  oi: quote.openInterest,
  ...greeksOf(quote),
});

function chainOf({ market, at }: MarketView, series: OptionSeries) {
  // Price, time and strikes come from a single read and so belong together. The answer gives the
  // time that the chain reports, not the moment that was asked for.
  const { price, time, strikes } = market.chain(series, at);
  return {
    exp: series.exp,
    at: formatTime(time),
    price,
    strikes: strikes.map(({ strike, call, put }) => ({ strike, call: quoteOf(call), put: quoteOf(put) })),
  };
}

/**
 * `call` and `put` are keys of `rows` because they are records inside each strike; the
 * documentation finds their fields by these names.
 */
const chainData = {
  data: ['exp', 'at', 'price', 'strikes'],
  rows: { strikes: ['strike', 'call', 'put'], call: quoteFields, put: quoteFields },
} as const satisfies Pick<Operation, 'data' | 'rows'>;

export const marketOperations: readonly Operation[] = [
  {
    id: 'get_market_overview',
    path: 'market/overview',
    summary: '全市场概览',
    takes: ['products'],
    data: ['items'],
    rows: {
      items: [
        'product',
        'product_alias',
        'exp',
        'price',
        'ctn',
        'atmv',
        'atmv_1dchg',
        'atmv_percentile',
        'skew',
        'skew_percentile',
        'rv22',
      ],
    },
    answer: (question) => ({
      items: question.products().flatMap((product) => {
        // A product without a row is dropped, so there can be fewer items than products named in
        // the call. The current volatility and skew get shorter names in the answer.
        const row = marketRow(question.view, product);
        if (!row) return [];
        const { product_alias, exp, price, ctn, atmv_1dchg, atmv_percentile, skew_percentile, rv22 } = row;
        return [
          {
            product: row.product,
            product_alias,
            exp,
            price,
            ctn,
            atmv: row.atmv_current,
            atmv_1dchg,
            atmv_percentile,
            skew: row.skew_current,
            skew_percentile,
            rv22,
          },
        ];
      }),
    }),
  },
];

/** Single options and whole chains. */
export const contractOperations: readonly Operation[] = [
  {
    id: 'get_option_chain',
    path: 'market/option-chains/{productUnd}',
    summary: '期权 T 型报价',
    takes: ['expiry'],
    ...chainData,
    // Without `expiry` this is the main series of the moment.
    answer: (question) => chainOf(question.view, question.series()),
  },
  {
    id: 'get_option_greeks',
    path: 'market/greeks/{productUnd}/{exp}',
    summary: '单期限希腊值',
    data: ['exp', 'price', 'items'],
    rows: { items: ['symbol', 'right', 'strike', ...greekFields] },
    // Each strike gives two items, the call before the put, so 20 strikes make 40. Both carry the
    // strike and their own `right`, as the flat list no longer pairs them.
    answer(question) {
      const { market, at } = question.view;
      const series = question.series();
      const { price, strikes } = market.chain(series, at);
      return {
        exp: series.exp,
        price,
        items: strikes.flatMap(({ strike, call, put }) =>
          [call, put].map((quote) => ({
            symbol: tickerOf({ series, right: quote.right, strike }),
            right: quote.right,
            strike,
            ...greeksOf(quote),
          })),
        ),
      };
    },
  },
  {
    id: 'get_option_chain_snapshot',
    path: 'market/chain-snapshots/{productUnd}',
    summary: '历史期权链快照',
    takes: ['expiry', 'time'],
    ...chainData,
    answer(question) {
      const { market, at } = question.view;
      // A time still to come is held back to the present, and a missing one means the present.
      const then = { market, at: Math.min(question.time('time') ?? at, at) };
      // The series is chosen as of `then`: without an expiry it is the main one of that past
      // moment. Calling `series()` without it would join today's main series to old prices.
      return chainOf(then, question.series(then));
    },
  },
  {
    id: 'get_option_quote',
    path: 'market/option-quotes/{contract}',
    summary: '单合约期权报价',
    data: ['symbol', 'exp', 'right', 'strike', ...quoteFields],
    answer(question) {
      const option = question.instrument('contract');
      const { market, at } = question.view;
      // For an instrument that isn't an option this is false and the market isn't asked. It then
      // ends in the same 404 as an option without a quote, while a name that matches nothing has
      // already failed in `instrument`.
      const quote = isOption(option) && market.option(option.series, option.right, option.strike, at);
      if (!quote) throw new ServiceFailure(404, '没有该期权');
      return {
        symbol: tickerOf(option),
        exp: option.series.exp,
        right: option.right,
        strike: option.strike,
        ...quoteOf(quote),
      };
    },
  },
];
