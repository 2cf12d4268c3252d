import type { FeedbackNotification } from '@/bridge';
import {
  arePositionsKnown,
  countClosable,
  findClosableLots,
  findShortage,
} from '@/ctp-trading/orders/closable-lots';
import { countWatchedStops } from '@/ctp-trading/orders/count-watched-stops';
import { gatewayOrderErrorMessage } from '@/ctp-trading/orders/gateway-order-errors';
import { isUnlistedContract } from '@/ctp-trading/orders/unlisted-contract';
import {
  type ConditionalOrder,
  hasStopFailed,
  isWaitingStop,
  needsRecheck,
} from '@/ctp-trading/records/conditional-order';
import { type FollowedStop, findOrderOfStop, withRealOrder } from '@/ctp-trading/records/stop-order-result';
import { accountKey, type LoginAccount } from '@/ctp-trading/requests/session';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import type { TradingStore } from '@/ctp-trading/state/trading-store';
import { formatDirection } from '@/ctp-trading/vocabulary/directions';
import { isWorkingOrderStatus } from '@/ctp-trading/vocabulary/order-status';
import { hasSplitClose } from '@/ctp-trading/vocabulary/split-close';
import { URGENT_NOTICE } from '../feedback/trading-feedback';

interface WatchedLogin {
  /** Nobody sits before it. */
  readonly isUnattended: boolean;
  readonly account: LoginAccount | undefined;
}

/** An order of a stop that has found nobody by then leaves the position open. */
const FILL_MS = 5_000;
const CLOSES_LATER_ONES = '条件单仍在等待，会平掉以后开的同一合约';

/**
 * Tells the user of a stop order that could not be carried out, also when that happened while the session was away:
 * he counts on it, and need not have its list on the screen.
 */
export class StopOrderWatch {
  readonly #publishFeedback: (notification: FeedbackNotification) => void;
  /** Those that he counts on. They outlive a lost session, as they do at the gateway. */
  readonly #trusted = new Set<string>();
  /** Those that he has been told of, as they will find too few lots. */
  readonly #short = new Set<string>();
  /** What each waiting stop found to close. */
  #lots: ReadonlyMap<string, FoundLots> = new Map();
  /** Those whose order is waited for, or has been told of. */
  readonly #fills = new Map<string, ReturnType<typeof setTimeout> | undefined>();
  /** By account, the evening on which its user has last been told that nobody watches his stops. */
  readonly #unwatched = new Map<string, string>();
  readonly #store: TradingStore;
  readonly #unsubscribe: () => void;

