import { gatewayOrderErrorMessage } from '@/ctp-trading/orders/gateway-order-errors';
import type { Order } from '@/ctp-trading/records/order';
import type { BankBalanceInput, BankTransferInput } from '@/ctp-trading/requests/bank-transfer';
import type {
  CancelOrderInput,
  ReplaceCloseOrdersInput,
  RepriceOrderInput,
} from '@/ctp-trading/requests/change-order';
import type {
  ConditionalOrderChange,
  ConditionalOrderInput,
  ConditionalOrderRef,
  ConditionalOrderSwitch,
} from '@/ctp-trading/requests/conditional-order';
import type { CancelExecOrderInput, PlaceExecOrderInput } from '@/ctp-trading/requests/exec-order';
import type { MarginPreviewLeg } from '@/ctp-trading/requests/margin-preview';
import type { OrderSubmissionMode, PlaceOrderInput } from '@/ctp-trading/requests/place-order';
import type { ChangePasswordInput, LoginInput } from '@/ctp-trading/requests/session';
import type { SaveThresholdsInput } from '@/ctp-trading/requests/thresholds';
import type { TradingStore } from '@/ctp-trading/state/trading-store';
import type { TradingLogger } from '@/ctp-trading/trading-logger';
import type { TradingEventEmitter } from '../events/trading-event-emitter';
import type { PacedQueryType, QueryManager } from '../queries/query-manager';
import { BankTransfers } from './bank-transfers';
import { type ClientContext, type ConfirmOrderRisk, type GatewaySender, OrderFlow } from './client-context';
import { ConditionalOrders } from './conditional-orders';
import { ExecOrders } from './exec-orders';
import { MarginPreviews } from './margin-previews';
import { OrderAcks } from './order-acks';
import { OrderCancel } from './order-cancel';
import { OrderEntry } from './order-entry';
import { OrderRecovery, type RecoveryInput } from './order-recovery';
import { OrderReplace } from './order-replace';
import { OrderReprice } from './order-reprice';
import { SessionRequests } from './session-requests';
import { ThresholdRequests } from './threshold-requests';

/** A busy broker needs this long; no setting makes the wait shorter. */
const SHORTEST_ORDER_ACK_TIMEOUT_MS = 1_500;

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

/**
 * Writes the requests to the gateway and matches their answers, which arrive as trading events. It lives
 * for one connection; whoever still waits when the session or the client ends gets an answer that says so.
 */
export class TradingClient {
  readonly #config: TradingClientConfig;
  readonly #context: ClientContext;
  readonly #disposers: (() => void)[] = [];
  readonly #session: SessionRequests;
  readonly #thresholds: ThresholdRequests;
  readonly #bank: BankTransfers;
  readonly #margins: MarginPreviews;
  readonly #execOrders: ExecOrders;
  readonly #conditionalOrders: ConditionalOrders;
  readonly #orderAcks: OrderAcks;
  readonly #orderEntry: OrderEntry;
  readonly #orderCancel: OrderCancel;
  readonly #orderReprice: OrderReprice;
  readonly #orderReplace: OrderReplace;
  readonly #recovery: OrderRecovery;

  constructor(config: TradingClientConfig) {
    const { wsManager, tradingStore, eventEmitter, logger = console, orderAckTimeoutMs } = config;
    this.#config = config;
    const context: ClientContext = {
      gateway: wsManager,
      store: tradingStore,
      logger,
      emitter: eventEmitter,
      listen: (type, listener) => {
        const remove = eventEmitter.on(type, listener);
        this.#disposers.push(remove);
        return remove;
      },
      orderFlow: new OrderFlow(),
    };
    this.#context = context;

    const getMode = () => this.getOrderSubmissionMode();
    const ackTimeoutMs = Math.max(orderAckTimeoutMs || 0, SHORTEST_ORDER_ACK_TIMEOUT_MS);
    this.#thresholds = new ThresholdRequests(context);
    this.#session = new SessionRequests(context);
    this.#bank = new BankTransfers(context);
    this.#margins = new MarginPreviews(context);
    this.#execOrders = new ExecOrders(context, () => this.refreshExecOrders());
    this.#conditionalOrders = new ConditionalOrders(context);
    this.#orderAcks = new OrderAcks(context, ackTimeoutMs);
    this.#orderEntry = new OrderEntry(context, this.#thresholds, this.#orderAcks, getMode);
    this.#orderCancel = new OrderCancel(context, this.#orderAcks, getMode);
    this.#orderReprice = new OrderReprice(context, this.#orderEntry, this.#orderCancel, () =>
      this.refreshPositions(),
    );
    this.#orderReplace = new OrderReplace(context);
    this.#recovery = new OrderRecovery(context);

