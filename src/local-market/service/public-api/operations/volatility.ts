/*
 * Answers the volatility questions of the public API, from the whole market's surface down to the
 * smile of a single month. Each entry pairs the description of an operation (path, inputs,
 * documented fields) with an answer function, which takes its product or month and its market view
 * from the question. The months come from the market as it stood at that view's moment, and the
 * figures come from shared helpers, so a month is described alike in several operations. What is
 * named under data and rows has to agree with what answer returns, because callers read it as the
 * documentation.
 */
import { parseDay } from '@/shared-core/clock';
import type { OptionSeries } from '../../../market/options/series';
import { closingOf, finishedDays } from '../../business/trading-days';
import { figure } from '../../figures';
import type { MarketView } from '../../market-view';
import { underlyingChange } from '../../options/option-figures';
import { shownVolatility } from '../../options/quote-records';
import { dateText } from '../../times';
import { smilePoints, volatilityLevels } from '../../volatility/smile-points';
import { surfaceMapEntry } from '../../volatility/surface-map';
import type { Operation, Question } from '../operation';
import { indicatorFields, indicatorsOf, monthOf, volatilityOrGap } from './volatility-months';

/** The fitted smile of a moment. */
const fittedPoints = (view: MarketView, series: OptionSeries, then: number) =>
  smilePoints(view, series, then, view.market.strikes(series, then)).map(([strike, iv]) => ({
    strike,
    iv: volatilityOrGap(iv),
  }));

/**
 * Takes both wings from the ends of the same list of levels: the first is used as the call side
 * and the last as the put side. The result is put minus call, so with a call level of 18 and a put
 * level of 21 it is 3, and it turns negative when calls are dearer.
 */
function riskReversal(view: MarketView, series: OptionSeries) {
  const levels = volatilityLevels(view, series, view.at);
  // Without a fit the levels mean nothing, so all three figures become null together while the
  // month itself stays in the list.
  const isKnown = view.market.fit(series, view.at) !== 'none';
  const [call, put] = [levels[0] ?? 0, levels.at(-1) ?? 0];
  return {
    exp: series.exp,
    put_iv: isKnown ? figure(put) : null,
    call_iv: isKnown ? figure(call) : null,
    risk_reversal: isKnown ? figure(put - call) : null,
  };
}

/**
 * Lists the months at the view's own moment, so that the figures worked out for them next belong
 * to the same instant.
 */
const seriesOf = (question: Question) => question.view.market.series(question.product(), question.view.at);

