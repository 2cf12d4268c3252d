import type { Account } from '@/ctp-trading/records/account';
import type { AutoParent } from '@/ctp-trading/records/auto-parent';
import type {
  BrokerTradingParams,
  CtpSite,
  Exchange,
  Instrument,
  Product,
} from '@/ctp-trading/records/catalog';
import type { ConditionalOrder } from '@/ctp-trading/records/conditional-order';
import type { ExecOrder } from '@/ctp-trading/records/exec-order';
import type {
  InfoRateStats,
  InstrumentThresholdCache,
  ProductThresholdConfig,
  ThresholdRule,
} from '@/ctp-trading/records/info-rate';
import type { Order } from '@/ctp-trading/records/order';
import type { PositionCombine, Positions } from '@/ctp-trading/records/position';
import type { TradingConnectionStatus } from '@/ctp-trading/records/session';
import type { Trade } from '@/ctp-trading/records/trade';
import type {
  AccountDetail,
  BankTransferSerial,
  BankTransferStage,
} from '@/ctp-trading/requests/bank-transfer';
import type { OrderErrorDetail } from '@/ctp-trading/requests/change-order';
import type { ExecOrderErrorDetail } from '@/ctp-trading/requests/exec-order';
import type { OrderMarginPreview } from '@/ctp-trading/requests/margin-preview';
import type { SiteProbeResult } from '@/ctp-trading/requests/session';
import type { LoginRefusal } from '@/ctp-trading/vocabulary/login-refusals';
import { EventEmitter } from './event-emitter';

/** Whether a report answers a query or came by itself. */
type ReportSource = 'query' | 'realtime';

/** As the gateway gave it: CTP's number or the gateway's own word. */
export type GatewayErrorCode = number | string;

export interface GatewayFailure {
  readonly context: string;
  readonly message: string;
  readonly errorCode?: GatewayErrorCode;
}

export interface OrderFailure extends GatewayFailure {
  readonly orderDetail?: OrderErrorDetail;
  readonly execOrderDetail?: ExecOrderErrorDetail;
}

export interface OrderUpdated {
  readonly order: Order;
  readonly eventSource: ReportSource;
}

export interface InstrumentsQueried {
  /** All that the running query has brought so far. */
  readonly instruments: readonly Instrument[];
  readonly isLast: boolean;
  readonly batchCount: number;
  readonly totalCount?: number;
  readonly source?: 'cache' | 'query';
  readonly queryPhase?: 'bootstrap' | 'background';
  readonly sessionGeneration?: number;
}

/** Answers carry the id of the request that they answer. */
interface Reply {
  readonly reqId: string;
}

interface ReplyWithMessage extends Reply {
  readonly success: boolean;
  readonly errorMsg: string;
}

interface ReplyWithCode extends Reply {
  readonly success: boolean;
  readonly errorCode: string;
  readonly errorMessage: string;
}

export interface OrderAck extends ReplyWithCode {
  readonly operation: 'new' | 'cancel';
  readonly clientOrderId: string;
  readonly tradingDay: string;
  readonly accepted?: boolean;
  readonly errorSource: string;
  readonly replayed: boolean;
  readonly recoveryState: string;
  readonly submitEvidence: string;
  readonly activityLifecycle: string;
  readonly cancelIntentId: string;
  readonly cancelErrorCode: string;
  readonly submissionPersistence?: string;
}

export interface OrderReplaceAck extends ReplyWithCode {
  readonly replaceIntentId: string;
  readonly phase: string;
  readonly clientOrderId: string;
  readonly cancelOrderIds: readonly string[];
  readonly partialCancelSent: boolean;
  readonly cancelRequestsSent: number;
}

export interface OrderReplaceUpdate extends Reply {
  readonly replaceIntentId: string;
  readonly phase: string;
  readonly accepted: boolean;
  readonly clientOrderId: string;
  readonly submitEvidence: string;
  readonly recoveryState: string;
  readonly errorCode: string;
  readonly errorMessage: string;
}

interface RecoveryResolveAck extends ReplyWithCode {
  readonly clientOrderId: string;
}

export interface ConditionalOrderAck extends ReplyWithMessage {
  readonly operation: 'create' | 'modify' | 'cancel' | 'cancel_all' | 'set_enabled' | 'delete' | 'delete_all';
  readonly conditionalOrderId: string;
}

export interface ExecOrderAck extends ReplyWithMessage {
  readonly operation: 'insert' | 'action';
  readonly clientExecOrderId: string;
}

/** What the trading code of one process tells itself. An event without a payload has `undefined` here. */
export interface TradingEvents {
  // The link and the login
  connectionChanged: { readonly status: TradingConnectionStatus; readonly message: string };
  loginSuccess: { readonly userId: string; readonly isChangePassword: boolean };
  loginFailed: { readonly reason: string; readonly refusal: LoginRefusal };
  sessionExpired: undefined;
  ctpReconnectWaiting: undefined;
  traderDisconnected: undefined;
  mdDisconnected: undefined;
  bootstrapCompleted: {
    readonly sessionGeneration: number;
    readonly bootstrapRevision: number;
    readonly refreshInstrumentCatalog: boolean;
  };
  siteListReceived: { readonly sites: readonly CtpSite[]; readonly currentSiteId: string };
  siteListFailed: { readonly reason: string; readonly code: 'site-list-failed' | 'no-sites' };