  constructor(
    store: TradingStore,
    publishFeedback: (notification: FeedbackNotification) => void,
    login: WatchedLogin,
  ) {
    this.#publishFeedback = publishFeedback;
    this.#store = store;
    this.#unsubscribe = store.subscribe((state, patch) => {
      if (login.account && patch.settlement && login.isUnattended) this.#tellUnwatched(state, login.account);
      if (login.account && patch.isLoggedIn) this.#tellWatched(login.account);
      if (patch.positions || patch.conditionalOrders || patch.isInitializing === false) {
        // What a login brings is no change: another day may have begun.
        this.#followLots(state, patch.isInitializing === false);
      }
      const { conditionalOrders, orders, isInitializing } = state;
      const isNews = patch.conditionalOrders || patch.orders || patch.isInitializing === false;
      // Until the login is complete, the orders that they have sent may be missing.
      if (!isNews || isInitializing) return;
      for (const order of conditionalOrders) this.#take(withRealOrder(order, orders));
      // A login or another day begins: what was today's position yesterday takes another offset to close.
      if (patch.isInitializing === false) this.#tellShortages(state);
    });
  }

  /** The user leaves the session, and with it all that belongs to it. */
  reset(): void {
    this.#trusted.clear();
    this.#short.clear();
    this.#lots = new Map();
    this.#stopWaiting();
  }

  dispose(): void {
    this.#unsubscribe();
    this.#stopWaiting();
  }

  #stopWaiting(): void {
    for (const timer of this.#fills.values()) clearTimeout(timer);
    this.#fills.clear();
  }

  /** In the evening the session comes back by itself, and then waits for somebody who confirms the statement. */
  #tellUnwatched(state: TradingState, account: LoginAccount): void {
    const { settlement, tradingDay } = state;
    const count = countWatchedStops(state);
    const id = accountKey(account);
    if (!settlement.visible || settlement.confirmed || count === 0 || this.#unwatched.get(id) === tradingDay)
      return;
    this.#unwatched.set(id, tradingDay);
    this.#publishFeedback({
      ...URGENT_NOTICE,
      id: `unwatched-stops:${id}`,
      title: '条件单暂不监控',
      description: `${account.userId}：结算单未确认，${count} 个条件单暂不监控`,
    });
  }

  /** Another account's login changes nothing of that. */
  #tellWatched(account: LoginAccount): void {
    const id = accountKey(account);
    if (!this.#unwatched.delete(id)) return;
    this.#publishFeedback({
      type: 'notification',
      id: `unwatched-stops:${id}`,
      title: '条件单已恢复监控',
      description: `${account.userId}：结算单已确认`,
      tone: 'success',
    });
  }

  #tellShortages(state: TradingState): void {
    for (const order of state.conditionalOrders) {
      const { conditionalId } = order;
      const closable = findShortage(order, state);
      if (closable === undefined || this.#short.has(conditionalId)) continue;
      if (isUnlistedContract(order.instrumentId, state)) continue;
      this.#short.add(conditionalId);
      const { today, earlier } = findClosableLots(state, order.instrumentId, order.side, order.hedgeFlag);
      if (today + earlier === 0) this.#tellLots(order, `当前没有持仓，${CLOSES_LATER_ONES}`);
      else this.#tellShortage(order, closable, changeToEarlierLots(order, state));
    }
  }

  #tellShortage(order: ConditionalOrder, closable: number, action?: FeedbackNotification['action']): void {
    const notice = noticeOfStop(
      order,
      '条件单可平不足',
      `当前只有 ${closable} 手可平，触发时会被拒绝，请修改条件单`,
    );
    this.#publishFeedback({ ...notice, id: lotsNoticeId(order), ...(action && { action }) });
  }

  /** A stop outlives the position that it was for, and closes the next one. */
  #followLots(state: TradingState, isLogin: boolean): void {
    if (!arePositionsKnown(state)) return;
    const before = this.#lots;
    const waiting = state.conditionalOrders.filter(
      (order) => order.enabled && isWaitingStop(order) && !isUnlistedContract(order.instrumentId, state),
    );
    this.#lots = new Map(
      waiting.flatMap((order) => {
        const { instrumentId, side, hedgeFlag } = order;
        const lots = findClosableLots(state, instrumentId, side, hedgeFlag);
        const closable = countClosable(order, lots);
        if (closable === undefined) return [];
        const found = { order, closable, held: lots.today + lots.earlier };
        return [[order.conditionalId, found] as const];
      }),
    );
    if (isLogin) return;
    for (const order of waiting) {
      const [had, has] = [before, this.#lots].map((lots) => lots.get(order.conditionalId));
      if (!had || !has) continue;
      const wasEnough = had.closable >= had.order.volume;
      const isEnough = has.closable >= order.volume;
      if (isEnough) this.#short.delete(order.conditionalId);
      if (had.held > 0 && has.held === 0) this.#tellLots(order, `持仓已平，${CLOSES_LATER_ONES}`);
      // The exchange takes all lots of an order or none: what is left of the position has no stop any more.
      else if (wasEnough && !isEnough) {
        this.#tellShortage(order, has.closable, changeToEarlierLots(order, state));
      } else if (!wasEnough && isEnough) {
        if (isSameClose(had.order, order)) this.#tellLots(order, `又有 ${has.closable} 手可平，到价会平仓`);
        else this.#tellRepaired(order);
      }
    }
  }

  /** The user has changed the stop, and not the market his position. */
  #tellRepaired(order: ConditionalOrder): void {
    this.#publishFeedback({
      type: 'notification',
      id: lotsNoticeId(order),
      title: '条件单可平手数已足',
      description: describeStop(order),
      tone: 'success',
    });
  }

  #tellLots(order: ConditionalOrder, text: string): void {
    const { conditionalId } = order;
    this.#publishFeedback({
      ...noticeOfStop(order, '条件单仍在等待', text),
      id: lotsNoticeId(order),
      tone: 'warning',
      action: {
        label: '删除条件单',
        commands: [{ type: 'delete-conditional-order', input: { conditionalId } }],
      },
    });
  }

  /** To the gateway the stop is done; the position is still open. */
  #tellUnfilled(conditionalId: string): void {
    const { conditionalOrders, orders } = this.#store.getState();
    const stop = conditionalOrders.find((known) => known.conditionalId === conditionalId);
    const order = stop && findOrderOfStop(stop, orders);
    if (!stop || !order || !isWorkingOrderStatus(order.status)) return;
    const left = order.volume - order.volumeTraded;
    const text = `委托 ${order.orderSysId} 尚有 ${left} 手未成交`;
    this.#publishFeedback({
      ...noticeOfStop(stop, '条件单已触发但未成交', text),
      id: unfilledNoticeId(stop),
      tone: 'warning',
    });
  }

  #take(order: FollowedStop): void {
    const { conditionalId } = order;
    if (order.working && !this.#fills.has(conditionalId)) {
      // What had been sent before anybody watched is told of elsewhere.
      const isWatched = this.#trusted.has(conditionalId);
      const timer = isWatched ? setTimeout(() => this.#tellUnfilled(conditionalId), FILL_MS) : undefined;
      this.#fills.set(conditionalId, timer);
    }
    if (!needsRecheck(order) && !hasStopFailed(order)) this.#trusted.add(conditionalId);
    else if (this.#trusted.delete(conditionalId)) this.#publishFeedback(describeFailure(order));
  }
}

