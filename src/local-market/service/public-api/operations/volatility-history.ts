/*
 * Answers how the volatilities of an option month developed, by day or by minute. The summary and
 * the IV rank take closing moments from closings, set the view back to them and work the figures
 * out as of then. The other daily questions ask the market for bars over a stretch of calendar
 * days. The minute questions share minutes, which settles the span and fetches the volatilities
 * for it.
 */
import { DAY_MS, formatTime, TIME_FORMATS } from '@/shared-core/clock';
import type { OptionSeries } from '../../../market/options/series';
import { closingOf, finishedDays } from '../../business/trading-days';
import { barTime } from '../../charts/bars';
import { limitSpan } from '../../charts/series-window';
import { figure } from '../../figures';
import { volatilityFigures } from '../../options/option-figures';
import { dateText } from '../../times';
import type { Operation, Question } from '../operation';
import { indicatorFields, indicatorsOf, monthOf } from './volatility-months';

/**
 * Counts trading days in closings. The bar questions go back three times as many calendar days,
 * 60, which leaves room for weekends and holidays and can yield more than 20 rows.
 */
const SHOWN_DAYS = 20;

/** The closes of the last trading days, that of today once it is there. */
const closings = ({ view }: Question, series: OptionSeries) =>
  finishedDays(view, series.product, SHOWN_DAYS).flatMap((day) => {
    const at = closingOf(view, series.product, day);
    // A day without a closing moment is left out, so the list can be shorter than SHOWN_DAYS.
    return at === undefined ? [] : [{ day, at }];
  });

/** The running trading day by minute, or the asked span. */
function minutes(question: Question, series: OptionSeries) {
  const { market, at } = question.view;
  const moment = market.momentAt(at, series.product).time;
  // Looks at the instant just before the moment, so that a moment exactly on the edge counts
  // towards the day leading up to it.
  const day = market.sessionsOn(market.tradingDayAt(moment - 1, series.product), series.product);
  // Whether `from` is given decides between the two. Without it the span runs from the first
  // segment of the trading day to now; if the day has no sessions it starts and ends at `at`.
  const span = question.time('from')
    ? limitSpan(question.span(), 1)
    : { from: day?.segments[0]?.start ?? at, to: at };
  // The span goes back along with the volatilities, so that a caller can fetch other bars for
  // exactly the same minutes.
  return { span, volatilities: market.volatilityBars(series, 1, span, at) };
}

/** How a month's volatilities came to where they are. */
export const volatilityHistoryOperations: readonly Operation[] = [
  {
    id: 'get_volatility_summary',
    path: 'volatility/summary/{productUnd}/{exp}',
    summary: '波动率日终摘要',
    data: ['date', 'exp', 'expiry_date', 'days_to_expiry', 'price', ...indicatorFields],
    answer(question) {
      const series = question.series();
      const last = closings(question, series).at(-1);
      // Before there is any close to report, the answer is an empty record.
      if (!last) return {};
      // Everything below reads this view, so price, indicators and days to expiry all belong to
      // the close. Asked at noon, before the day has closed, the summary is that of the previous
      // trading day.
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
      // The span starts 3 * 20 = 60 calendar days back and ends at the view's time.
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
      // Keyed by the time of the bar, so volatilities and prices join only where both carry the
      // same time. The price bars lead: a minute with a price but no volatility stays in the list
      // with atmv null, while a volatility without a price is dropped.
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
          // The view is moved to the close of each day, so a percentile is the one that held then
          // and not today's standing of an old value.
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
      // Reaches back the same 60 calendar days as the volatility history, so the two lists cover
      // the same stretch.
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
];
