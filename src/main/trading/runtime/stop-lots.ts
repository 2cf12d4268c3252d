import type { FeedbackNotification } from '@/bridge';
import {
  arePositionsKnown,
  countClosable,
  findClosableLots,
  findShortage,
} from '@/ctp-trading/orders/closable-lots';
import { isUnlistedContract } from '@/ctp-trading/orders/unlisted-contract';
import { type ConditionalOrder, isWaitingStop } from '@/ctp-trading/records/conditional-order';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import type { TradingStore } from '@/ctp-trading/state/trading-store';
import { findLoggedInAccount } from './awaited-orders';
import { describeStop, noticeOfStop } from './stop-notices';
import { describeShortage, isBeingOpened, leavesNewOnes } from './stop-shortage';

const CLOSES_LATER_ONES = '会平掉以后开的同一合约';
const LEAVES_NEW_ONES = '只平昨仓，今日新开的手数不受其保护';

/** After an order has ended, the positions that come of it are asked for. */
const POSITIONS_MS = 3_000;

/** Tells the user when the lots that a waiting stop is to close are gone, too few, or there again. */
export class StopLots {
  readonly #store: TradingStore;
  readonly #publishFeedback: (notification: FeedbackNotification) => void;
  /** Those that he has been told of, as they will find too few lots: a break of the session is no news. */
  readonly #short = new Set<string>();
  /** What the notices say that may still be on the screen. */
  readonly #told = new Map<string, string>();
  /** Those told to wait for an order that opens their lots; with a timer once that has ended. */
  readonly #awaiting = new Map<string, ReturnType<typeof setTimeout> | undefined>();
  #account: string | undefined;
  /** What each of its waiting stops found to close. */
  #lots: ReadonlyMap<string, FoundLots> = new Map();

  constructor(store: TradingStore, publishFeedback: (notification: FeedbackNotification) => void) {
    this.#store = store;
    this.#publishFeedback = publishFeedback;
  }

  /** The notices stand while nobody is logged in, and the next login of their account may bring what they miss. */
  reset(): void {
    this.#short.clear();
    for (const conditionalId of this.#awaiting.keys()) this.#stopAwaiting(conditionalId);
  }

  tellShortages(state: TradingState): void {
    for (const order of state.conditionalOrders) {
      const { conditionalId } = order;
      const closable = findShortage(order, state);
      if (closable === undefined || this.#short.has(conditionalId)) continue;
      if (isUnlistedContract(order.instrumentId, state)) continue;
      const { today, earlier } = findClosableLots(state, order.instrumentId, order.side, order.hedgeFlag);
      if (today + earlier === 0) this.#tellNoPosition(order, '当前没有持仓');
      else this.#tellShortage(order, closable, state);
    }
  }

  #tellShortage(
    order: ConditionalOrder,
    closable: number,
    state: TradingState,
    more: Partial<FeedbackNotification> = {},
  ): void {
    const { conditionalId } = order;
    const notice = describeShortage(order, closable, state);
    this.#short.add(conditionalId);
    this.#stopAwaiting(conditionalId);
    if (isBeingOpened(order, state)) this.#awaiting.set(conditionalId, undefined);
    this.#told.set(conditionalId, notice.description);
    this.#publishFeedback({ ...notice, id: lotsNoticeId(order), ...more });
  }

  /** Its notice stays until it is closed, while the lots go on changing. */
  #updateShortage({ order, closable }: FoundLots, state: TradingState): void {
    const told = this.#told.get(order.conditionalId);
    if (told === undefined || told === describeShortage(order, closable, state).description) return;
    if (this.#awaiting.has(order.conditionalId) && !isBeingOpened(order, state)) return;
    this.#tellShortage(order, closable, state, { corrects: true, sound: undefined });
  }

  /** Whoever waits for an order to open the missing lots must hear when it has ended without them, or is too small. */
  followOrders(state: TradingState): void {
    // A lost session takes its list along: that says nothing about them.
    if (!state.isLoggedIn) return;
    for (const [conditionalId, timer] of this.#awaiting) {
      const stop = this.#lots.get(conditionalId)?.order;
      if (timer || !stop || isBeingOpened(stop, state)) continue;
      this.#awaiting.set(
        conditionalId,
        setTimeout(() => this.#tellOpened(conditionalId), POSITIONS_MS),
      );
    }
  }

  #tellOpened(conditionalId: string): void {
    this.#awaiting.set(conditionalId, undefined);
    const found = this.#lots.get(conditionalId);
    const state = this.#store.getState();
    if (found && arePositionsKnown(state)) this.#tellShortage(found.order, found.closable, state);
  }