  // Records
  exchangesQueried: { readonly exchanges: readonly Exchange[] };
  productsQueried: { readonly products: readonly Product[] };
  instrumentsQueried: InstrumentsQueried;
  investorQueried: { readonly investorName: string; readonly investorId: string };
  brokerTradingParamsQueried: { readonly params: BrokerTradingParams };
  accountQueried: { readonly account: Account };
  positionsSnapshotCommitted: { readonly positions: Positions };
  positionCombinesCommitted: { readonly rows?: readonly PositionCombine[] };
  orderUpdated: OrderUpdated;
  /** Rows of an answer; each is told of by itself afterwards. */
  ordersListed: { readonly orders: readonly Order[] };
  autoParentUpdated: { readonly parent: AutoParent };
  conditionalOrderUpdated: { readonly conditionalOrder: ConditionalOrder };
  conditionalOrdersSnapshotReceived: {
    readonly conditionalOrders: readonly ConditionalOrder[];
    readonly recoveryRecheck: boolean;
  };
  execOrderUpdated: { readonly execOrder: ExecOrder; readonly eventSource: ReportSource };
  tradeExecuted: { readonly trade: Trade };
  tradesListed: { readonly trades: readonly Trade[] };
  infoRateUpdated: { readonly instrumentId: string; readonly stats: InfoRateStats };
  thresholdRulesUpdated: {
    readonly rules: readonly ThresholdRule[];
    readonly instrumentThresholdCache: InstrumentThresholdCache;
    readonly productThresholdConfig: ProductThresholdConfig;
  };
  thresholdRemoveResponse: ReplyWithMessage & { readonly instrumentId: string; readonly indicator: string };
  settlementInfoReceived: { readonly content: string };
  settlementConfirmed: { readonly confirmed: boolean };

  // Failures
  error: GatewayFailure;
  orderError: OrderFailure;
  queryError: GatewayFailure;

  // Orders under way
  orderRequestSent: Reply & {
    readonly operation: OrderAck['operation'];
    readonly orderDetail: OrderErrorDetail;
    /** Of an order that the gateway parts. */
    readonly parentId?: string;
  };
  /** All ids by which it can be known when it is reported. */
  newOrderSent: { readonly ids: readonly string[] };
  allOrdersCancelled: undefined;
  /** A list of all orders has come in completely. */
  ordersQueried: undefined;

  // Answers to requests of the trading client
  marketSubscriptionAck: Reply & { readonly success: boolean };
  logoutAcknowledged: { readonly success: boolean };
  siteProbeReceived: Reply & { readonly result: SiteProbeResult };
  settlementHistoryReceived: Reply & {
    readonly success: boolean;
    readonly content: string;
    readonly errorMessage: string;
  };
  queryTraderPrepareAck: ReplyWithMessage;
  orderAck: OrderAck;
  orderReplaceAck: OrderReplaceAck;
  orderReplaceUpdate: OrderReplaceUpdate;
  recoveryResolveAck: RecoveryResolveAck;
  conditionalOrderAck: ConditionalOrderAck;
  execOrderAck: ExecOrderAck;
  orderMarginPreviewAck: ReplyWithMessage & { readonly preview: OrderMarginPreview };
  /** The items as they came. */
  orderInfoRateCheck: ReplyWithMessage & {
    readonly anyTriggered: boolean;
    readonly items: readonly unknown[];
  };
  thresholdSetResponse: ReplyWithMessage;
  accountDetailAck: ReplyWithCode;
  accountDetailRow: Reply & { readonly isLast: boolean; readonly row: AccountDetail };
  bankTransferAck: ReplyWithCode;
  bankContractBank: Reply & {
    readonly bankId: string;
    readonly bankName: string;
    readonly isLast: boolean;
    readonly errorMsg: string;
  };
  bankSignedAccount: Reply & {
    readonly bankId: string;
    readonly bankAccount: string;
    readonly currencyId: string;
    readonly isLast: boolean;
    readonly errorMsg: string;
  };
  bankTransferSerial: Reply & {
    readonly serial: BankTransferSerial | null;
    readonly isLast: boolean;
    readonly errorMsg: string;
  };
  bankTransferStage: BankTransferStage;

  /** The gateway's own reconciliation holds the query session. */
  queryBlocked: {
    readonly queryType: string;
    readonly reason: 'QUERY_IN_PROGRESS';
    readonly sessionGeneration?: number;
    readonly reconciliationRevision?: number;
    readonly reconciliationReason?: string;
    readonly reconciliationError?: string;
  };
}

export class TradingEventEmitter extends EventEmitter<TradingEvents> {}