interface FoundLots {
  readonly order: ConditionalOrder;
  readonly closable: number;
  /** How many there were at all. */
  readonly held: number;
}

const isSameClose = (one: ConditionalOrder, other: ConditionalOrder) =>
  one.offset === other.offset && one.volume === other.volume && one.hedgeFlag === other.hedgeFlag;

/** What was said of a stop's lots before is not true any more. */
const lotsNoticeId = ({ conditionalId }: ConditionalOrder) => `stop-lots:${conditionalId}`;

/** What is left of its order changes, or ends with the day. */
export const unfilledNoticeId = ({ conditionalId }: Pick<ConditionalOrder, 'conditionalId'>) =>
  `stop-order:${conditionalId}`;

/** What was today's position yesterday takes another offset to close. */
function changeToEarlierLots(order: ConditionalOrder, state: TradingState): FeedbackNotification['action'] {
  const { conditionalId, instrumentId, exchangeId, side, hedgeFlag, offset, volume } = order;
  const { earlier } = findClosableLots(state, instrumentId, side, hedgeFlag);
  if (offset !== 'CLOSETODAY' || !hasSplitClose(exchangeId) || earlier < volume) return undefined;
  return { label: '改为平昨', commands: [], changesStop: { conditionalId, offset: 'CLOSEYESTERDAY' } };
}

const describeStop = ({
  instrumentId,
  side,
  volume,
}: Pick<ConditionalOrder, 'instrumentId' | 'side' | 'volume'>) =>
  `${instrumentId} ${formatDirection(side === 'BUY_STP' ? 'LONG' : 'SHORT')} ${volume}手`;

/** Of two stops that wait for the same position each is told of, though they read alike. */
export function noticeOfStop(
  stop: Pick<ConditionalOrder, 'conditionalId' | 'instrumentId' | 'side' | 'volume'>,
  title: string,
  text: string,
): FeedbackNotification {
  const description = `${describeStop(stop)}：${text}`;
  return { ...URGENT_NOTICE, title, description, dedupKey: `${stop.conditionalId}|${description}` };
}

export function describeFailure(order: ConditionalOrder): FeedbackNotification {
  const { errorMsg, statusMsg, errorCode } = order;
  const isUnknown = needsRecheck(order);
  const reason = isUnknown
    ? '断线时正在报单，请先核对真实委托'
    : errorMsg || statusMsg || gatewayOrderErrorMessage(errorCode) || errorCode || '未知错误';
  const title = isUnknown ? '条件单状态未知' : '条件单触发失败';
  return noticeOfStop(order, title, reason);
}
