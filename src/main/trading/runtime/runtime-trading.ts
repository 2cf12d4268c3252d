import { isOrderInsertContext } from '@/ctp-trading/vocabulary/order-error-contexts';
import { leftOrdersNotification } from '../feedback/trading-feedback';
import { ReversePositionService } from '../reversal/reverse-position-service';
import { AwaitedOrdersWatch } from './awaited-orders';
import type { RuntimeLink } from './link/runtime-link';
import { RuntimeFeedback } from './runtime-feedback';
import type { CtpMainRuntimeOptions } from './runtime-options';
import type { RuntimeSession } from './runtime-session';
import { SentOrders } from './sent-orders';
import { SleepWatch } from './sleep-watch';
import { StopOrderWatch } from './stop-order-watch';
import { StrategyBatches } from './strategy-batches';
import { UnconfirmedOrders } from './unconfirmed-orders';
import { UnfilledStops } from './unfilled-stops';
import { UnsettledTransfers } from './unsettled-transfers';
import { UnwantedOrders } from './unwanted-orders';

const CANCELS_WAIT = '交易连接已断开，全部撤单尚未发出，恢复后立即撤单';

/** Follows the user's orders, stops and reversals to their end, and tells him of it. */
export class RuntimeTrading {
  readonly feedback: RuntimeFeedback;
  readonly sentOrders: SentOrders;
  readonly unwantedOrders: UnwantedOrders;
  readonly strategyBatches: StrategyBatches;
  readonly reversals: ReversePositionService;
  readonly transfers: UnsettledTransfers;
  readonly #link: RuntimeLink;
  readonly #unconfirmedOrders: UnconfirmedOrders;
  readonly #stopOrderWatch: StopOrderWatch;
  readonly #sleepWatch: SleepWatch;
  readonly #awaitedOrders: AwaitedOrdersWatch;
  readonly #unfilledStops: UnfilledStops;
  readonly #undo: readonly (() => void)[];

  constructor(options: CtpMainRuntimeOptions, link: RuntimeLink, session: RuntimeSession) {
    const { storage, logger, requestRisk, publishFeedback } = options;
    const { emitter, store, ensureClient, findClient } = link;
    this.#link = link;
    this.feedback = new RuntimeFeedback({
      options,
      store,
      isLeaving: () => session.login.isLeaving(),
      isAmending: (order) => findClient()?.isAmending(order) === true,
    });
    this.#undo = this.#followEvents(options, session);
    const askForOrders = () => findClient()?.refreshOrders();
    this.#unconfirmedOrders = new UnconfirmedOrders(emitter, store, askForOrders);
    this.sentOrders = new SentOrders(emitter, store, askForOrders);
    this.unwantedOrders = new UnwantedOrders(emitter, store, {
      cancel: (order) => ensureClient().cancelReported(order),
      isUnattended: () => !session.login.hasComeByHand,
      ask: (orders) => publishFeedback(leftOrdersNotification(orders)),
    });
    this.#stopOrderWatch = new StopOrderWatch(store, publishFeedback, session.login);
    this.#sleepWatch = new SleepWatch(store, publishFeedback, session.login);
    this.#awaitedOrders = new AwaitedOrdersWatch(emitter, store, storage, publishFeedback);
    this.#unfilledStops = new UnfilledStops(emitter, store, storage, publishFeedback, askForOrders);
    this.transfers = new UnsettledTransfers(emitter, store, storage, logger);
    this.strategyBatches = new StrategyBatches(session.adapter);
    this.reversals = new ReversePositionService({
      store,
      storage,
      logger,
      getClient: ensureClient,
      getMarketData: (instrumentId) => session.marketFeed.get(instrumentId),
      requestRisk,
      publishFeedback,
    });
  }

  /** While the session is away nothing can be sent; the orders are cancelled as soon as it is back. */
  cancelAllOrders(): void {
    const { emitter, store, isConnected, ensureClient } = this.#link;
    this.strategyBatches.stopAll();
    this.reversals.stopAll();
    const isAway = !isConnected() || !store.getState().isLoggedIn;
    if (isAway && this.unwantedOrders.hasSession) {
      emitter.emit('allOrdersCancelled');
      throw new Error(CANCELS_WAIT);
    }
    ensureClient().cancelAll();
  }

  /** The user leaves the session, and with it all that belongs to it. */
  leaveSession(): void {
    this.unwantedOrders.reset();
    this.#unconfirmedOrders.reset();
    this.sentOrders.reset();
    this.#stopOrderWatch.reset();
    this.feedback.leaveSession();
  }

  dispose(): void {
    this.reversals.dispose();
    this.#unconfirmedOrders.dispose();
    this.sentOrders.dispose();
    this.unwantedOrders.dispose();
    this.#stopOrderWatch.dispose();
    this.#sleepWatch.dispose();
    this.#awaitedOrders.dispose();
    this.#unfilledStops.dispose();
    this.transfers.dispose();
    for (const remove of this.#undo) remove();
  }

  #followEvents(options: CtpMainRuntimeOptions, session: RuntimeSession): readonly (() => void)[] {
    const { feedback } = this;
    const { emitter, missingAnswers } = this.#link;
    return [
      emitter.on('allOrdersCancelled', options.withdrawRisks),
      emitter.on('bankTransferStage', options.publishBankTransferStage),
      emitter.on('newOrderSent', ({ ids }) => feedback.noteSent(ids)),
      emitter.on('tradeExecuted', ({ trade }) => feedback.tellTrade(trade)),
      emitter.on('siteListFailed', ({ reason }) => feedback.tellSiteListFailure(reason)),
      emitter.on('error', (failure) => feedback.tellOperationError(failure)),
      emitter.on('orderError', (failure) => {
        const clientOrderId = failure.orderDetail?.clientOrderId;
        if (clientOrderId && isOrderInsertContext(failure.context)) {
          this.reversals.noteInsertRejected(clientOrderId, failure.message);
        }
        const repetition = this.unwantedOrders.describeRepetition(failure);
        feedback.tellOrderError(failure, session.thresholds.currentAccountId(), repetition);
      }),
      emitter.on('queryError', (failure) => {
        if (missingAnswers.isNews(failure.context)) feedback.tellQueryError(failure);
      }),
    ];
  }
}
