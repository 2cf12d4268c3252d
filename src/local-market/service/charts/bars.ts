import type { LastBarRecord } from '@/http/market/market-contract';
import { DAY_MS, formatTime, parseDay } from '@/shared-core/clock';
import type { DailyOhlcRecord } from '@/shared-core/series/history-bars';
import { endOfContract, type Underlying } from '../../market/futures/contracts';
import type { PriceBar, Resolution, TimeSpan } from '../../market/history/price-history';
import type { MarketView } from '../market-view';
import { type Instrument, isOption, type OptionChoice } from '../names';

/** The bars of a future, a fund or an option, the running one included. */
export function barsOf(
  { market, at }: MarketView,
  instrument: Instrument,
  resolution: Resolution,
  span: TimeSpan,
): PriceBar[] {
  if (!isOption(instrument)) return market.underlyingBars(instrument, resolution, span, at);
  const { series, right, strike } = instrument;
  return market.optionBars(series, right, strike, resolution, span, at);
}

/** A daily bar is named by its trading day, any other by the minute at which it ends. */
export function barTime({ time, tradingDay }: Pick<PriceBar, 'time' | 'tradingDay'>, resolution: Resolution) {
  return resolution === '1D' ? tradingDay : formatTime(time);
}

export function barRecord(bar: PriceBar, resolution: Resolution) {
  return {
    trade_date: barTime(bar, resolution),
    open: bar.open,
    high: bar.high,
    low: bar.low,
    close: bar.close,
    pre_close: bar.previousClose,
    vol: bar.volume,
    oi: bar.openInterest,
  } satisfies DailyOhlcRecord;
}

/** The last five trading days are compared with the close before them. */
const DAYS_A_WEEK = 5;

function closeOfWeekBefore({ market, at }: MarketView, underlying: Underlying): number | undefined {
  const span = { from: at - 3 * DAYS_A_WEEK * DAY_MS, to: at };
  return market.underlyingBars(underlying, '1D', span, at).at(-DAYS_A_WEEK)?.previousClose;
}

/** The trading day so far; of a contract that has ended, its last one. A day without a trade stands at its last price. */
export function currentDayBar(
  view: MarketView,
  instrument: Instrument,
): Omit<LastBarRecord, 'ts_code'> | undefined {
  const end = isOption(instrument) ? instrument.series.expiry : endOfContract(instrument);
  const then = { ...view, at: Math.min(view.at, end - 1) };
  if (isOption(instrument)) return optionDayBar(then, instrument);
  const day = view.market.summary(instrument, then.at);
  return {
    trade_date: day.tradingDay,
    open: day.open,
    high: day.high,
    low: day.low,
    close: day.last,
    pre_close: day.previousClose,
    pre_close_1w: closeOfWeekBefore(then, instrument),
    vol: day.volume,
    oi: day.openInterest,
  };
}

function optionDayBar(view: MarketView, option: OptionChoice): DailyOhlcRecord | undefined {
  const { market, at } = view;
  const { series, right, strike } = option;
  const tradingDay = market.tradingDayAt(at, series.product);
  const date = parseDay(tradingDay) ?? at;
  const [bar] = barsOf(view, option, '1D', { from: date, to: date });
  if (bar) return barRecord(bar, '1D');
  const quote = market.option(series, right, strike, at);
  return (
    quote && {
      trade_date: tradingDay,
      open: quote.last,
      high: quote.last,
      low: quote.last,
      close: quote.last,
      pre_close: quote.previousClose,
      vol: quote.volume,
      oi: quote.openInterest,
    }
  );
}
