import type { InfoRateIndicator } from '@/ctp-trading/records/info-rate';
import type { OrderCommit } from '@/ctp-trading/records/order';
import type { TradingConnectionStatus } from '@/ctp-trading/records/session';
import type { OrderErrorDetail } from '@/ctp-trading/requests/change-order';
import type { TradingStore } from '@/ctp-trading/state/trading-store';
import type { TradingLogger } from '@/ctp-trading/trading-logger';
import {
  type ConnectionCode,
  CTP_CONNECTION_STATUS_MESSAGE,
  type FrontCode,
} from '@/ctp-trading/vocabulary/connection-status';
import { isInstrumentQueryContext } from '@/ctp-trading/vocabulary/query-types';
import type { EventEmitter } from './event-emitter';
import type { InstrumentsQueried, OrderUpdated, TradingEvents } from './trading-event-emitter';

const LINK_CODES: Readonly<Record<TradingConnectionStatus, ConnectionCode>> = {
  connecting: 'link-opening',
  connected: 'link-open',
  disconnected: 'none',
  error: 'link-failed',
};

/** For the log, which goes out with reports: without whose order it is. */
const termsOf = ({ accountId, brokerId, investorId, userId, ...terms }: OrderErrorDetail) => terms;

export interface StoreEventConfig {
  readonly logger?: TradingLogger;
  /** Told of every order report that changed the stored order. */
  readonly onOrderCommitted?: (commit: OrderCommit, payload: OrderUpdated) => void;
}

/**
 * Lets the store follow the trading events. Call it before anybody else listens: whoever listens later
 * finds the store already changed. Returns the undo.
 */
