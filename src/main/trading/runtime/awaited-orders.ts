import type { FeedbackNotification } from '@/bridge';
import { isUnlistedContract } from '@/ctp-trading/orders/unlisted-contract';
import type { AwaitedOrders, WaitingStop } from '@/ctp-trading/records/awaited-orders';
import { hasStopFailed, isWaitingStop, needsRecheck } from '@/ctp-trading/records/conditional-order';
import { type ExecOrder, isPendingExecOrder } from '@/ctp-trading/records/exec-order';
import { withRealOrder } from '@/ctp-trading/records/stop-order-result';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import type { TradingStore } from '@/ctp-trading/state/trading-store';
import { EXEC_FAILURES } from '@/ctp-trading/vocabulary/exec-results';
import type { TradingEventEmitter } from '../events/trading-event-emitter';
import { URGENT_NOTICE } from '../feedback/trading-feedback';
import { describeFailure, noticeOfStop } from './stop-notices';

export interface AwaitedOrdersStorage {
  /** `account` is the broker's line with the account's number. */
  readAwaitedOrders(account: string): AwaitedOrders;
  saveAwaitedOrders(account: string, orders: AwaitedOrders): void;
}

/**
 * Stops and exercise orders are carried out while the terminal is off or the day turns, when nobody sees their lists.
 * What became of them is told at the next login.
 */
export class AwaitedOrdersWatch {
  readonly #store: TradingStore;
  readonly #storage: AwaitedOrdersStorage;
  readonly #publish: (notification: FeedbackNotification) => void;
  readonly #undo: readonly (() => void)[];
  /** Accounts whose stops have been watched since the terminal was started: their failures are told at once. */
  readonly #watched = new Set<string>();
  #hasList = false;
  #isCompared = false;

  constructor(
    emitter: TradingEventEmitter,
    store: TradingStore,
    storage: AwaitedOrdersStorage,
    publish: (notification: FeedbackNotification) => void,
  ) {
    this.#store = store;
    this.#storage = storage;
    this.#publish = publish;
    this.#undo = [
      emitter.on('conditionalOrdersSnapshotReceived', () => {
        this.#hasList = true;
        this.#followStops();
      }),
      emitter.on('execOrderUpdated', ({ execOrder }) => this.#followExecOrder(execOrder)),
      store.subscribe((state, patch) => {
        if (patch.isLoggedIn === false) {
          this.#hasList = false;
          this.#isCompared = false;
        }
        // The login has read them before anybody knew whose they are.
        if (patch.isInitializing === false) {
          for (const order of state.execOrders) this.#followExecOrder(order);
        }
        const isNews = patch.conditionalOrders || patch.orders || patch.instrumentCatalogStatus;
        if (isNews || patch.isInitializing === false) this.#followStops();
      }),
    ];
  }

  dispose(): void {
    for (const undo of this.#undo) undo();
  }

  #followStops(): void {
    const state = this.#store.getState();
    const account = findLoggedInAccount(state);
    if (!account || state.isInitializing || !this.#hasList) return;
    const known = this.#storage.readAwaitedOrders(account);
    if (!this.#isCompared) {
      this.#isCompared = true;
      for (const stop of known.stops) this.#tellFate(stop, state, !this.#watched.has(account));
      this.#watched.add(account);
    } else {
      // The day turns without a log-out: contracts end under a session that goes on.
      for (const stop of known.stops) if (isWaitingInVain(stop, state)) this.#tellExpired(stop);
    }
    const told = new Set(known.stops.filter((stop) => stop.isToldExpired).map((stop) => stop.conditionalId));
    const stops = state.conditionalOrders
      .filter((stop) => stop.enabled && isWaitingStop(stop))
      .map(({ conditionalId, instrumentId, side, volume }) => {
        // A login may know its stops before the list of contracts has come.
        const isToldExpired = told.has(conditionalId) || isUnlistedContract(instrumentId, state);
        return { conditionalId, instrumentId, side, volume, ...(isToldExpired && { isToldExpired }) };
      });
    this.#save(account, known, { ...known, stops });
  }

  #tellFate(stop: WaitingStop, state: TradingState, wasOff: boolean): void {
    const found = state.conditionalOrders.find(({ conditionalId }) => conditionalId === stop.conditionalId);
    const now = found && withRealOrder(found, state.orders);
    if (now && (hasStopFailed(now) || needsRecheck(now))) {
      if (wasOff) this.#publish(describeFailure(now));
      return;
    }
    const tell = (title: string, text: string) => this.#publish(noticeOfStop(stop, title, text));
    if (isUnlistedContract(stop.instrumentId, state)) {
      if (!stop.isToldExpired) this.#tellExpired(stop);
    } else if (!now) tell('条件单已不在柜台', '条件单已不在柜台，请核对持仓');
    else if (!isWaitingStop(now)) tell('条件单已触发', '离线期间已触发，请核对持仓和委托');
  }

  #tellExpired(stop: WaitingStop): void {
    this.#publish({ ...noticeOfStop(stop, '条件单已失效', '已下市，条件单已失效'), tone: 'warning' });
  }

  #followExecOrder(order: ExecOrder): void {
    const account = findLoggedInAccount(this.#store.getState());
    if (!account) return;
    const known = this.#storage.readAwaitedOrders(account);
    const { instrumentId, insertDate, insertTime, actionType, volume, execResult } = order;
    const key = [instrumentId, insertDate, insertTime, actionType, volume].join('|');
    const others = known.execOrders.filter((other) => other !== key);
    const reason = EXEC_FAILURES.get(execResult);
    if (reason && others.length < known.execOrders.length) {
      const title = actionType === 'ABANDON' ? '放弃行权未成功' : '行权未成功';
      const description = `${instrumentId} ${volume}手：${reason}`;
      this.#publish({ ...URGENT_NOTICE, title, description, dedupKey: `${key}|${reason}` });
    }
    this.#save(account, known, {
      ...known,
      execOrders: isPendingExecOrder(order) ? [...others, key] : others,
    });
  }

  #save(account: string, known: AwaitedOrders, next: AwaitedOrders): void {
    if (JSON.stringify(known) !== JSON.stringify(next)) this.#storage.saveAwaitedOrders(account, next);
  }
}

/** The broker's line with the account's number. */
export const findLoggedInAccount = ({ isLoggedIn, currentSiteId, account }: TradingState) =>
  isLoggedIn && account.accountId !== '-' ? `${currentSiteId}|${account.accountId}` : undefined;

/** Its contract has ended, and nobody has been told. */
const isWaitingInVain = ({ conditionalId, instrumentId, isToldExpired }: WaitingStop, state: TradingState) =>
  !isToldExpired &&
  isUnlistedContract(instrumentId, state) &&
  state.conditionalOrders.some((order) => order.conditionalId === conditionalId && isWaitingStop(order));
