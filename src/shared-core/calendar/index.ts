export {
  type AlignmentOptions,
  alignTimeToPeriodEnd,
  alignTimeToPeriodEndByClock,
  alignTimeToPeriodStart,
  calculateTickTime,
  resolveBarTradingDay,
} from './bar-time';
export {
  CHART_FREQ_LABELS,
  CHART_FREQS,
  CHART_MODES,
  CHART_WINDOW_FREQS,
  CHART_WINDOW_LABELS,
  CHART_WINDOWS,
  type ChartFreq,
  type ChartMode,
  type ChartWindow,
  isChartFreq,
  isChartMode,
  isChartWindow,
  orderFavoriteChartFreqs,
} from './chart-timeframes';
export { type ExchangeTick, exchangeTickTime } from './exchange-tick-time';
export { getNextSessionOpenTime, type NextSessionOpen } from './next-session-open';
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
  buildTimeSeriesQueryWindow,
  buildTimeSeriesQueryWindowFromUnixSeconds,
  buildTrailingMarketCloseTimes,
  DEFAULT_MARKET_CLOSE_HOUR,
  DEFAULT_MARKET_CLOSE_MINUTE,
  getCalendarTimeWindow,
  getProfitChartTickFormat,
  getRangeDays,
  getSessionTimeWindow,
  normalizeTimeRange,
  type QueryFrequency,
  resolveTimeRangePresetByDays,
  resolveTimeSeriesQueryFrequency,
  resolveTimeSeriesQueryFrequencyByDays,
  TIME_RANGE_PRESETS,
  type TimeRange,
  type TimeRangeInput,
  type TimeSeriesQueryWindow,
  type TimeWindow,
} from './query-windows';
export {
  type Bar,
  type BarRequest,
  type BarResult,
  createOrUpdateBarAsync,
  updateExistingBar,
} from './realtime-bars';
export {
  buildNightOnlyRanges,
  getRecentSessionDisplayRanges,
  getTradingDayDisplayRanges,
  getTradingSessionRanges,
} from './recent-sessions';
export {
  formatSeriesTime,
  getFrequencyMinutes,
  parseSeriesTime,
  TIME_SERIES_SECOND_FORMAT,
} from './series-time';
export { parseSessionConfig, sortDisplayRangesByStart, WEEKDAYS } from './session-config';
export { getSessionOpenTime } from './session-open';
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
  filterSkewPointsOutsideOpenWindow,
  isChartSkewTimeInMajorSessionOpenWindow,
} from './skew-open-window';
export {
  adjustPeriodParams,
  parseHolidayList,
  resolveSymbolTradingRanges,
  type SessionSymbolInfo,
  type TradingWindow,
  toSeconds,
} from './symbol-window';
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
