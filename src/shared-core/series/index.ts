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
  buildLightChartPriceInfo,
  buildLightChartVolumeDataPoint,
  defaultMainSeriesStyleForResolution,
  formatLightChartIndicatorUpdates,
  formatLightChartKlineData,
  formatLightChartMinuteTimeRange,
  formatLightChartOpenInterestData,
  formatLightChartVolatilityData,
  formatLightChartVolumeData,
  generateLightChartMinuteSeries,
  getAvailableLightChartModeOptions,
  type LightChartCandlePoint,
  type LightChartIndicators,
  type LightChartLinePoint,
  type LightChartModeOption,
  type LightChartPoint,
  type LightChartPriceInfo,
  type LightChartResolution,
  type LightChartSeriesStyle,
  type LightChartValuePoint,
  type LightChartVolumePoint,
  resolveEffectiveLightChartResolution,
  resolveLightChartMainSeriesStyle,
} from './light-chart';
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
