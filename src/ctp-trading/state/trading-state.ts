import { type Account, DEFAULT_ACCOUNT } from '../records/account';
import type { AutoParent } from '../records/auto-parent';
import type { UnfilledStop } from '../records/awaited-orders';
import {
  type BrokerTradingParams,
  type CtpSite,
  DEFAULT_INSTRUMENT_CATALOG_STATUS,
  type Exchange,
  type Instrument,
  type InstrumentCatalogStatus,
  type Product,
} from '../records/catalog';
import type { ConditionalOrder } from '../records/conditional-order';
import type { ExecOrder } from '../records/exec-order';
import type {
  InfoRateStats,
  InstrumentThresholdCache,
  ProductThresholdConfig,
  ThresholdRule,
} from '../records/info-rate';
import type { Order } from '../records/order';
import type { PositionCombine, Positions } from '../records/position';
import {
  type ConnectionOverlay,
  DEFAULT_PASSWORD_CHANGE_RESULT,
  DEFAULT_SETTLEMENT,
  type PasswordChangeResult,
  type Settlement,
  type TradingConnectionStatus,
} from '../records/session';
import { type SessionHealth, SOUND_HEALTH } from '../records/session-health';
import type { OrderTradeSummaries, Trade } from '../records/trade';
import type { ReversePositionTask } from '../requests/reverse-position-task';
import type { ConnectionCode } from '../vocabulary/connection-status';

/** Everything known about the trading session. Records are values: a change replaces them. */
export interface TradingState {
  /** The session as shown to the user, not the socket: a lost market front shows as disconnected too. */
  readonly wsStatus: TradingConnectionStatus;
  readonly statusMessage: string;
  /** What the message is about. */
  readonly statusCode: ConnectionCode;
  readonly account: Account;
  readonly sites: readonly CtpSite[];
  readonly currentSiteId: string;
  readonly tradingDay: string;
  readonly exchanges: readonly Exchange[];
  readonly products: readonly Product[];
  readonly instruments: readonly Instrument[];
  readonly instrumentCatalogStatus: InstrumentCatalogStatus;
  readonly brokerTradingParams: BrokerTradingParams | null;
  /** By `positionKey`. */
  readonly positions: Positions;
  readonly positionCombines: readonly PositionCombine[];
  /** The most recently first seen first, as the two lists after it. */
  readonly orders: readonly Order[];
  readonly conditionalOrders: readonly ConditionalOrder[];
  /** Those whose order has ended with its day, and what it has left open. */
  readonly unfilledStops: readonly UnfilledStop[];
  readonly execOrders: readonly ExecOrder[];
  /** The most recently added first. */
  readonly trades: readonly Trade[];
  /** By parent id. */
  readonly autoParents: Readonly<Record<string, AutoParent>>;
  /** In the order of creation. */
  readonly reversePositionTasks: readonly ReversePositionTask[];
  /** By order and contract: see `findOrderTradeSummary`. */
  readonly orderTradeSummaries: OrderTradeSummaries;
  /** By instrument id. */
  readonly infoRateStats: Readonly<Record<string, InfoRateStats>>;
  readonly thresholdRules: readonly ThresholdRule[];
  readonly instrumentThresholdCache: InstrumentThresholdCache;
  readonly productThresholdConfig: ProductThresholdConfig;
  readonly isLoggedIn: boolean;
  readonly isInitializing: boolean;
  /** The bootstrap step in progress, as shown. */
  readonly initializationQuery: string;
  readonly settlement: Settlement;
  readonly passwordChangeResult: PasswordChangeResult;
  readonly connectionOverlay: ConnectionOverlay | null;
  /** The three fronts' flags are null until first reported. */
  readonly traderFrontConnected: boolean | null;
  readonly traderLoggedIn: boolean | null;
  readonly mdFrontConnected: boolean | null;
  readonly health: SessionHealth;
}

/** The top-level fields that a change replaced, each with its whole new value. */
export type TradingStatePatch = Partial<TradingState>;

/** What the exchanges end with their day: no order outlives it. */
export const DEFAULT_DAY_STATE = {
  orders: [],
  execOrders: [],
  autoParents: {},
  trades: [],
  orderTradeSummaries: {},
  infoRateStats: {},
} as const satisfies TradingStatePatch;

/** What belongs to one trading session and ends with it. */
export const DEFAULT_SESSION_STATE = {
  account: DEFAULT_ACCOUNT,
  exchanges: [],
  products: [],
  instruments: [],
  instrumentCatalogStatus: DEFAULT_INSTRUMENT_CATALOG_STATUS,
  positions: {},
  positionCombines: [],
  orders: [],
  conditionalOrders: [],
  unfilledStops: [],
  reversePositionTasks: [],
  trades: [],
  autoParents: {},
  orderTradeSummaries: {},
  infoRateStats: {},
  thresholdRules: [],
  instrumentThresholdCache: {},
  productThresholdConfig: {},
  isLoggedIn: false,
  isInitializing: false,
  initializationQuery: '',
  settlement: DEFAULT_SETTLEMENT,
  passwordChangeResult: DEFAULT_PASSWORD_CHANGE_RESULT,
  connectionOverlay: null,
  health: SOUND_HEALTH,
} as const satisfies TradingStatePatch;

export const DEFAULT_TRADING_STATE: TradingState = {
  wsStatus: 'disconnected',
  statusMessage: '',
  statusCode: 'none',
  sites: [],
  currentSiteId: '',
  tradingDay: '',
  brokerTradingParams: null,
  execOrders: [],
  traderFrontConnected: null,
  traderLoggedIn: null,
  mdFrontConnected: null,
  ...DEFAULT_SESSION_STATE,
};
