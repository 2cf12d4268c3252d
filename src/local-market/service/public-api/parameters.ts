/*
 * Defines the parameters that operations can ask with, each with its type, its description and a
 * working example. The examples are functions of a market view, so they name contracts and times
 * that exist at that moment instead of going stale. They build on one another: the product leads
 * to its main month and future, and those lead to symbols and times. The same helpers also supply
 * the example topics of the live stream.
 */
import { formatTime, HOUR_MS, TIME_FORMATS } from '@/shared-core/clock';
import { finishedDays } from '../business/trading-days';
import { type MarketView, previousClosing } from '../market-view';
import { dateText } from '../times';

/** Everything in the examples is about soybean meal, which has whatever there is to ask for. */
export const exampleProduct = ({ market }: MarketView) => market.product('M')!;
/**
 * Empty when the product has no main month, so the callers that slice it still get a string.
 */
export const exampleMonth = (view: MarketView) =>
  view.market.mainSeries(exampleProduct(view), view.at)?.exp ?? '';
const exampleFuture = (view: MarketView) => view.market.mainUnderlying(exampleProduct(view), view.at);

/** A moment with half an hour of trade before it: now, or the end of the session before. */
export function exampleTime(view: MarketView): number {
  // Suppose a session began at 09:00. At 09:40 it has run for 40 minutes and the present time is
  // returned; at 09:10 it has run for just 10, so the end of the session before is used.
  const { market, at } = view;
  const product = exampleProduct(view);
  const { isOpen, time } = market.momentAt(at, product);
  // A day without sessions gives an empty list. The index below is then -1, the elapsed time
  // counts as 0, and an open market falls through to the previous closing.
  const sessions = market.sessionsOn(market.tradingDayAt(at, product), product)?.segments ?? [];
  const running = sessions.findLastIndex(({ start }) => start <= time);
  if (!isOpen || time - (sessions[running]?.start ?? time) >= HOUR_MS / 2) return time;
  // The first session of a day has none before it in this list, so the search goes back to the
  // closing of the previous trading day.
  return sessions[running - 1]?.end ?? market.momentAt(previousClosing(view, product), product).time;
}

const lastDay = (view: MarketView) => dateText(finishedDays(view, exampleProduct(view), 1)[0] ?? '');

/**
 * Builds the code from option code, YYMM, side and the middle strike. For 202609 and seven
 * strikes, slice(2) gives 2609 and the index is floor(3.5) = 3, the fourth strike, away from both
 * ends of the chain.
 */
function exampleOption(view: MarketView): string {
  const { market, at } = view;
  const series = market.mainSeries(exampleProduct(view), at);
  if (!series) return '';
  const strikes = market.strikes(series, at);
  return `${series.product.optionCode}${series.exp.slice(2)}C${strikes[Math.floor(strikes.length / 2)]}`;
}

interface Parameter {
  type: 'string' | 'integer';
  description: string;
  /** Works at the market's present time. */
  example(view: MarketView): string | number;
}

const text = (description: string, example: Parameter['example']): Parameter => ({
  type: 'string',
  description,
  example,
});
/**
 * These examples don't depend on the market, so the fixed value is wrapped in a function to fit
 * the common shape.
 */
const number = (description: string, example: number): Parameter => ({
  type: 'integer',
  description,
  example: () => example,
});

/** All that can be asked with. A name means the same in every operation. */
export const PARAMETERS = {
  code: text('合约或月份，取自对应的 seat-products', (view) => exampleFuture(view).code),
  contract: text('期权合约，如 M2609C3000', exampleOption),
  date: text('交易日，YYYY-MM-DD；默认为最近一个已收盘交易日', lastDay),
  direction: text('期权方向：C 看涨，P 看跌；默认 C', () => 'C'),
  exchange: text('交易所代码，如 DCE', (view) => exampleProduct(view).exchange),
  exp: text('期限月份，YYYYMM', exampleMonth),
  expiry: text('期限月份，YYYYMM；默认为主力月份', exampleMonth),
  from: text('起始时间，YYYY-MM-DD HH:MM:SS', (view) => formatTime(exampleTime(view) - 4 * HOUR_MS)),
  keyword: text('合约代码、品种名称或拼音', () => '豆粕'),
  month: text('期权月份，YYMM，取自 seat-products', (view) => exampleMonth(view).slice(2)),
  page: number('页码，从 1 开始', 1),
  page_size: number('每页条数，最多 500', 50),
  product: text('标的品种代码，如 M', (view) => exampleProduct(view).code),
  productUnd: text('标的品种代码，如 M', (view) => exampleProduct(view).code),
  products: text('品种代码，以逗号分隔；默认全部境内品种', () => 'M,IF'),
  resolution: text('K 线周期：1、5、15、30、60 分钟或 1D', () => '15'),
  symbol: text('合约代码，如 M2609 或 M2609C3000', (view) => exampleFuture(view).id),
  symbols: text('合约代码，以逗号分隔', (view) => `${exampleFuture(view).id},${exampleOption(view)}`),
  time: text('快照时间，YYYY-MM-DD HH:MM:SS；默认为当前', (view) => formatTime(exampleTime(view) - HOUR_MS)),
  to: text('结束时间，YYYY-MM-DD HH:MM:SS', (view) => formatTime(exampleTime(view), TIME_FORMATS.SECOND)),
} as const satisfies Readonly<Record<string, Parameter>>;

/**
 * Derived from the table, so a new parameter needs to be added there and nowhere else.
 */
export type ParameterName = keyof typeof PARAMETERS;
