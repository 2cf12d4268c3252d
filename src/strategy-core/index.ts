// Some things go by a second name on the pages that show them: both are exported.

export {
  computeLatestInstrumentAttributionRows,
  computePortfolioAttribution,
  type InstrumentAttributionRow,
  type ProfitDataPoint,
} from './attribution/portfolio-attribution';
export {
  computePositionAttribution,
  PROFIT_COMPONENT_KEYS,
  type ProfitComponents,
  type StrategyPosition,
} from './attribution/position-attribution';
export {
  convertInstrumentResultsToStrategyPositions,
  type InstrumentSeriesResult,
  type InstrumentSeriesResult as InstrumentResult,
} from './attribution/strategy-positions';
export { getElapsedTradingDays } from './attribution/trading-time';
export { ClockContext, EngineClock } from './calendar/engine-clock';
export { Expiration } from './calendar/expiration';
export {
  MarketSchedule,
  type ScheduleDto,
  StrategyStatus,
  TradingSessionType,
} from './calendar/market-schedule';
export { RateCalculator } from './calendar/rate-calculator';
export {
  encodeBuilderRouteStrategy,
  parseBuilderColonStrategy,
  parseOptionSymbol,
} from './codec/builder-text';
export {
  buildStrategySharePath,
  type DecodedStrategyRoute,
  decodeStrategyShareRoute,
  parseShareSymbol,
  readStrategyShareRoute,
  resolveExpirationByExpiryDate,
} from './codec/share-route';
export {
  enabledSharePositions,
  encodeShareStrategy,
  type StrategyShareSource,
  toStrategyShareSource,
} from './codec/share-source';
export { StrategyDataParser } from './codec/strategy-data-parser';
export {
  findStrategyDefinition,
  StrategyCatalog,
  StrategyDefinition,
  type StrategySpec,
  strategyRegistries,
} from './definitions/catalog';
export { type CategoryEntry, CategoryEnum, Sentiment } from './definitions/categories';
export { STRATEGY_LABEL_ZH, type StrategyKind } from './definitions/strategy-labels';
export {
  EquityTemplateItem,
  OptionTemplateItem,
  OptionTemplateItem as TemplateOptionLeg,
  StrategyTemplate,
} from './definitions/strategy-template';
export {
  formatLongDate,
  formatMagnitude,
  formatMagnitude as formatGreekValue,
  formatOrdinalDay,
  formatPercentValue,
  formatPercentValue as formatStrategyPercent,
  hexToRgbText,
} from './display/formatters';
export {
  GREEK_DISPLAY_ORDER,
  GREEK_LABELS,
  GREEK_OUTPUT_COLORS,
  GREEK_OUTPUT_TYPE_MAP,
  GREEK_SYMBOLS,
  type GreekKey,
} from './display/greek-tables';
export { StrategyChartLines, type ValueDomain } from './display/strategy-chart-lines';
export { StrategyInstructions } from './display/strategy-instructions';
export {
  formatMaxProfit,
  getCompactStrategySummaryMetrics,
  getMetricDisplay,
  getNormalMetricColor,
  getStrategyMetrics,
  METRIC_LABELS,
  NORMAL_METRIC_KEYS,
  NORMAL_METRIC_TOOLTIP_KEYS,
  type NormalMetricKey,
  type StrategyMetrics,
} from './display/strategy-metrics';
export { formatStrategyDisplayName, resolveExpirationLabel } from './display/strategy-names';
export {
  StrategyValueFormat,
  StrategyValueFormat as StrategyFormatters,
} from './display/strategy-value-format';
export { FORMAT_FLAGS, PriceFormat, type PriceFormatDto } from './format/price-format';
export { Equity } from './instruments/equity';
export type { InstrumentRegistry } from './instruments/instrument-registry';
export {
  type DtoUnavailableReason,
  type ExpirationInspection,
  formatDtoExpirationUnavailableMessage,
  getContractsSymbol,
  hasMultipleInstruments,
  inspectDtoExpiration,
  updateDtoUnderlyingKey,
  withUnderlyingKey,
} from './instruments/market-checks';
export type { MarketDataDto, SeriesDto, UnderlyingDto } from './instruments/market-data';
export { MarketDataBuilder } from './instruments/market-data-builder';
export { Option } from './instruments/option';
export type { OptionChain } from './instruments/option-chain';
export type { OptionSeries } from './instruments/option-series';
export type { StrategyContext } from './instruments/strategy-context';
export type { StrikePair } from './instruments/strike-pair';
export { detectOptionStrategyType, sortLegs } from './legs/detect-type';
export {
  applyToggleResult,
  getOrderSideAndPrice,
  isSelectedOptionLeg,
  isSelectedUnderlyingLeg,
  replaceOptionLegStrike,
  resolveLegInstrumentId,
  type ToggleResult,
  toggleLegSelection,
  toggleUnderlyingLegSelection,
} from './legs/leg-selection';
export type { OptionLeg, OrderSide, UnderlyingLeg } from './legs/leg-types';
export { StrategyMath } from './math/strategy-math';
export {
  OptimizationCandidate,
  OptimizationResult,
  StrategyCoreSettings,
  StrategyHandle,
} from './optimizer/optimizer-records';
export { getOptionGreeks, type OptionGreeks } from './pricing/option-greeks';
export { OptionPricingCalculator } from './pricing/option-pricing-calculator';
export {
  ExerciseStyle,
  InstrumentType,
  MoneynessType,
  OptionType,
  ProfileSource,
  SettlementStyle,
} from './pricing/option-types';
export {
  convertToOrderItem,
  convertToStrategyDto,
  extractExpiration,
  extractStrategyMetadata,
  getSaveTradeSpec,
  normalizeExpirationFormat,
  type OrderItem,
  type SavedStrategy,
  type SaveTradeSpec,
  saveStrategyUtils,
} from './records/order-items';
export type {
  BundleRequest,
  ComputedBundle,
  DailyTimeSeries,
  InitializeRequest,
  MutationCommand,
  MutationOutcome,
  RecomputeCommand,
  SessionProfile,
  StrategySessionDeps,
  StrategySessionOutput,
  StructureRequest,
} from './session/session-types';
export { StrategySessionController } from './session/strategy-session-controller';
export {
  asStrategySessionError,
  StrategySessionError,
  StrategySessionErrorCode,
} from './session/strategy-session-error';
export { VendorStrategyAdapter } from './session/vendor-strategy-adapter';
export { buildSimulatedChartDisplayData, type ProfitChartPoint } from './simulation/display-times';
export {
  type InstrumentCard,
  mapResultToCard,
  sortInstrumentCardsByDisplayOrder,
} from './simulation/instrument-cards';
export {
  buildPortfolioValueData,
  type PortfolioValuePoint,
  type PortfolioValueSummary,
} from './simulation/portfolio-value';
export { buildSimulatedPositionRows, type SimulatedPositionRow } from './simulation/position-rows';
export { updateOptionStrike } from './strategy/edits';
export { EquityItem } from './strategy/equity-item';
export { OptionItem } from './strategy/option-item';
export { OutputType } from './strategy/output-type';
export type { Breakeven } from './strategy/profit-shape';
export { Strategy } from './strategy/strategy';
export { StrategyDto, StrategyItemDto, type StrategyRecord } from './strategy/strategy-dto';
export { PricingMode, QuoteType, type StrategyItem } from './strategy/strategy-item';
export { StrategyStats } from './strategy/strategy-stats';
export { ValueChange, ValueChange as PriceChange } from './strategy/value-change';
export { getImpliedRange, type ImpliedRange } from './table/implied-range';
export { calculateIncrement, generatePricePoints, type PriceRow } from './table/price-points';
export {
  calculateStrategyTable,
  type FormattedTable,
  formatTableData,
  type ProfitCell,
  type ProfitTable,
  type TableRow,
} from './table/profit-table';
export {
  createStrategyTimelineResult,
  generateTimeline,
  type StrategyTimeline,
  type Timeline,
  type TimelinePoint,
} from './table/timeline';
export { formatOffset } from './trades/order-offset';
export {
  buildCalendarDateRangeWindow,
  buildLeadingZeroProfitData,
  buildProfitDataSeriesFromStrategyPositions,
  calculateSingleTradeProfitSeries,
  convertTradesToInstruments,
  fetchProfitDataSeries,
  resolveTimeSeriesQueryRangeAndFrequency,
  type SeriesQuery,
} from './trades/profit-series';
export {
  buildSavedTradeSnapshot,
  createSimulatedTrade,
  type EnrichedSavedTrade,
  enrichSavedTrades,
  isExpiredOverThirtyDays,
  isTradeExpired,
} from './trades/saved-trades';
export {
  calculateDaysHeld,
  calculateSummary,
  calculateTradeGreeks,
  calculateTradeProfitMetrics,
  type ExpiredPriceMap,
  type PriceMap,
  type PriceRecord,
  type TradesSummary,
} from './trades/trade-metrics';
export { getTradeItems, type SavedTrade, type TradeItem } from './trades/trade-types';
