export { ctpFlowCoordinator, useCtpFlowState } from './flow/ctp-flow-coordinator';
export { indexInstruments, indexProducts, productLabel } from './instruments/catalogue';
export { isFuturesInstrumentInfo, isOptionInstrumentInfo } from './instruments/instrument-kind';
export { CtpLoginHost } from './login/CtpLoginHost';
export { ConnectionOverlay } from './overlay/ConnectionOverlay';
export {
  calcCombinationAveragePrice,
  calcOpenAvgPrice,
  calcPositionAvgPrice,
} from './positions/average-price';
export {
  resolveCtpUnderlyingContractCode,
  resolveProfileSelectionFromInstrument,
} from './positions/linked-products';
export {
  cachedPositionRealtimePnl,
  calcPositionRealtimePnl,
  calcRealtimeFloatingProfitTotal,
} from './positions/realtime-pnl';
export { sortedPositions } from './positions/sorted-positions';
export { getVolumeMultiple } from './positions/volume-multiple';
export { CtpTradingProvider } from './provider/CtpTradingProvider';
export {
  useCtpAccountName,
  useCtpMarketDataBus,
  useCtpOrderRuntime,
  useCtpSession,
  useCtpTradeOrderPriceIndex,
  useCtpTradingActions,
  useCtpTradingSessionView,
  useCtpTradingSnapshot,
  useCtpTradingState,
} from './provider/hooks';
export { SESSION_VIEW_STATES, type TradingSessionView } from './provider/session-view';
export type { CtpTradingActions } from './provider/trading-actions';
export { LiveQuote } from './quotes/LiveQuote';
export type { MarketDataBatch, MarketDataBus, QuoteState } from './quotes/market-data-bus';
export {
  useCtpInstrumentQuote,
  useCtpMarketDataBatch,
  useCtpMarketDataBatchValue,
  useCtpMarketDataDemand,
  useCtpMarketDataValue,
  useCtpQuoteStatus,
} from './quotes/quote-hooks';
export { isUsablePrice, pickEffectivePrice } from './quotes/usable-price';
export { SettlementPrompt } from './settlement/SettlementPrompt';
export { type RuntimeLogEntry, useRuntimeLogs } from './state/runtime-log';
export type { CtpSessionState } from './state/session-state';
export { formatStrategyTicketTitle } from './state/strategy-ticket-title';
export { TradingAccountStatus } from './TradingAccountStatus';
