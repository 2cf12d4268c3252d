import { sessionsOf } from '../calendar/sessions';
import type { DayNumber } from '../calendar/trading-days';
import { hashOf, uniformAt } from '../random-stream';
import type { OptionSeries } from './series';

/** Whether a month's volatilities follow the market, stand still, or have never been worked out. */
export type FitState = 'ready' | 'standing' | 'none';

/** Until so many days before its end nobody may care for the options of a minor month. */
const LATE_START = 15;
const UNTRADED_SHARE = 0.6;
const UNKNOWN_SHARE = 0.15;
const UNFITTED_ENDS = 0.4;

const drawOf = ({ id }: OptionSeries, subject: string) => uniformAt(hashOf('fit', id, subject), 0);

/** Far minor months that are listed, but without any trade so far. */
export function isUntraded(series: OptionSeries, day: DayNumber): boolean {
  const { product, exp, lastDay } = series;
  const isMinor = !product.isFund && !product.months.main.includes(Number(exp.slice(4)));
  return isMinor && lastDay - day > LATE_START && drawOf(series, 'trade') < UNTRADED_SHARE;
}

/** On its last afternoon a month's prices say nothing about volatility any more. */
function lastFittedMinute({ product, lastDay }: OptionSeries, day: DayNumber): number {
  const afternoon = day === lastDay ? sessionsOf(product.sessions, day).segments.at(-1)?.firstMinute : 0;
  return afternoon || Number.POSITIVE_INFINITY;
}

/** The minute of the day to which the volatilities shown at a minute belong. */
export function fittedMinute(series: OptionSeries, day: DayNumber, minute: number): number {
  return isUntraded(series, day) ? 0 : Math.min(minute, lastFittedMinute(series, day));
}

export function fitStateOf(series: OptionSeries, day: DayNumber, minute: number): FitState {
  if (isUntraded(series, day)) return drawOf(series, 'quotes') < UNKNOWN_SHARE ? 'none' : 'standing';
  return minute >= lastFittedMinute(series, day) ? 'standing' : 'ready';
}

/** Nobody quotes the outermost strikes of some months, so that their volatility is unknown. */
export function isUnquoted(series: OptionSeries, strikes: readonly number[], strike: number): boolean {
  const isEnd = strike === strikes[0] || strike === strikes.at(-1);
  return isEnd && drawOf(series, strike === strikes[0] ? 'lowest' : 'highest') < UNFITTED_ENDS;
}
