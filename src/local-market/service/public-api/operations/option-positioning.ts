/*
 * Answers questions about what is held and traded in options by adding up the quotes of a month or
 * of a strike. totalsOf turns a list of quotes into one record of sums, calls apart from puts;
 * monthsOf calls it for whole months and strikesOf for single strikes. The operations then pick
 * fields from these records, or derive put/call ratios and the max pain strike from them. Month
 * and strike figures are read at the time of the question's view, so the numbers of one answer
 * belong to one moment.
 */
import type { Product } from '../../../market/catalogue/products';
import type { OptionPrice } from '../../../market/options/option-quote';
import type { OptionSeries } from '../../../market/options/series';
import { figure, sumOf } from '../../figures';
import { rankOptions } from '../../flow/ranking';
import type { MarketView } from '../../market-view';
import { symbolOf } from '../../names';
import { expectedMoves } from '../../options/option-figures';
import type { FieldName } from '../fields';
import type { Operation, Question } from '../operation';
import { seatOperations } from './seats';

/**
 * Puts come first: 300 puts and 400 calls give figure(0.75). Without calls the answer is null,
 * since the division would give Infinity, or NaN when there are no puts either.
 */
const ratio = (puts: number, calls: number) => (calls > 0 ? figure(puts / calls) : null);

/**
 * These names have to match the keys totalsOf returns, because two operations hand out whole
 * totals and take their columns from here. The compiler checks them against FieldName only, so a
 * figure added to totalsOf must be added here by hand.
 */
const totalFields = [
  'call_oi',
  'put_oi',
  'call_oi_change',
  'put_oi_change',
  'call_volume',
  'put_volume',
  'call_value',
  'put_value',
] as const satisfies readonly FieldName[];

/** What calls and puts of a month, or of one strike of it, amount to. */
function totalsOf(quotes: readonly OptionPrice[], { terms }: OptionSeries) {
  const of = (right: 'C' | 'P', read: (quote: OptionPrice) => number) =>
    sumOf(
      quotes.filter((quote) => quote.right === right),
      read,
    );
  const held = ({ openInterest }: OptionPrice) => openInterest;
  // Negative when positions were closed: 1200 open now after 1500 before gives -300.
  const added = ({ openInterest, previousOpenInterest }: OptionPrice) => openInterest - previousOpenInterest;
  const traded = ({ volume }: OptionPrice) => volume;
  // The whole volume is priced at the last price, not at the price of each trade. 10 contracts at
  // 2.5 with a multiplier of 100 count as 2500.
  const value = ({ volume, last }: OptionPrice) => volume * last * terms.multiplier;
  // Money is rounded once, after the sum, so that the roundings of single quotes don't add up.
  return {
    call_oi: of('C', held),
    put_oi: of('P', held),
    call_oi_change: of('C', added),
    put_oi_change: of('P', added),
    call_volume: of('C', traded),
    put_volume: of('P', traded),
    call_value: Math.round(of('C', value)),
    put_value: Math.round(of('P', value)),
  };
}

/**
 * Derived from totalsOf, so a figure renamed there fails to compile in maxPain and in the
 * sentiment sums instead of going missing.
 */
type Totals = ReturnType<typeof totalsOf>;

/**
 * One entry for each series the market has for the product at that time. With no series the list
 * is empty, which the sentiment uses to leave a product out.
 */
const monthsOf = ({ market, at }: MarketView, product: Product) =>
  market
    .series(product, at)
    .map((series) => ({ series, totals: totalsOf(market.optionPrices(series, at), series) }));

/**
 * The quotes of the month are read once and then filtered for each strike. The rows follow
 * market.strikes, so a strike without quotes still gets one. The series comes back too, because
 * callers need its exp and its underlying.
 */
function strikesOf(question: Question) {
  const { market, at } = question.view;
  const series = question.series();
  const quotes = market.optionPrices(series, at);
  return {
    series,
    strikes: market.strikes(series, at).map((strike) => ({
      strike,
      ...totalsOf(
        quotes.filter((quote) => quote.strike === strike),
        series,
      ),
    })),
  };
}

/** The strike at which the options that are open would be worth the least together. */
function maxPain(strikes: readonly (Totals & { strike: number })[]): number {
  // What all open options would pay if the underlying ended at this price: calls pay above their
  // strike, puts below it. The multiplier is left out, as it is the same for the whole series and
  // can't move the minimum.
  const worthAt = (price: number) =>
    sumOf(
      strikes,
      ({ strike, call_oi, put_oi }) =>
        call_oi * Math.max(0, price - strike) + put_oi * Math.max(0, strike - price),
    );
  // Trying the strikes alone is enough, because the sum runs in straight lines between them and so
  // has a lowest point at one of them. Take strikes 90, 100 and 110 with calls 5, 10, 20 and puts
  // 20, 10, 5: the worths are 200, 100 and 200, so the answer is 100.
  const worth = strikes.map(({ strike }) => worthAt(strike));
  // On a tie the strike that comes first in the list wins. Without strikes the minimum is
  // Infinity, indexOf gives -1 and the answer is 0.
  return strikes[worth.indexOf(Math.min(...worth))]?.strike ?? 0;
}

