import type { TradingStore } from '@/ctp-trading/state/trading-store';
import { isOrderInsertContext } from '@/ctp-trading/vocabulary/order-error-contexts';
import { isInstrumentQueryContext } from '@/ctp-trading/vocabulary/query-types';
import type { TradingClient } from '../client/trading-client';
import type { TradingEventEmitter } from '../events/trading-event-emitter';
import type { MissingAnswers } from '../queries/missing-answers';
import type { GatewayLink } from './gateway-link';
import type { InstrumentRefresh } from './instrument-refresh';
import type { LoginSession } from './login-session';
import type { MarketSubscriptions } from './market-subscriptions';
import type { RuntimeFeedback } from './runtime-feedback';
import type { CtpMainRuntimeOptions } from './runtime-options';
import type { ThresholdTemplates } from './threshold-templates';

interface EventTargets {
  readonly options: CtpMainRuntimeOptions;
  readonly emitter: TradingEventEmitter;
  readonly store: TradingStore;
  readonly link: GatewayLink;
  readonly session: LoginSession;
  readonly subscriptions: MarketSubscriptions;
  readonly instrumentRefresh: InstrumentRefresh;
  readonly thresholds: ThresholdTemplates;
  readonly feedback: RuntimeFeedback;
  readonly missingAnswers: MissingAnswers;
  readonly ensureClient: () => TradingClient;
  readonly noteInsertRejected: (clientOrderId: string, message: string) => void;
  readonly onSessionExpired: () => void;
}

/** What the runtime does when something has happened; the trading state has followed by then. Returns the undo. */
export function installRuntimeEvents(targets: EventTargets): () => void {
  const { options, emitter, store, link, session, subscriptions, thresholds, feedback } = targets;
  const { instrumentRefresh, missingAnswers } = targets;

  const undo = [
    emitter.on('loginSuccess', ({ isChangePassword }) => session.handleLoginSuccess(isChangePassword)),
    emitter.on('loginFailed', () => session.handleLoginFailed()),
    emitter.on('logoutAcknowledged', ({ success }) => {
      if (!success) session.handleLogoutRefused();
    }),
    emitter.on('sessionExpired', targets.onSessionExpired),
    emitter.on('traderDisconnected', () => instrumentRefresh.finishInstrumentRefresh()),
    emitter.on('bootstrapCompleted', ({ refreshInstrumentCatalog }) => {
      link.enableReconnect();
      subscriptions.resubscribe();
      if (refreshInstrumentCatalog) instrumentRefresh.refreshInstrumentCatalog();
      const client = targets.ensureClient();
      thresholds.begin(client);
      // The gateway has kept them, and may have carried some out meanwhile.
      client.refreshConditionalOrders();
    }),

    emitter.on('positionsSnapshotCommitted', () => subscriptions.scheduleActiveTradingSync()),
    emitter.on('instrumentsQueried', ({ isLast, source, queryPhase }) => {
      if (isLast && source === 'query' && queryPhase === 'background') {
        instrumentRefresh.finishInstrumentRefresh();
      }
    }),
    emitter.on('thresholdRulesUpdated', ({ productThresholdConfig }) =>
      thresholds.takeReported(productThresholdConfig),
    ),
    emitter.on('bankTransferStage', options.publishBankTransferStage),
    emitter.on('tradeExecuted', ({ trade }) => feedback.tellTrade(trade)),

    emitter.on('siteListFailed', ({ reason }) => feedback.tellSiteListFailure(reason)),
    emitter.on('error', (failure) => feedback.tellOperationError(failure)),
    emitter.on('orderError', (failure) => {
      const clientOrderId = failure.orderDetail?.clientOrderId;
      if (clientOrderId && isOrderInsertContext(failure.context)) {
        targets.noteInsertRejected(clientOrderId, failure.message);
      }
      feedback.tellOrderError(failure, thresholds.currentAccountId());
    }),
    emitter.on('queryError', (failure) => {
      if (isInstrumentQueryContext(failure.context)) {
        instrumentRefresh.finishInstrumentRefresh();
        store.updateInstrumentCatalogStatus({ loading: false, error: failure.message });
      }
      if (missingAnswers.isNews(failure.context)) feedback.tellQueryError(failure);
    }),
  ];

  return () => {
    for (const remove of undo) remove();
  };
}
