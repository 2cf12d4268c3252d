export {
  type AlignedOptionSeries,
  alignOptionWithUnderlyingTimeAxis,
  buildAlignedOptionWithUnderlyingSeries,
  type OptionWithUnderlyingResponse,
  prepareOptionWithUnderlyingSeries,
} from './aligned-series';
export { type ChartBar, dedupeByTime, formatBars, formatVolatilityBars } from './chart-bars';
export {
  type DailyOhlcRecord,
  filterFlatKlinePlaceholders,
  type HistoryBar,
  type HistoryRow,
  mapAtmvHistoryToPoints,
  mapTushareOhlcToKlineCandles,
  mergeCurrentTradingDayBar,
  parseHistoryBars,
  toHistoryBar,
} from './history-bars';
export {
  buildLightChartVolumeDataPoint,
  formatLightChartKlineData,
  formatLightChartMinuteTimeRange,
  formatLightChartOpenInterestData,
  formatLightChartVolatilityData,
  formatLightChartVolumeData,
  generateLightChartMinuteSeries,
  type LightChartCandlePoint,
  type LightChartLinePoint,
  type LightChartPoint,
  type LightChartValuePoint,
  type LightChartVolumePoint,
} from './light-chart';
export {
  buildLightChartPriceInfo,
  formatLightChartIndicatorUpdates,
  type LightChartIndicators,
  type LightChartPriceInfo,
} from './light-chart-header';
export {
  defaultMainSeriesStyleForResolution,
  getAvailableLightChartModeOptions,
  type LightChartModeOption,
  type LightChartResolution,
  type LightChartSeriesStyle,
  resolveEffectiveLightChartResolution,
  resolveLightChartMainSeriesStyle,
} from './light-chart-modes';
export {
  buildPreviewCode,
  buildPreviewSeriesMaps,
  generatePreviewTimeSeries,
  type PreviewItem,
  type PreviewPoint,
  type PreviewSeriesMaps,
} from './preview-series';
export { isValidOhlc, isValidPrice, type PriceLimits, RENDERABLE_OHLC_ABSOLUTE_LIMIT } from './price-checks';
export {
  attachRealSession,
  RELAXED_DISPLAY_SESSION,
  type RealSession,
  resolveRealSession,
} from './real-session';
export {
  type CandlePoint,
  mapRowsToCandles,
  mapUnderlyingSeriesApiRowsToPanelData,
  type PricePoint,
  type SeriesRow,
  toCandlePoint,
  toPricePoint,
  toVolatilityPoint,
  type VolatilityPoint,
} from './series-points';
export {
  buildTimeSeriesSymbolCandidates,
  fetchTimeSeriesSessionSymbolInfo,
  parseExpiryToYyMm,
} from './series-symbol';
export {
  normalizeTradeDate,
  parseTradingViewTimestampMs,
  parseUtcTimestampSeconds,
  type TradeTimeKind,
} from './trade-time';
