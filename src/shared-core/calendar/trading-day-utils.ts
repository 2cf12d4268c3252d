export {
  getPreMarketBoundaryContext,
  getSessionBoundaryInfo,
  isHourInWrappedGap,
  isInPreMarketPeriod,
  isInTimeGap,
  isPreMarketLightDayTime,
  isSessionPreMarket,
} from './pre-market';
export {
  buildDisplayRange,
  calculateSessionDates,
  findRangeBoundary,
  generateSessionRanges,
  hasNightSession,
} from './session-ranges';
export { findNearestTradingDay, isTradingDay } from './trading-days';
