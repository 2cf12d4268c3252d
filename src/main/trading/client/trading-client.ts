import type {
  CancelOrderInput,
  ChangePasswordInput,
  LoginInput,
  OrderSubmissionMode,
  OrderSubmissionResult,
  PlaceOrderInput,
  RepriceOrderInput,
  RepriceOrderResult,
  SaveThresholdsInput,
  SaveThresholdsResult,
  TradingEventEmitter,
  TradingLogger,
  TradingStore,
} from '@/ctp-trading';
import type { PacedQueryType, QueryManager } from '../queries/query-manager';
import { BankTransfers } from './bank-transfers';
import { type ClientContext, type ConfirmOrderRisk, type GatewaySender, OrderFlow } from './client-context';
import { ConditionalOrders } from './conditional-orders';
import { ExecOrders } from './exec-orders';
import { MarginPreviews } from './margin-previews';
import { OrderAcks } from './order-acks';
import { OrderCancel } from './order-cancel';
import { OrderEntry } from './order-entry';
import { OrderRecovery } from './order-recovery';
import { OrderReplace } from './order-replace';
import { OrderReprice } from './order-reprice';
import { SessionRequests } from './session-requests';
import { ThresholdRequests } from './threshold-requests';

/** No broker answers faster than this when it is busy. */
const SHORTEST_ORDER_ACK_TIMEOUT_MS = 1_500;
const MANUAL_PRIORITY = 5;

export interface TradingClientConfig {
  readonly wsManager: GatewaySender;
  /** Queries of the trading session. */
  readonly queryManager: QueryManager;
  /** Refreshes of the instrument catalogue, which must not hold those up. */
  readonly metadataQueryManager?: QueryManager;
  readonly tradingStore: TradingStore;
  readonly eventEmitter: TradingEventEmitter;
  /** For callers that bring no way of their own to ask the user. */
  readonly confirmOrderRisk: ConfirmOrderRisk;
  readonly logger?: TradingLogger;
  /** Asked anew for every order. */
  readonly isOrderAckWaitEnabled?: () => boolean;
  readonly orderAckTimeoutMs?: number;
}