/** What the options say about the moves to come. */
export const volatilityOperations: readonly Operation[] = [
  {
    id: 'get_volatility_surface_map',
    path: 'volatility/surface-map',
    summary: '全市场波动率曲面总览',
    takes: ['products'],
    data: ['items'],
    rows: {
      items: ['product', 'exp', 'ctn', 'expiries'],
      expiries: ['exp', 'skew', 'delta_levels', 'delta_levels_1dchg', 'ready_fit'],
    },
    // Months arrive keyed by their name and leave as a list, with the key moved into exp. Keys
    // such as 202605 count as integers in JavaScript, so they come out in ascending order whatever
    // order they were added in.
    answer(question) {
      return {
        items: question.products().flatMap((product) => {
          // A product without an entry yields an empty array, which flatMap drops, so the list can
          // be shorter than what was asked for.
          const entry = surfaceMapEntry(question.view, product);
          if (!entry) return [];
          const expiries = Object.entries(entry.exps).map(([exp, month]) => ({
            exp,
            skew: month.skew,
            delta_levels: month.theovol_tday,
            delta_levels_1dchg: month.theovol_diff,
            ready_fit: month.is_ready === 1,
          }));
          // The outer exp and ctn belong to the product's entry as a whole, while each element of
          // expiries has an exp of its own.
          return [{ product: product.optionCode, exp: entry.exp, ctn: entry.ctn, expiries }];
        }),
      };
    },
  },
  {
    id: 'get_volatility_indicators',
    path: 'volatility/indicators/{productUnd}/{exp}',
    summary: '波动率指标',
    data: indicatorFields,
    answer: (question) => indicatorsOf(question.view, question.series()),
  },
  {
    id: 'get_volatility_surface',
    path: 'volatility/surfaces/{productUnd}',
    summary: '品种的可用期限与平值波动率',
    data: ['product_und', 'expiries'],
    rows: { expiries: ['exp', 'expiry_date', 'days_to_expiry', 'atmv', 'skew', 'ready_fit'] },
    answer(question) {
      const { view } = question;
      return {
        product_und: question.product().code,
        expiries: seriesOf(question).map((series) => {
          // Picks just the indicators that the rows above document; spreading the whole result
          // would send undocumented fields.
          const { atmv, skew, ready_fit } = indicatorsOf(view, series);
          return { ...monthOf(view, series), atmv, skew, ready_fit };
        }),
      };
    },
  },
  {
    id: 'get_volatility_smile',
    path: 'volatility/surfaces/{productUnd}/expiries/{exp}',
    summary: '单期限波动率微笑',
    data: ['exp', 'expiry_date', 'days_to_expiry', 'price', 'ready_fit', 'points'],
    rows: { points: ['strike', 'iv'] },
    answer(question) {
      const { view } = question;
      const series = question.series();
      // Price, fit and points are read from one chain, so they describe the same state of the
      // market.
      const chain = view.market.chain(series, view.at);
      return {
        ...monthOf(view, series),
        price: chain.price,
        ready_fit: chain.fit === 'ready',
        points: chain.strikes.map(({ strike, call }) => ({
          strike,
          iv: volatilityOrGap(shownVolatility(call)),
        })),
      };
    },
  },
  {
    id: 'get_volatility_surface_history',
    path: 'volatility/surface-history',
    summary: '历史收盘波动率曲面',
    needs: ['productUnd'],
    takes: ['date'],
    data: ['date', 'expiries'],
    rows: { expiries: ['exp', 'points'], points: ['strike', 'iv'] },
    answer(question) {
      const { view } = question;
      const product = question.product();
      // Takes the day with or without dashes: 2026-03-18 becomes 20260318. When no date was given,
      // the latest finished trading day stands in.
      const day = question.text('date').replaceAll('-', '') || (finishedDays(view, product, 1)[0] ?? '');
      // The day is parsed first, so closingOf isn't asked about text that is no date.
      const then = parseDay(day) === null ? undefined : closingOf(view, product, day);
      // A closing at or after the view's moment hasn't happened yet for the caller. It gets the
      // same empty answer as an unreadable day or one without a closing, rather than an error.
      if (then === undefined || then >= view.at) return {};
      return {
        date: dateText(day),
        expiries: view.market
          .series(product, then)
          .map((series) => ({ exp: series.exp, points: fittedPoints(view, series, then) })),
      };
    },
  },
  {
    id: 'get_volatility_term_structure',
    path: 'volatility/term-structure',
    summary: '波动率期限结构',
    needs: ['productUnd'],
    data: ['items'],
    rows: { items: ['exp', 'expiry_date', 'days_to_expiry', ...indicatorFields] },
    // Both parts are spread into one flat row. The indicators come second, so they would win if
    // the two ever shared a field name.
    answer: (question) => ({
      items: seriesOf(question).map((series) => ({
        ...monthOf(question.view, series),
        ...indicatorsOf(question.view, series),
      })),
    }),
  },
  {
    id: 'get_risk_reversal',
    path: 'volatility/risk-reversal',
    summary: '风险逆转',
    needs: ['productUnd'],
    data: ['items'],
    rows: { items: ['exp', 'put_iv', 'call_iv', 'risk_reversal'] },
    // Unlike the smile, this covers the whole list of months at once, and months without a fit
    // stay in it with nulls.
    answer: (question) => ({
      items: seriesOf(question).map((series) => riskReversal(question.view, series)),
    }),
  },
  {
    id: 'get_volatility_skew_map',
    path: 'volatility/skew-map',
    summary: '各品种主力月份偏度',
    takes: ['products'],
    data: ['items'],
    rows: { items: ['product', 'product_alias', 'exp', 'ctn', ...indicatorFields] },
    // Describes a product by one month, its main one, where the surface map lists the months side
    // by side.
    answer: (question) => ({
      items: question.products().flatMap((product) => {
        const { view } = question;
        const series = view.market.mainSeries(product, view.at);
        // A product with no main month at this moment is left out instead of being sent with empty
        // figures.
        if (!series) return [];
        return [
          {
            product: product.optionCode,
            product_alias: product.name,
            exp: series.exp,
            ctn: underlyingChange(view, series),
            ...indicatorsOf(view, series),
          },
        ];
      }),
    }),
  },
];