/** What is held and traded, by month and strike, and what it says. */
export const positioningOperations: readonly Operation[] = [
  {
    id: 'get_open_interest_by_expiry',
    path: 'positioning/expiries',
    summary: '各到期月持仓量',
    needs: ['productUnd'],
    data: ['items'],
    rows: { items: ['exp', 'call_oi', 'put_oi', 'put_call_oi'] },
    answer: (question) => ({
      items: monthsOf(question.view, question.product()).map(({ series, totals: { call_oi, put_oi } }) => ({
        exp: series.exp,
        call_oi,
        put_oi,
        put_call_oi: ratio(put_oi, call_oi),
      })),
    }),
  },
  {
    id: 'get_open_interest_by_strike',
    path: 'positioning/strikes',
    summary: '按行权价的持仓分布',
    needs: ['productUnd'],
    takes: ['expiry'],
    data: ['exp', 'items'],
    rows: { items: ['strike', 'call_oi', 'put_oi'] },
    answer(question) {
      const { series, strikes } = strikesOf(question);
      return {
        exp: series.exp,
        items: strikes.map(({ strike, call_oi, put_oi }) => ({ strike, call_oi, put_oi })),
      };
    },
  },
  {
    id: 'get_oi_change',
    path: 'positioning/oi-changes',
    summary: '全市场期权持仓变化榜',
    takes: ['page', 'page_size'],
    data: ['total', 'items'],
    rows: { items: ['symbol', 'contract_code', 'full_name', 'oi', 'oi_change'] },
    answer(question) {
      // Asked without conditions, keywords or an order of its own, since the order wanted here is
      // set below.
      const rows = rankOptions(question.view, { conditions: [], keywords: '', sortConfig: [] });
      // Sorted by the size of the change whatever its sign, so -500 stands before +300. This has
      // to happen before the page is cut, or each page would be ordered only within itself.
      const { total, items } = question.page(
        rows.sort((a, b) => Math.abs(b.oiChange) - Math.abs(a.oiChange)),
      );
      return {
        total,
        items: items.map(({ instrument, contract_code, full_name, oi, oiChange }) => ({
          symbol: symbolOf(question.view, instrument),
          contract_code,
          full_name,
          oi,
          oi_change: oiChange,
        })),
      };
    },
  },
  {
    id: 'get_options_sentiment',
    path: 'positioning/sentiment',
    summary: '期权情绪总览',
    takes: ['products'],
    data: ['items'],
    rows: { items: ['product', 'product_alias', 'put_call_oi', 'put_call_volume'] },
    answer: (question) => ({
      items: question.products().flatMap((product) => {
        const months = monthsOf(question.view, product);
        // A product without option months is left out of the items rather than shown with empty
        // ratios.
        if (months.length === 0) return [];
        // The months are added up before dividing, so large months weigh more. Puts and calls of
        // 100 and 200 in one month and 900 and 300 in another give 1000 / 500 = 2, not the mean of
        // 0.5 and 3.
        const sum = (name: keyof Totals) => sumOf(months, ({ totals }) => totals[name]);
        return [
          {
            product: product.optionCode,
            product_alias: product.name,
            put_call_oi: ratio(sum('put_oi'), sum('call_oi')),
            put_call_volume: ratio(sum('put_volume'), sum('call_volume')),
          },
        ];
      }),
    }),
  },
  {
    id: 'get_max_pain',
    path: 'positioning/max-pain',
    summary: '最大痛点',
    needs: ['productUnd'],
    takes: ['expiry'],
    data: ['exp', 'price', 'max_pain'],
    answer(question) {
      const { market, at } = question.view;
      const { series, strikes } = strikesOf(question);
      return { exp: series.exp, price: market.lastPrice(series.underlying, at), max_pain: maxPain(strikes) };
    },
  },
  {
    id: 'get_expected_move',
    path: 'positioning/expected-move',
    summary: '指定到期日的预期波动',
    needs: ['productUnd'],
    takes: ['expiry'],
    data: ['exp', 'price', 'move_up', 'move_dn', 'expected_high', 'expected_low'],
    // Both moves are fractions of the price and both are added to 1, so move_dn has to bring its
    // own minus sign. At a price of 100, moves of 0.05 and -0.04 give 105 and 96.
    answer(question) {
      const { view } = question;
      const series = question.series();
      const price = view.market.lastPrice(series.underlying, view.at);
      const { move_up, move_dn } = expectedMoves(view, series);
      return {
        exp: series.exp,
        price,
        move_up,
        move_dn,
        expected_high: figure(price * (1 + move_up)),
        expected_low: figure(price * (1 + move_dn)),
      };
    },
  },
  {
    id: 'get_strike_positions',
    path: 'positioning/strike-positions',
    summary: '按行权价的持仓增减',
    needs: ['productUnd'],
    takes: ['expiry'],
    data: ['exp', 'items'],
    rows: { items: ['strike', ...totalFields] },
    // The rows go out as strikesOf builds them, so a key added to totalsOf shows up here at once.
    answer(question) {
      const { series, strikes } = strikesOf(question);
      return { exp: series.exp, items: strikes };
    },
  },
  {
    id: 'get_option_turnover',
    path: 'positioning/turnover',
    summary: '各到期月成交量与成交额',
    needs: ['productUnd'],
    data: ['items'],
    rows: { items: ['exp', ...totalFields] },
    answer: (question) => ({
      items: monthsOf(question.view, question.product()).map(({ series, totals }) => ({
        exp: series.exp,
        ...totals,
      })),
    }),
  },
  ...seatOperations({ id: 'option', folder: 'positioning', summary: '期权持仓', of: 'options' }),
];
