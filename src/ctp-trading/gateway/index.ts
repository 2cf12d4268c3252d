export { mapAccount } from './map-account';
export { mapAutoParent } from './map-auto-parent';
export { mapAccountDetail, mapBankTransferSerial, mapBankTransferStage } from './map-bank-transfer';
export { mapInstruments, mapProducts } from './map-catalog';
export { isPriceMode, mapConditionalOrder } from './map-conditional-order';
export { mapExecOrder, mapExecOrderErrorDetail } from './map-exec-order';
export { mapInfoRateStats, mapThresholdRules, normalizeThresholdCheckItems } from './map-info-rate';
export { mapOrderMarginPreview } from './map-margin-preview';
export { depthFields, mapMarketData } from './map-market-data';
export { mapOrder, mapOrderErrorDetail, mapTrade, readRawSysId } from './map-orders';
export { mapPosition, mapPositionCombine } from './map-positions';
export { mapSiteProbeResult, mapSiteProbeSites, mapSites } from './map-sites';
export { type GatewayData, type GatewayMessage, gatewayUrl, redactRequestForLog } from './message';
export type {
  GatewayAckType,
  GatewayIncomingType,
  GatewayPushType,
  GatewayRequestType,
} from './message-types';
export {
  isExecOrderInsertError,
  isOrderErrorContext,
  isOrderInsertContext,
  ORDER_ERROR_CONTEXTS,
  ORDER_ERROR_LABELS,
  type OrderErrorContext,
  orderErrorStatusMessage,
} from './order-error-contexts';
export { isInstrumentQueryContext, type QueryType, queryTypeFromErrorContext } from './query-types';
export {
  isRecord,
  present,
  readError,
  readErrorCode,
  readFlag,
  readIsLast,
  readItems,
  readNumber,
  readNumberIfGiven,
  readOptionalBoolean,
  readOptionalNumber,
  readPlainNumber,
  readRecord,
  readRecords,
  readText,
  readTextIfGiven,
} from './read-values';
