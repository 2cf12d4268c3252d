import type { DeltaLevels } from '@/http/volatility/volatility-contract';
import { DAY_MS, formatTime, parseDay, TIME_FORMATS } from '@/shared-core/clock';
import type { OptionSeries } from '../../../market/options/series';
import { closingOf, finishedDays } from '../../business/trading-days';
import { barTime } from '../../charts/bars';
import { limitSpan } from '../../charts/series-window';
import { figure } from '../../figures';
import type { MarketView } from '../../market-view';
import { daysLeft, underlyingChange, volatilityFigures } from '../../options/option-figures';
import { NO_VOLATILITY, shownVolatility } from '../../options/quote-records';
import { dateText } from '../../times';
import { smilePoints, volatilityLevels } from '../../volatility/smile-points';
import { surfaceMapEntry } from '../../volatility/surface-map';
import type { FieldName } from '../fields';
import type { Operation, Question } from '../operation';

const SHOWN_DAYS = 20;

/** No volatility is a gap here, not a number that stands for one. */
export const volatilityOrGap = (value: number): number | null => (value === NO_VOLATILITY ? null : value);

export function indicatorsOf(view: MarketView, series: OptionSeries) {
  const figures = volatilityFigures(view, series);
  return { ...figures, ready_fit: figures.ready_fit === 1 };
}

const indicatorFields = [
  'atmv',
  'atmv_1d_pre',
  'atmv_percentile',
  'skew',
  'skew_percentile',
  'ready_fit',
  'rv22',
] as const satisfies readonly FieldName[];

const monthOf = ({ at }: MarketView, { exp, expDate, expiry }: OptionSeries) => ({
  exp,
  expiry_date: dateText(expDate),
  days_to_expiry: daysLeft(expiry, at),
});

/** The fitted smile of a moment. */
const fittedPoints = (view: MarketView, series: OptionSeries, then: number) =>
  smilePoints(view, series, then, view.market.strikes(series, then)).map(([strike, iv]) => ({
    strike,
    iv: volatilityOrGap(iv),
  }));

/** The closes of the last trading days, that of today once it is there. */
const closings = ({ view }: Question, series: OptionSeries) =>
  finishedDays(view, series.product, SHOWN_DAYS).flatMap((day) => {
    const at = closingOf(view, series.product, day);
    return at === undefined ? [] : [{ day, at }];
  });

/** The running trading day by minute, or the asked span. */
function minutes(question: Question, series: OptionSeries) {
  const { market, at } = question.view;
  const moment = market.momentAt(at, series.product).time;
  const day = market.sessionsOn(market.tradingDayAt(moment - 1, series.product), series.product);
  const span = question.time('from')
    ? limitSpan(question.span(), 1)
    : { from: day?.segments[0]?.start ?? at, to: at };
  return { span, volatilities: market.volatilityBars(series, 1, span, at) };
}