export function setupStoreEventListeners(
  emitter: EventEmitter<TradingEvents>,
  store: TradingStore,
  config: StoreEventConfig = {},
): () => void {
  const logger = config.logger ?? console;

  const disconnect = (message: string, code: ConnectionCode) => {
    store.updateWSStatus('disconnected', message, code);
    store.updateConnectionOverlay('ctp');
  };
  const loseFront = (code: FrontCode) => disconnect(CTP_CONNECTION_STATUS_MESSAGE[code], code);

  const undo = [
    emitter.on('connectionChanged', ({ status, message }) =>
      store.updateWSStatus(status, message, LINK_CODES[status]),
    ),
    emitter.on('loginSuccess', ({ userId, isChangePassword }) => {
      if (!isChangePassword) logger.debug('登录成功，等待结算单确认:', userId);
    }),
    emitter.on('loginFailed', ({ reason }) => {
      store.updateLoginStatus(false, false);
      logger.warn('登录失败:', reason);
    }),
    emitter.on('sessionExpired', () => {
      store.resetTradingSession();
      disconnect('CTP 连接已断开，正在重连...', 'reconnecting');
    }),
    emitter.on('ctpReconnectWaiting', () =>
      disconnect('交易前置已重连，正在等待TD自动重登录', 'reconnecting'),
    ),
    emitter.on('traderDisconnected', () => loseFront('trader-down')),
    emitter.on('mdDisconnected', () =>
      loseFront(store.getState().statusCode === 'trader-down' ? 'fronts-down' : 'market-down'),
    ),
    emitter.on('bootstrapCompleted', () => store.updateConnectionOverlay(null)),

    emitter.on('siteListReceived', ({ sites, currentSiteId }) => store.updateSites(sites, currentSiteId)),
    emitter.on('siteListFailed', ({ reason, code }) => {
      // A session that stands needs no list: nobody shall be kept from trading for want of one.
      if (store.getState().isLoggedIn) return;
      store.updateSites([]);
      store.updateWSStatus('error', reason, code);
    }),
    emitter.on('exchangesQueried', ({ exchanges }) => store.updateExchanges(exchanges)),
    emitter.on('productsQueried', ({ products }) => store.updateProducts(products)),
    emitter.on('instrumentsQueried', (payload) => takeInstruments(store, payload)),

    emitter.on('investorQueried', ({ investorName, investorId }) =>
      store.updateAccount({ investorName, accountId: investorId }),
    ),
    emitter.on('brokerTradingParamsQueried', ({ params }) => store.updateBrokerTradingParams(params)),
    emitter.on('accountQueried', ({ account }) =>
      store.updateAccount({
        ...account,
        investorName: account.investorName || store.getState().account.investorName,
      }),
    ),
    emitter.on('positionsSnapshotCommitted', ({ positions }) => store.commitPositionsSnapshot(positions)),
    emitter.on('positionCombinesCommitted', ({ rows }) => store.replacePositionCombines(rows ?? [])),

    emitter.on('ordersListed', ({ orders }) => store.upsertOrders(orders)),
    emitter.on('orderUpdated', (payload) => {
      // It has come with the others of its answer.
      if (payload.eventSource === 'query') return;
      const commit = store.upsertOrder(payload.order);
      if (commit.changed) config.onOrderCommitted?.(commit, payload);
    }),
    emitter.on('autoParentUpdated', ({ parent }) => store.upsertAutoParent(parent)),
    emitter.on('conditionalOrderUpdated', ({ conditionalOrder }) => {
      store.upsertConditionalOrder(conditionalOrder);
    }),
    emitter.on('conditionalOrdersSnapshotReceived', ({ conditionalOrders }) =>
      store.replaceConditionalOrders(conditionalOrders),
    ),
    emitter.on('execOrderUpdated', ({ execOrder }) => {
      store.upsertExecOrder(execOrder);
    }),
    emitter.on('tradesListed', ({ trades }) => store.addTrades(trades)),
    emitter.on('tradeExecuted', ({ trade }) => store.addTrade(trade)),

    emitter.on('infoRateUpdated', ({ instrumentId, stats }) =>
      store.updateInfoRateStats(instrumentId, stats),
    ),
    emitter.on('thresholdRulesUpdated', ({ rules, instrumentThresholdCache, productThresholdConfig }) =>
      store.updateThresholdRules(rules, instrumentThresholdCache, productThresholdConfig),
    ),
    emitter.on('thresholdRemoveResponse', ({ success, instrumentId, indicator }) => {
      if (success) store.removeInstrumentThresholdCache(instrumentId, indicator as InfoRateIndicator);
    }),

    emitter.on('settlementInfoReceived', ({ content }) =>
      store.updateSettlement({ content, confirmed: false, loading: true, visible: true }),
    ),
    emitter.on('settlementConfirmed', ({ confirmed }) => store.updateSettlement({ confirmed })),

    emitter.on('error', ({ context, message }) => logger.warn(`[${context}] ${message}`)),
    emitter.on('orderError', ({ message, orderDetail, execOrderDetail }) =>
      logger.warn(`[订单错误] ${message}`, orderDetail ? termsOf(orderDetail) : execOrderDetail),
    ),
    emitter.on('queryError', ({ context, message }) => {
      logger.warn(`[查询错误] ${message}`);
      if (isInstrumentQueryContext(context)) {
        store.updateInstrumentCatalogStatus({ loading: false, error: message });
      }
    }),
  ];

  return () => {
    for (const remove of undo) remove();
  };
}

function takeInstruments(store: TradingStore, payload: InstrumentsQueried): void {
  const { instruments, isLast, source = 'query', queryPhase = 'bootstrap' } = payload;

  if (!isLast) {
    // A refresh behind a running session keeps what is there and grows it; everything else waits for the end.
    if (source === 'query' && queryPhase === 'background') store.mergeInstrumentsById(instruments);
    store.updateInstrumentCatalogStatus({ loading: true, error: '' });
    return;
  }

  if (instruments.length === 0 && store.getState().instruments.length > 0) {
    // An empty answer must not wipe the catalogue; but a query that has ended is no longer loading.
    if (source === 'query') store.updateInstrumentCatalogStatus({ loading: false });
    return;
  }

  store.updateInstruments(instruments);
  store.updateInstrumentCatalogStatus({
    source: source === 'cache' ? 'cache' : 'network',
    loading: false,
    stale: false,
    lastUpdatedAt: Date.now(),
    error: '',
  });
}
