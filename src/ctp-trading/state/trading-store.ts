import type { Account } from '../records/account';
import { type AutoParent, autoParentsEqual } from '../records/auto-parent';
import {
  type BrokerTradingParams,
  type CtpSite,
  type Exchange,
  type Instrument,
  type InstrumentCatalogStatus,
  instrumentsEqual,
  type Product,
} from '../records/catalog';
import {
  type ConditionalOrder,
  conditionalOrderListsEqual,
  mergeConditionalOrder,
} from '../records/conditional-order';
import { type ExecOrder, type ExecOrderCommit, mergeExecOrder } from '../records/exec-order';
import {
  type InfoRateIndicator,
  type InfoRateStats,
  type InstrumentThresholdCache,
  type ProductThresholdConfig,
  type ThresholdOperator,
  type ThresholdRule,
  withInstrumentThreshold,
  withoutInstrumentThreshold,
} from '../records/info-rate';
import { mergeOrder, mergeOrders, type Order, type OrderCommit } from '../records/order';
import { mergePositionsSnapshot, type PositionCombine, type Positions } from '../records/position';
import type {
  ConnectionOverlay,
  PasswordChangeResult,
  Settlement,
  TradingConnectionStatus,
} from '../records/session';
import type { SessionHealth } from '../records/session-health';
import { mergeTrade, type OrderTradeSummaries, replaceTrade, type Trade, withFills } from '../records/trade';
import type { ReversePositionTask } from '../requests/reverse-position-task';
import type { TradingLogger } from '../trading-logger';
import type { ConnectionCode } from '../vocabulary/connection-status';
import { withExchanges } from './instrument-lookups';
import {
  DEFAULT_DAY_STATE,
  DEFAULT_SESSION_STATE,
  DEFAULT_TRADING_STATE,
  type TradingState,
  type TradingStatePatch,
} from './trading-state';

export interface TradingStoreConfig {
  readonly initialState?: TradingStatePatch;
  readonly logger?: Pick<TradingLogger, 'error'>;
}

/** Gets the state as it is at the moment of the call, and the fields that the change set. */
export type TradingStateListener = (state: TradingState, patch: TradingStatePatch) => void;

/**
 * Holds the trading state. Every change makes a new state record and tells the listeners which fields
 * it replaced; what is repeated without a change is told to nobody, as every patch travels to all windows.
 */