function riskReversal(view: MarketView, series: OptionSeries) {
  const levels = volatilityLevels(view, series, view.at);
  const isKnown = view.market.fit(series, view.at) !== 'none';
  const [call, put] = [levels[0] ?? 0, levels.at(-1) ?? 0];
  return {
    exp: series.exp,
    put_iv: isKnown ? figure(put) : null,
    call_iv: isKnown ? figure(call) : null,
    risk_reversal: isKnown ? figure(put - call) : null,
  };
}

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
    answer(question) {
      const gapless = (levels: DeltaLevels) => levels.map(([delta, value]) => [delta, value]);
      return {
        items: question.products().flatMap((product) => {
          const entry = surfaceMapEntry(question.view, product);
          if (!entry) return [];
          const expiries = Object.entries(entry.exps).map(([exp, month]) => ({
            exp,
            skew: month.skew,
            delta_levels: gapless(month.theovol_tday),
            delta_levels_1dchg: gapless(month.theovol_diff),
            ready_fit: month.is_ready === 1,
          }));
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
    id: 'get_volatility_summary',
    path: 'volatility/summary/{productUnd}/{exp}',
    summary: '波动率日终摘要',
    data: ['date', 'exp', 'expiry_date', 'days_to_expiry', 'price', ...indicatorFields],
    answer(question) {
      const series = question.series();
      const last = closings(question, series).at(-1);
      if (!last) return {};
      const then = { ...question.view, at: last.at };
      return {
        date: dateText(last.day),
        ...monthOf(then, series),
        price: then.market.lastPrice(series.underlying, then.at),
        ...indicatorsOf(then, series),
      };
    },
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
      const day = question.text('date').replaceAll('-', '') || (finishedDays(view, product, 1)[0] ?? '');
      const then = parseDay(day) === null ? undefined : closingOf(view, product, day);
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
    answer: (question) => ({
      items: seriesOf(question).map((series) => ({
        ...monthOf(question.view, series),
        ...indicatorsOf(question.view, series),
      })),
    }),
  },
  {
    id: 'get_volatility_history',
    path: 'volatility/history',
    summary: '历史波动率日线',
    needs: ['productUnd'],
    takes: ['expiry'],
    data: ['exp', 'items'],
    rows: { items: ['date', 'atmv', 'skew'] },
    answer(question) {
      const { market, at } = question.view;
      const series = question.series();
      const bars = market.volatilityBars(series, '1D', { from: at - 3 * SHOWN_DAYS * DAY_MS, to: at }, at);
      return {
        exp: series.exp,
        items: bars.map((bar) => ({
          date: dateText(barTime(bar, '1D')),
          atmv: figure(bar.atm),
          skew: figure(bar.skew),
        })),
      };
    },
  },
  {
    id: 'get_atmv_series',
    path: 'volatility/atmv',
    summary: '平值隐含波动率分钟序列',
    needs: ['productUnd'],
    takes: ['expiry', 'from', 'to'],
    data: ['exp', 'items'],
    rows: { items: ['time', 'atmv'] },
    answer(question) {
      const series = question.series();
      const { volatilities } = minutes(question, series);
      return {
        exp: series.exp,
        items: volatilities.map(({ time, atm }) => ({ time: formatTime(time), atmv: figure(atm) })),
      };
    },
  },
  {
    id: 'get_underlying_series',
    path: 'volatility/underlying',
    summary: '标的价格与平值波动率分钟序列',
    needs: ['productUnd'],
    takes: ['expiry', 'from', 'to'],
    data: ['exp', 'items'],
    rows: { items: ['time', 'price', 'atmv'] },
    answer(question) {
      const { market, at } = question.view;
      const series = question.series();
      const { span, volatilities } = minutes(question, series);
      const known = new Map(volatilities.map(({ time, atm }) => [time, figure(atm)]));
      return {
        exp: series.exp,
        items: market.underlyingBars(series.underlying, 1, span, at).map(({ time, close }) => ({
          time: formatTime(time),
          price: close,
          atmv: known.get(time) ?? null,
        })),
      };
    },
  },
  {
    id: 'get_iv_rank',
    path: 'volatility/iv-rank',
    summary: '隐含波动率百分位日线',
    needs: ['productUnd'],
    takes: ['expiry'],
    data: ['exp', 'items'],
    rows: { items: ['date', 'atmv', 'atmv_percentile'] },
    answer(question) {
      const series = question.series();
      return {
        exp: series.exp,
        items: closings(question, series).map(({ day, at }) => {
          const { atmv, atmv_percentile } = volatilityFigures({ ...question.view, at }, series);
          return { date: dateText(day), atmv, atmv_percentile };
        }),
      };
    },
  },
  {
    id: 'get_realized_volatility',
    path: 'volatility/realized',
    summary: '22 日已实现波动率日线',
    needs: ['productUnd'],
    takes: ['expiry'],
    data: ['exp', 'items'],
    rows: { items: ['date', 'rv22'] },
    answer(question) {
      const { market, at } = question.view;
      const series = question.series();
      const values = market.realisedVolatilityBars(
        series,
        { from: at - 3 * SHOWN_DAYS * DAY_MS, to: at },
        at,
      );
      return {
        exp: series.exp,
        items: values.map(({ time, value }) => ({
          date: formatTime(time, TIME_FORMATS.DAY),
          rv22: figure(value),
        })),
      };
    },
  },
  {
    id: 'get_risk_reversal',
    path: 'volatility/risk-reversal',
    summary: '风险逆转',
    needs: ['productUnd'],
    data: ['items'],
    rows: { items: ['exp', 'put_iv', 'call_iv', 'risk_reversal'] },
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
    answer: (question) => ({
      items: question.products().flatMap((product) => {
        const { view } = question;
        const series = view.market.mainSeries(product, view.at);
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
