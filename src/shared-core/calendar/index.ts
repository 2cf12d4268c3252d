export { type ExchangeTick, exchangeTickTime } from './exchange-tick-time';
export {
  findNightRangeLinkedToTradingDay,
  findNightSessionRange,
  isNightSessionSuppressedForTradingDay,
  resolveCurrentTradingDay,
} from './night-sessions';
export {
  createCurrentTradingStatusContext,
  isPreMarketTime,
  type SessionBoundaryInfo,
  type TradingStatusContext,
} from './pre-market';
export {
  adjustPeriodParams,
  buildNightOnlyRanges,
  getNextSessionOpenTime,
  getRecentSessionDisplayRanges,
  getTradingDayDisplayRanges,
  getTradingSessionRanges,
  type NextSessionOpen,
  parseHolidayList,
  resolveSymbolTradingRanges,
  type SessionSymbolInfo,
  type TradingWindow,
  toSeconds,
} from './recent-sessions';
export {
  formatSeriesTime,
  getFrequencyMinutes,
  parseSeriesTime,
  TIME_SERIES_SECOND_FORMAT,
} from './series-time';
export { parseSessionConfig, sortDisplayRangesByStart, WEEKDAYS } from './session-config';
export { getSessionRangesByType, isTimeInDisplayRanges, rangeTime, type SessionType } from './session-ranges';
export * as SessionTimeUtils from './session-time';
export { isNightOpenHour } from './session-time';
export type {
  DisplayRange,
  HolidaySet,
  SessionConfig,
  SessionConfigEntry,
  SessionRange,
} from './session-types';
export {
  allowsNightSession,
  isInSchedule,
  isTradeTime,
  resolveTradeMarket,
  scheduleFor,
  type TradeMarket,
  type TradeTimeOptions,
} from './trade-time';
export * as TradingDayUtils from './trading-day-utils';
export { collectTradingDays, hasHolidayBetweenTradingDays } from './trading-days';
