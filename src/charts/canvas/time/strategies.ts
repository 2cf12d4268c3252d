/*
 * Three ways to measure the time axis: by bar index, by milliseconds since the first bar, and by a
 * calendar's trading time. Each turns a bar index or a time into a domain value and back, leaning
 * on interpolate and locate, which also carry on past the outer bars. An undefined result means
 * that there is no such place, and callers must expect it.
 */
import { isUnixTimestampMs } from '../checks';
import type { TimeSource } from '../contract';
import { interpolate, locate, medianInterval, type TimeScaleStrategy } from './strategy';

const toTimestamp = (time: number | undefined) => {
  if (time === undefined) return undefined;
  const rounded = Math.round(time);
  return isUnixTimestampMs(rounded) ? rounded : undefined;
};

const timesOf = (source: TimeSource) => (index: number) => source.timeAt(index);

/** Every bar takes the same room, whatever the time between bars. */
export const LogicalTimeScaleStrategy: TimeScaleStrategy = {
  mode: 'logical',
  domainAtLogical: (logical) => logical,
  logicalAtDomain: (domain) => domain,
  domainAtTime: (time, source) => locate(time, source.findIndexAtOrAfter(time), source, timesOf(source)),
  timeAtDomain: (domain, source) => toTimestamp(interpolate(domain, source, timesOf(source))),
  baseDomainInterval: () => 1,
};

/** Time takes room also where there is no bar. */
export const ContinuousTimeScaleStrategy: TimeScaleStrategy = {
  mode: 'continuous',
  domainAtLogical(logical, source) {
    const time = interpolate(logical, source, timesOf(source));
    // Counted from the first bar: once earlier bars come in, the same number means another time.
    return time === undefined ? undefined : time - source.timeAt(0);
  },
  logicalAtDomain(domain, source) {
    if (source.length === 0) return undefined;
    const time = domain + source.timeAt(0);
    return locate(time, source.findIndexAtOrAfter(time), source, timesOf(source));
  },
  domainAtTime: (time, source) => (source.length === 0 ? undefined : time - source.timeAt(0)),
  timeAtDomain: (domain, source) =>
    source.length === 0 ? undefined : toTimestamp(source.timeAt(0) + domain),
  // Bars at minutes 0, 1, 2 and 5 lie 1, 1 and 3 apart, which gives one minute.
  baseDomainInterval: (source) => medianInterval(source, timesOf(source)),
};

/** A market's hours in a row: closed hours take no trading time. */
export type MarketCalendar = {
  isTradingTime(time: number): boolean;
  /** Nothing outside the sessions. */
  timeToTradingTime(time: number): number | undefined;
  tradingTimeToTime(tradingTime: number): number | undefined;
};

/** Closed hours take no room; pauses of trade within a session do. */
export function createMarketTimeScaleStrategy(calendar: MarketCalendar): TimeScaleStrategy {
  const tradingTimes = (source: TimeSource) => (index: number) =>
    calendar.timeToTradingTime(source.timeAt(index));
  return {
    mode: 'market',
    domainAtLogical: (logical, source) => interpolate(logical, source, tradingTimes(source)),
    logicalAtDomain(domain, source) {
      const time = calendar.tradingTimeToTime(domain);
      if (time === undefined) return undefined;
      // The index is searched by clock time, as the source keeps it, but the share between bars is
      // measured in trading time.
      return locate(domain, source.findIndexAtOrAfter(time), source, tradingTimes(source));
    },
    // Undefined in closed hours, so such a time gets no place on the axis.
    domainAtTime: (time) => calendar.timeToTradingTime(time),
    timeAtDomain: (domain) => calendar.tradingTimeToTime(domain),
    baseDomainInterval: (source) => medianInterval(source, tradingTimes(source)),
  };
}