  #stopAwaiting(conditionalId: string): void {
    clearTimeout(this.#awaiting.get(conditionalId));
    this.#awaiting.delete(conditionalId);
  }

  /** A stop outlives the position that it was for, and closes the next one. */
  follow(state: TradingState, isLogin: boolean): void {
    if (!arePositionsKnown(state)) return;
    const account = findLoggedInAccount(state);
    if (account !== this.#account) {
      this.#account = account;
      this.#told.clear();
      this.#lots = new Map();
    }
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
    for (const [conditionalId, { order }] of before) {
      if (this.#lots.has(conditionalId)) continue;
      this.#short.delete(conditionalId);
      this.#correct(order, '条件单已不再等待', 'info');
    }
    for (const order of waiting) {
      const [had, has] = [before, this.#lots].map((lots) => lots.get(order.conditionalId));
      if (!had || !has) continue;
      const wasEnough = had.closable >= had.order.volume;
      const isEnough = has.closable >= order.volume;
      const isNewPosition = had.held === 0 && has.held > 0;
      const hasChanged = had.closable !== has.closable || had.held !== has.held;
      // What has changed while the session was away is told after this.
      if (isEnough || (isLogin && hasChanged)) this.#short.delete(order.conditionalId);
      // The next day may bring what a notice still says is missing.
      if (isLogin && (wasEnough || !isEnough || !this.#told.has(order.conditionalId))) continue;
      if (had.held > 0 && has.held === 0) this.#tellNoPosition(order, '持仓已平');
      // The exchange takes all lots of an order or none: what is left of the position has no stop any more.
      else if (!isEnough && has.held > 0) {
        if (wasEnough || isNewPosition) this.#tellShortage(order, has.closable, state);
        else this.#updateShortage(has, state);
      } else if (!wasEnough && isEnough) {
        if (isSameClose(had.order, order)) this.#tellLots(order, `又有 ${has.closable} 手可平，到价会平仓`);
        // The user has changed the stop, and not the market his position.
        else this.#correct(order, '条件单可平手数已足', 'success');
      }
    }
  }

  /** Its notice stays until it is closed, and is not true any more. */
  #correct(order: ConditionalOrder, title: string, tone: FeedbackNotification['tone']): void {
    this.#stopAwaiting(order.conditionalId);
    if (!this.#told.delete(order.conditionalId)) return;
    this.#publishFeedback({
      type: 'notification',
      id: lotsNoticeId(order),
      corrects: true,
      suppressOnLoginRoute: true,
      title,
      description: describeStop(order),
      // Another stop may read alike.
      dedupKey: `${order.conditionalId}|${title}`,
      tone,
    });
  }

  #tellNoPosition(order: ConditionalOrder, text: string): void {
    this.#short.add(order.conditionalId);
    this.#tellLots(order, `${text}，${describeLaterLots(order)}`);
  }

  #tellLots(order: ConditionalOrder, text: string): void {
    const { conditionalId } = order;
    const notice = noticeOfStop(order, '条件单仍在等待', text);
    this.#stopAwaiting(conditionalId);
    this.#told.set(conditionalId, notice.description);
    this.#publishFeedback({
      ...notice,
      id: lotsNoticeId(order),
      tone: 'warning',
      action: {
        label: '删除条件单',
        commands: [{ type: 'delete-conditional-order', input: { conditionalId } }],
      },
    });
  }
}

interface FoundLots {
  readonly order: ConditionalOrder;
  readonly closable: number;
  /** How many there were at all. */
  readonly held: number;
}

const describeLaterLots = (order: ConditionalOrder) =>
  leavesNewOnes(order) ? LEAVES_NEW_ONES : CLOSES_LATER_ONES;

const isSameClose = (one: ConditionalOrder, other: ConditionalOrder) =>
  one.offset === other.offset && one.volume === other.volume && one.hedgeFlag === other.hedgeFlag;

/** What was said of a stop's lots before is not true any more. */
const lotsNoticeId = ({ conditionalId }: ConditionalOrder) => `stop-lots:${conditionalId}`;
