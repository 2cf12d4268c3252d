export { EventEmitter } from './events/event-emitter';
export { type StoreEventConfig, setupStoreEventListeners } from './events/store-event-listeners';
export {
  type ConditionalOrderAck,
  type ExecOrderAck,
  type GatewayErrorCode,
  type GatewayFailure,
  type InstrumentsQueried,
  type OrderAck,
  type OrderFailure,
  type OrderReplaceAck,
  type OrderReplaceUpdate,
  type OrderUpdated,
  type RecoveryResolveAck,
  type ReportSource,
  TradingEventEmitter,
  type TradingEvents,
} from './events/trading-events';
export {
  formatExecOrderActionType,
  formatExecOrderCloseFlag,
  formatExecOrderDescription,
  formatExecOrderDirection,
  formatOrderErrorDescription,
  formatOrderErrorDirection,
  formatOrderErrorOffset,
} from './feedback/order-error-text';
export {
  cancellationNotification,
  errorNotification,
  getOrderUserFeedback,
  isSuccessfulCancellation,
  type OrderUserFeedback,
  orderErrorNotification,
  orderErrorToastTitle,
  tradeNotification,
} from './feedback/trading-feedback';
export { GATEWAY_ORDER_ERROR_MESSAGES, gatewayOrderErrorMessage } from './orders/gateway-order-errors';
export { isTradableSpreadPrice, resolveOrderPrice } from './orders/order-price';
export {
  CtpOrderRuntime,
  type OrderBatchItem,
  type OrderBatchItemResult,
  type OrderBatchResult,
  type OrderTransport,
  submitBatchItem,
} from './orders/order-runtime';
export {
  CFFEX_OPTION_PRODUCT_CODES,
  optionProductFromBase,
  type ProductProp,
  type ProductVolumeProp,
  STATIC_PRODUCT_PROPS,
  STATIC_PRODUCT_VOLUME_PROPS,
} from './orders/product-props';
export {
  buildReversePositionPlan,
  hasActiveCloseOrder,
  type ReversePositionPlanInput,
  type ReversePositionPlanResult,
  reversePositionPlansEqual,
  reversePositionTaskKey,
} from './orders/reverse-position-plan';
export { type PlaceOrderValidation, validatePlaceOrder } from './orders/validate-place-order';
export {
  COMBINATION_LEG_RE,
  CTP_DASHED_OPTION_RE,
  CZCE_COMPACT_OPTION_RE,
  combinationLegCap,
  isOptionInstrument,
  legProductMaxVolume,
  productCandidates,
  productFromInstrumentId,
  resolveCtpOrderVolumeLimit,
  type VolumeLimit,
  type VolumeLimitInput,
} from './orders/volume-limit';
export { type Account, DEFAULT_ACCOUNT } from './records/account';
export type { AutoChild, AutoParent } from './records/auto-parent';
export {
  type BrokerTradingParams,
  DEFAULT_INSTRUMENT_CATALOG_STATUS,
  type Exchange,
  type Instrument,
  type InstrumentCatalogStatus,
  PRODUCT_CLASS,
  type Product,
  type Site,
} from './records/catalog';
export {
  type ConditionalOrder,
  type ConditionalOrderSide,
  conditionalOrdersEqual,
  type PriceMode,
  type TimeInForce,
} from './records/conditional-order';
export { type ExecOrder, type ExecOrderCommit, execOrdersEqual } from './records/exec-order';
export {
  buildInstrumentThresholdCache,
  buildProductThresholdConfig,
  INFO_RATE_INDICATORS,
  type IndicatorThresholds,
  type InfoRateIndicator,
  type InfoRateStats,
  type InstrumentThresholdCache,
  isThresholdReached,
  mergeProductThresholdConfig,
  type ProductThresholdConfig,
  predictedCancelValue,
  THRESHOLD_OPERATORS,
  type ThresholdEntry,
  type ThresholdOperator,
  type ThresholdRule,
} from './records/info-rate';
export type { MarketDepth, MarketTick } from './records/market-tick';
export { type Order, type OrderCommit, ordersEqual, resolvePreservedClientOrderId } from './records/order';
export { mayShareExchange, routeIdentity } from './records/order-route';
export {
  closeFrozenVolume,
  DEFAULT_HEDGE_FLAG,
  type Position,
  type PositionCombine,
  type Positions,
  positionKey,
  positionsEqual,
} from './records/position';
export type { RecordCommit } from './records/record-commit';
export {
  isTerminalReversePositionStatus,
  type ReversePositionLeg,
  type ReversePositionStatus,
  type ReversePositionTask,
} from './records/reverse-position-task';
export {
  type ConnectionOverlay,
  DEFAULT_PASSWORD_CHANGE_RESULT,
  DEFAULT_SETTLEMENT,
  type PasswordChangeResult,
  type Settlement,
  type TradingConnectionStatus,
} from './records/session';
export {
  findOrderTradeSummary,
  type OrderTradeSummaries,
  type OrderTradeSummary,
  type Trade,
  tradeKey,
} from './records/trade';
export { followTradingState, type TradingStateFollower } from './replica/follow-trading-state';
export { describeStateChange, type StateUpdate } from './replica/state-update';
export type {
  AccountDetail,
  BankBalanceInput,
  BankListResult,
  BankRequestAck,
  BankTransferInflight,
  BankTransferInput,
  BankTransferSerial,
  ContractBank,
  SignedBankAccount,
} from './requests/bank-transfer';
export type {
  CancelOrderInput,
  OrderErrorDetail,
  ReplaceCloseOrdersInput,
  ReplaceCloseOrdersResult,
  RepriceOrderInput,
  RepriceOrderResult,
} from './requests/change-order';
export type {
  ConditionalOrderChange,
  ConditionalOrderInput,
  ConditionalOrderRef,
  ConditionalOrderSwitch,
} from './requests/conditional-order';
export type { CancelExecOrderInput, ExecOrderErrorDetail, PlaceExecOrderInput } from './requests/exec-order';
export type { MarginPreviewLeg, MarginPreviewLegResult, OrderMarginPreview } from './requests/margin-preview';
export {
  ORDER_CANCEL_UNKNOWN,
  ORDER_SUBMISSION_UNKNOWN,
  type OrderSubmissionMode,
  type OrderSubmissionResult,
  type PlaceOrderInput,
} from './requests/place-order';
export type {
  ReversePositionPlan,
  ReversePositionPlanLeg,
  StartReversePositionInput,
} from './requests/reverse-position';
export type {
  ChangePasswordInput,
  LoginInput,
  SettlementHistoryResult,
  SiteProbeResult,
  SiteProbeSite,
} from './requests/session';
export type { SaveThresholdsInput, SaveThresholdsResult, ThresholdCheckItem } from './requests/thresholds';
export type {
  OneWayCommand,
  OneWayCommandType,
  RequestCommand,
  RequestCommandResult,
  RequestCommandType,
  TradingCommand,
} from './requests/trading-command';
export {
  type ReversePositionClient,
  ReversePositionService,
  type ReversePositionServiceOptions,
} from './reversal/reverse-position-service';
export type { ReversePositionStorage } from './reversal/task-journal';
export {
  deriveMarketSubscriptionSymbols,
  getExchangeFromInstrument,
  getProductFromInstrument,
} from './state/instrument-lookups';
export { DEFAULT_TRADING_STATE, type TradingState, type TradingStatePatch } from './state/trading-state';
export { type TradingStateListener, TradingStore, type TradingStoreConfig } from './state/trading-store';
export type { TradingLogger } from './trading-logger';
export { bootstrapStepLabel, bootstrapStepText } from './vocabulary/bootstrap-steps';
export { generateClientOrderId, generateSubmissionClientOrderId } from './vocabulary/client-order-id';
export {
  CTP_CONNECTION_STATUS_MESSAGE,
  recoveredConnectionStatusMessage,
} from './vocabulary/connection-status';
export {
  type Direction,
  directionToCtpCode,
  formatDirection,
  normalizeDirection,
  oppositeDirection,
} from './vocabulary/directions';
export { type CtpError, ctpError, toCtpError } from './vocabulary/errors';
export {
  normalizeOffset,
  normalizeOffsetValue,
  type Offset,
  offsetToCtpCode,
  priceTypeToCtpCode,
} from './vocabulary/offsets';
export {
  isOrderRejectedStatusMessage,
  isWorkingOrderStatus,
  normalizeOrderStatus,
  ORDER_REJECTION_WORDS,
  type OrderStatus,
} from './vocabulary/order-status';
export { cleanString, parseNumber, parseOptionalBool } from './vocabulary/parse';