    context.listen('connectionChanged', ({ status }) => {
      if (status === 'connected') return;
      this.#endSession('client_connection_reset', '连接已断开');
      this.#session.clearProbes();
    });
    context.listen('sessionExpired', () => this.loseSession());
    context.listen('traderDisconnected', () => this.#endSession('client_session_reset', '交易柜台连接断开'));
    this.#disposers.push(
      tradingStore.subscribe((_state, { tradingDay }) => {
        // Who was asked in the afternoon has not thought of the evening's market.
        if (tradingDay) context.orderFlow.invalidate('已是下一交易日，委托未发出');
      }),
    );
  }

  loseSession(): void {
    this.#endSession('client_session_reset', '会话已失效');
  }

  dispose(): void {
    this.#endSession('client_disposed', '交易客户端已释放');
    this.#session.clearProbes();
    for (const remove of this.#disposers.splice(0)) remove();
  }

  getOrderSubmissionMode(): OrderSubmissionMode {
    return this.#config.isOrderAckWaitEnabled?.() ? 'ack-wait' : 'fire-and-forget';
  }

  /** No order whose checks are under way may be sent afterwards, and nobody is left waiting. */
  #endSession(code: string, text: string): void {
    this.#context.orderFlow.invalidate(gatewayOrderErrorMessage('SESSION_RESET')!);
    this.#thresholds.clear(text);
    this.#execOrders.clear(text);
    this.#session.clear(text);
    this.#bank.clear(text);
    this.#margins.clear(text);
    this.#conditionalOrders.clear(text);
    this.#orderAcks.clear(code, text);
    this.#orderReplace.clear(code, text);
    this.#recovery.clear(code, text);
  }

  // Session

  querySites(): string {
    return this.#config.wsManager.send('site.list');
  }

  probeSites(siteIds: readonly string[]) {
    return this.#session.probeSites(siteIds);
  }

  login({ siteId, userId, password, startMd }: LoginInput): string {
    const { store } = this.#context;
    // One that is ready goes on, and takes orders, whatever becomes of the login.
    if (!store.getState().isLoggedIn) store.updateWSStatus('connecting', '正在登录...', 'logging-in');
    return this.#config.wsManager.send('user.login', {
      site_id: siteId,
      user_id: userId,
      password,
      ...(startMd !== undefined && { start_md: startMd }),
    });
  }

  logout(): string {
    this.#context.store.updateWSStatus('connecting', '正在退出登录...', 'logging-out');
    return this.#config.wsManager.send('user.logout');
  }

  changePassword({ userId, oldPassword, newPassword }: Omit<ChangePasswordInput, 'siteId'>): string {
    return this.#config.wsManager.send('user.change_password', {
      user_id: userId,
      old_password: oldPassword,
      new_password: newPassword,
    });
  }

  confirmSettlement(): string {
    return this.#config.wsManager.send('settlement.confirm');
  }

  declineBootstrapSettlement(): string {
    return this.#config.wsManager.send('bootstrap.settlement.decline', { reason: 'user_cancelled' });
  }

  querySettlementHistory(mode: string, value: string) {
    return this.#session.querySettlementHistory(mode, value);
  }

  prepareQueryTrader() {
    return this.#session.prepareQueryTrader();
  }

  // Market data and queries

  subscribeMarketData(symbols: readonly string[]): string {
    return this.#config.wsManager.send('md.subscribe', { symbols: [...symbols] });
  }

  unsubscribeMarketData(symbols: readonly string[]): string {
    return this.#config.wsManager.send('md.unsubscribe', { symbols: [...symbols] });
  }

  queryInstruments(options: { route?: 'trading' | 'metadata'; source?: string } = {}): void {
    const { queryManager, metadataQueryManager } = this.#config;
    const isMetadata = options.route === 'metadata';
    const queue = isMetadata ? (metadataQueryManager ?? queryManager) : queryManager;
    const source = options.source ?? (isMetadata ? 'metadata_background' : 'manual');
    queue.enqueue({ type: 'query.instrument', priority: MANUAL_PRIORITY, source });
  }

  refreshAccount(): void {
    this.#refresh('query.account', 'manual:refreshAccount');
  }

  refreshPositions(): void {
    this.#refresh('query.positions', 'manual:refreshPositions');
  }

  refreshOrders(): void {
    this.#refresh('query.orders', 'manual:refreshOrders');
  }

  refreshExecOrders(): void {
    this.#refresh('query.exec_orders', 'manual:refreshExecOrders');
  }

  refreshTrades(): void {
    this.#refresh('query.trades', 'manual:refreshTrades');
  }

  queryBrokerTradingParams(): void {
    this.#refresh('query.broker_trading_params', 'manual');
  }

  #refresh(type: PacedQueryType, source: string): void {
    this.#config.queryManager.enqueue({ type, source, priority: MANUAL_PRIORITY });
  }

  queryAutoParent(parentId: string): string {
    return this.#config.wsManager.send('query.auto_parent', { parent_id: parentId });
  }

  // Orders

  checkOrderAhead(instrumentId: string): void {
    this.#thresholds.checkAhead(instrumentId);
  }

  /** `mayStillGo` is asked at the last moment, when all checks and questions are over. */
  placeOrder(
    input: PlaceOrderInput,
    confirmOrderRisk = this.#config.confirmOrderRisk,
    mayStillGo?: () => boolean,
  ) {
    return this.#orderEntry.placeOrder(input, confirmOrderRisk, mayStillGo);
  }

  placeOrders(inputs: readonly PlaceOrderInput[], confirmOrderRisk = this.#config.confirmOrderRisk) {
    return this.#orderEntry.placeOrders(inputs, confirmOrderRisk);
  }

  cancelOrder(input: CancelOrderInput, confirmOrderRisk = this.#config.confirmOrderRisk) {
    return this.#orderCancel.cancelOrder(input, confirmOrderRisk);
  }

  cancelAll(): void {
    this.#orderCancel.cancelAll();
  }

  /** Without a question: the user has answered it already. */
  cancelReported(order: Order): void {
    this.#orderCancel.cancelReported(order);
  }

  repriceOrder(input: RepriceOrderInput, confirmOrderRisk = this.#config.confirmOrderRisk) {
    return this.#orderReprice.repriceOrder(input, confirmOrderRisk);
  }

  /** Another order takes its place: its end is no end for the user. */
  isAmending(order: Order): boolean {
    return this.#orderReprice.isAmending(order);
  }

  replaceCloseOrders(input: ReplaceCloseOrdersInput) {
    return this.#orderReplace.replaceCloseOrders(input);
  }

  resolveRecovery(input: RecoveryInput) {
    return this.#recovery.resolveRecovery(input);
  }

  queryOrderMarginPreview(inputs: readonly MarginPreviewLeg[]) {
    return this.#margins.queryOrderMarginPreview(inputs);
  }

  // Conditional orders

  createConditionalOrder(input: ConditionalOrderInput) {
    return this.#conditionalOrders.createConditionalOrder(input);
  }

  updateConditionalOrder(input: ConditionalOrderChange) {
    return this.#conditionalOrders.updateConditionalOrder(input);
  }

  cancelConditionalOrder(input: ConditionalOrderRef) {
    return this.#conditionalOrders.cancelConditionalOrder(input);
  }

  setConditionalOrderEnabled(input: ConditionalOrderSwitch) {
    return this.#conditionalOrders.setConditionalOrderEnabled(input);
  }

  deleteConditionalOrder(input: ConditionalOrderRef) {
    return this.#conditionalOrders.deleteConditionalOrder(input);
  }

  deleteAllConditionalOrders() {
    return this.#conditionalOrders.deleteAllConditionalOrders();
  }

  cancelAllConditionalOrders() {
    return this.#conditionalOrders.cancelAllConditionalOrders();
  }

  refreshConditionalOrders(): void {
    this.#conditionalOrders.refreshConditionalOrders();
  }

  // Exercise orders

  placeExecOrder(input: PlaceExecOrderInput) {
    return this.#execOrders.placeExecOrder(input);
  }

  cancelExecOrder(input: CancelExecOrderInput) {
    return this.#execOrders.cancelExecOrder(input);
  }

  // Thresholds

  queryThresholdRules(): string {
    return this.#config.wsManager.send('inforate.threshold.query');
  }

  saveInfoRateThresholds(input: SaveThresholdsInput) {
    return this.#thresholds.saveInfoRateThresholds(input);
  }

  // Funds

  queryAccountDetail() {
    return this.#bank.queryAccountDetail();
  }

  queryContractBanks() {
    return this.#bank.queryContractBanks();
  }

  querySignedBankAccounts() {
    return this.#bank.querySignedBankAccounts();
  }

  queryTransferSerials(currencyId: string) {
    return this.#bank.queryTransferSerials(currencyId);
  }

  deposit(input: BankTransferInput) {
    return this.#bank.deposit(input);
  }

  withdraw(input: BankTransferInput) {
    return this.#bank.withdraw(input);
  }

  queryBankBalance(input: BankBalanceInput) {
    return this.#bank.queryBankBalance(input);
  }

  queryBankTransferInflight() {
    return this.#bank.queryBankTransferInflight();
  }
}

const MANUAL_PRIORITY = 5;
