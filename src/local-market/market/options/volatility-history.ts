import { type MarketMoment, sessionsOf } from '../calendar/sessions';
import { codeOfDay, type DayNumber, dateOfDay, dayOnOrAfter } from '../calendar/trading-days';
import { periodsBetween } from '../history/periods';
import type { Resolution, TimeSpan } from '../history/price-history';
import type { OptionSeries } from './series';
import { skewOf } from './smile';
import type { VolatilityMarket } from './volatility-market';

/** A month's volatilities at the end of a bar, in percent. */
export interface VolatilityBar {
  /** As in the price bars of the same span. */
  time: number;
  /** YYYYMMDD */
  tradingDay: string;
  atm: number;
  skew: number;
}

export function volatilityBars(
  volatilities: VolatilityMarket,
  series: OptionSeries,
  resolution: Resolution,
  span: TimeSpan,
  now: MarketMoment,
): VolatilityBar[] {
  const { sessions } = series.product;
  const barAt = (time: number, day: DayNumber, minute: number): VolatilityBar => {
    const smile = volatilities.at(series, day, minute);
    const years = Math.max(volatilities.yearsLeft(series, day, minute), 1e-4);
    return { time, tradingDay: codeOfDay(day), atm: 100 * smile.atm, skew: 100 * skewOf(smile, years) };
  };
  if (resolution !== '1D') {
    return periodsBetween(sessions, resolution, span.from, span.to, now)
      .filter(({ day }) => series.firstDay <= day && day <= series.lastDay)
      .map(({ day, end, endMinute }) => barAt(end, day, endMinute - 1));
  }
  const bars: VolatilityBar[] = [];
  const last = Math.min(series.lastDay, now.day);
  for (let day = Math.max(series.firstDay, dayOnOrAfter(span.from)); day <= last; day++) {
    if (dateOfDay(day) > span.to && day !== now.day) break;
    bars.push(
      barAt(dateOfDay(day), day, day === now.day ? now.minute : sessionsOf(sessions, day).minutes - 1),
    );
  }
  return bars;
}