export class TradingStore {
  #state: TradingState;
  readonly #logger: Pick<TradingLogger, 'error'>;
  readonly #listeners = new Set<TradingStateListener>();
  /** The keys of the trades in the state, as long as it holds this very list. */
  #tradeKeys: { readonly trades: readonly Trade[]; readonly keys: Set<string> } = {
    trades: [],
    keys: new Set(),
  };

  constructor(config: TradingStoreConfig = {}) {
    this.#state = { ...DEFAULT_TRADING_STATE, ...config.initialState };
    this.#logger = config.logger ?? console;
  }

  getState(): TradingState {
    return this.#state;
  }

  subscribe(listener: TradingStateListener): () => void {
    this.#listeners.add(listener);
    return () => {
      this.#listeners.delete(listener);
    };
  }

  setState(partial: TradingStatePatch): void {
    this.#commit({ ...this.#state, ...partial }, partial);
  }

  applyStatePatch(patch: TradingStatePatch): void {
    this.setState(patch);
  }

  replaceState(next: TradingState): void {
    this.#commit(next, next);
  }

  /** Forgets everything, as after a logout. */
  reset(): void {
    this.replaceState({ ...DEFAULT_TRADING_STATE });
  }

  /**
   * Forgets what belonged to the trading session, as after its loss; link, sites and fronts stay. The gateway keeps the
   * stop orders: whoever counts on them sees what nobody watches meanwhile.
   */
  resetTradingSession(): void {
    const { conditionalOrders, unfilledStops } = this.#state;
    this.setState({ ...DEFAULT_SESSION_STATE, conditionalOrders, unfilledStops });
  }

  #commit(next: TradingState, patch: TradingStatePatch): void {
    this.#state = next;
    for (const listener of [...this.#listeners]) {
      if (!this.#listeners.has(listener)) continue;
      try {
        listener(this.#state, patch);
      } catch (error) {
        this.#logger.error('TradingStore listener failed', error);
      }
    }
  }

  // Link and login

  updateWSStatus(
    wsStatus: TradingConnectionStatus,
    statusMessage = '',
    statusCode: ConnectionCode = 'none',
  ): void {
    this.setState({ wsStatus, statusMessage, statusCode });
  }

  updateHealth(partial: Partial<SessionHealth>): void {
    const { health } = this.#state;
    if (hasNews(health, partial)) this.setState({ health: { ...health, ...partial } });
  }

  updateLoginStatus(isLoggedIn: boolean, isInitializing: boolean): void {
    this.setState({ isLoggedIn, isInitializing });
  }

  updateInitializationQuery(initializationQuery: string): void {
    this.setState({ initializationQuery });
  }

  updateConnectionOverlay(connectionOverlay: ConnectionOverlay | null): void {
    this.setState({ connectionOverlay });
  }

  updateFrontConnection(fronts: {
    traderConnected?: unknown;
    mdConnected?: unknown;
    traderLoggedIn?: unknown;
  }): void {
    const { traderConnected, mdConnected, traderLoggedIn } = fronts;
    const patch: TradingStatePatch = {
      ...(typeof traderConnected === 'boolean' && { traderFrontConnected: traderConnected }),
      ...(typeof mdConnected === 'boolean' && { mdFrontConnected: mdConnected }),
      ...(typeof traderLoggedIn === 'boolean' && { traderLoggedIn }),
    };
    if (Object.keys(patch).length > 0) this.setState(patch);
  }

  updateSites(sites: readonly CtpSite[], currentSiteId = ''): void {
    this.setState({ sites, currentSiteId });
  }

  /** With another day the login is renewed, and what belongs to the new one is asked for after that. */
  updateTradingDay(tradingDay: string): void {
    const { tradingDay: before } = this.#state;
    if (tradingDay === before) return;
    this.setState({ ...(before !== '' && DEFAULT_DAY_STATE), tradingDay });
  }

  updateSettlement(partial: Partial<Settlement>): void {
    this.setState({ settlement: { ...this.#state.settlement, ...partial } });
  }

  setPasswordChangeResult(passwordChangeResult: PasswordChangeResult): void {
    this.setState({ passwordChangeResult });
  }

  // Account and positions

  updateAccount(partial: Partial<Account>): void {
    const { account } = this.#state;
    if (!hasNews(account, partial)) return;
    this.setState({ account: { ...account, ...partial } });
  }

  updateBrokerTradingParams(brokerTradingParams: BrokerTradingParams | null): void {
    this.setState({ brokerTradingParams });
  }

  commitPositionsSnapshot(snapshot: Positions): void {
    const { instruments, positions: stored } = this.#state;
    const positions = mergePositionsSnapshot(stored, withExchanges(snapshot, instruments));
    if (positions !== stored) this.setState({ positions });
  }

  replacePositionCombines(positionCombines: readonly PositionCombine[]): void {
    this.setState({ positionCombines });
  }

  // Instrument catalogue

  updateExchanges(exchanges: readonly Exchange[]): void {
    this.setState({ exchanges });
  }

  updateProducts(products: readonly Product[]): void {
    this.setState({ products });
  }

  /** Keeps the stored record wherever it is equal, so that a repeated catalogue is not sent around again. */
  updateInstruments(instruments: readonly Instrument[]): void {
    const known = new Map(this.#state.instruments.map((instrument) => [instrument.instrumentId, instrument]));
    const merged = instruments.map((instrument) => {
      const stored = known.get(instrument.instrumentId);
      return stored && instrumentsEqual(stored, instrument) ? stored : instrument;
    });
    this.setState({ instruments: merged });
    // Positions may have come before the contracts that they are held in.
    this.commitPositionsSnapshot(this.#state.positions);
  }

  mergeInstrumentsById(incoming: readonly Instrument[]): void {
    if (incoming.length === 0) return;
    const merged = new Map(
      this.#state.instruments.map((instrument) => [instrument.instrumentId, instrument]),
    );
    let changed = false;
    for (const instrument of incoming) {
      const stored = merged.get(instrument.instrumentId);
      if (stored && instrumentsEqual(stored, instrument)) continue;
      merged.set(instrument.instrumentId, instrument);
      changed = true;
    }
    if (changed) this.setState({ instruments: [...merged.values()] });
  }

  updateInstrumentCatalogStatus(partial: Partial<InstrumentCatalogStatus>): void {
    const { instrumentCatalogStatus } = this.#state;
    if (!hasNews(instrumentCatalogStatus, partial)) return;
    this.setState({ instrumentCatalogStatus: { ...instrumentCatalogStatus, ...partial } });
  }

  // Orders and trades

  upsertOrder(order: Order): OrderCommit {
    const { list, commit } = mergeOrder(this.#state.orders, order);
    if (commit.changed) this.setState({ orders: list });
    return commit;
  }

  /** All rows of an answer at once. */
  upsertOrders(incoming: readonly Order[]): void {
    const orders = mergeOrders(this.#state.orders, incoming);
    if (orders !== this.#state.orders) this.setState({ orders });
  }

  removeOrder(orderId: string): void {
    const { orders } = this.#state;
    const kept = orders.filter((order) => order.orderId !== orderId);
    if (kept.length < orders.length) this.setState({ orders: kept });
  }

  upsertExecOrder(order: ExecOrder): ExecOrderCommit {
    const { list, commit } = mergeExecOrder(this.#state.execOrders, order);
    if (commit.changed) this.setState({ execOrders: list });
    return commit;
  }

  upsertConditionalOrder(order: ConditionalOrder): ConditionalOrder {
    const { list, commit } = mergeConditionalOrder(this.#state.conditionalOrders, order);
    if (commit.changed) this.setState({ conditionalOrders: list });
    return commit.current;
  }

  replaceConditionalOrders(orders: readonly ConditionalOrder[]): void {
    if (conditionalOrderListsEqual(this.#state.conditionalOrders, orders)) return;
    this.setState({ conditionalOrders: [...orders] });
  }

  upsertAutoParent(parent: AutoParent): void {
    const { autoParents } = this.#state;
    const stored = autoParents[parent.parentId];
    if (stored && autoParentsEqual(stored, parent)) return;
    this.setState({ autoParents: { ...autoParents, [parent.parentId]: parent } });
  }

  addTrade(trade: Trade): void {
    const { trades } = this.#state;
    if (this.#findTradeKeys().has(trade.tradeKey)) {
      this.#setTrades(replaceTrade(trades, trade), this.#state.orderTradeSummaries);
      return;
    }
    this.#tradeKeys.keys.add(trade.tradeKey);
    // Twenty times faster than spreading a long list.
    this.#setTrades([trade].concat(trades), withFills(this.#state.orderTradeSummaries, [trade]));
  }

  /** All rows of an answer at once, to the same end as one after another. */
  addTrades(incoming: readonly Trade[]): void {
    const { trades } = this.#state;
    const keys = this.#findTradeKeys();
    const isRepeated = incoming.some(({ tradeKey }) => keys.has(tradeKey));
    const stored = new Map(isRepeated ? trades.map((trade) => [trade.tradeKey, trade]) : []);
    const taken = new Map<string, Trade>();
    const fresh: Trade[] = [];
    for (const trade of incoming) {
      const { tradeKey } = trade;
      const known = taken.get(tradeKey) ?? stored.get(tradeKey);
      if (!known) fresh.push(trade);
      taken.delete(tradeKey);
      taken.set(tradeKey, known ? mergeTrade(known, trade) : trade);
      this.#tradeKeys.keys.add(tradeKey);
    }
    const others = isRepeated ? trades.filter(({ tradeKey }) => !taken.has(tradeKey)) : trades;
    const merged = [...taken.values()].reverse().concat(others);
    const hasNews = merged.length !== trades.length || merged.some((trade, index) => trade !== trades[index]);
    if (hasNews) this.#setTrades(merged, withFills(this.#state.orderTradeSummaries, fresh));
  }

  #setTrades(trades: readonly Trade[], orderTradeSummaries: OrderTradeSummaries): void {
    this.#tradeKeys = { trades, keys: this.#tradeKeys.keys };
    this.setState({ trades, orderTradeSummaries });
  }

  /** Looking through the list for every new fill would take seconds when a long day is read again. */
  #findTradeKeys(): ReadonlySet<string> {
    const { trades } = this.#state;
    if (this.#tradeKeys.trades !== trades) {
      this.#tradeKeys = { trades, keys: new Set(trades.map((trade) => trade.tradeKey)) };
    }
    return this.#tradeKeys.keys;
  }

  replaceReversePositionTasks(tasks: readonly ReversePositionTask[]): void {
    this.setState({ reversePositionTasks: [...tasks] });
  }

  // Order counts and their thresholds

  updateInfoRateStats(instrumentId: string, stats: InfoRateStats): void {
    this.setState({ infoRateStats: { ...this.#state.infoRateStats, [instrumentId]: stats } });
  }

  updateThresholdRules(
    thresholdRules: readonly ThresholdRule[],
    instrumentThresholdCache: InstrumentThresholdCache,
    productThresholdConfig: ProductThresholdConfig,
  ): void {
    this.setState({ thresholdRules, instrumentThresholdCache, productThresholdConfig });
  }

  updateInstrumentThresholdCache(
    instrumentId: string,
    indicator: InfoRateIndicator,
    op: ThresholdOperator,
    threshold: number,
  ): void {
    const cache = this.#state.instrumentThresholdCache;
    const entry = { op, threshold };
    this.setState({
      instrumentThresholdCache: withInstrumentThreshold(cache, instrumentId, indicator, entry),
    });
  }

  removeInstrumentThresholdCache(instrumentId: string, indicator: InfoRateIndicator): void {
    const cache = this.#state.instrumentThresholdCache;
    this.setState({ instrumentThresholdCache: withoutInstrumentThreshold(cache, instrumentId, indicator) });
  }

  updateProductThresholdConfig(productThresholdConfig: ProductThresholdConfig): void {
    this.setState({ productThresholdConfig });
  }
}

function hasNews<T extends object>(stored: T, partial: Partial<T>): boolean {
  return (Object.keys(partial) as (keyof T)[]).some((field) => partial[field] !== stored[field]);
}
