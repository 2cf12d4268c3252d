import type { FeedbackNotification } from '@/bridge';
import {
  arePositionsKnown,
  countClosable,
  findClosableLots,
  findShortage,
  toStopHedgeFlag,
} from '@/ctp-trading/orders/closable-lots';
import { isUnlistedContract } from '@/ctp-trading/orders/unlisted-contract';
import { type ConditionalOrder, isWaitingStop, stopSideOf } from '@/ctp-trading/records/conditional-order';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import { isWorkingOrderStatus } from '@/ctp-trading/vocabulary/order-status';
import { hasSplitClose } from '@/ctp-trading/vocabulary/split-close';
import { describeStop, noticeOfStop } from './stop-notices';

const CLOSES_LATER_ONES = '条件单仍在等待，会平掉以后开的同一合约';
const LEAVES_NEW_ONES = '条件单仍在等待，只平昨仓，今日新开的手数不受其保护';

/** Tells the user when the lots that a waiting stop is to close are gone, too few, or there again. */
export class StopLots {
  readonly #publishFeedback: (notification: FeedbackNotification) => void;
  /** Those that he has been told of, as they will find too few lots. */
  readonly #short = new Set<string>();
  /** Those whose notice may still be on the screen. */
  readonly #told = new Set<string>();
  /** What each waiting stop found to close. */
  #lots: ReadonlyMap<string, FoundLots> = new Map();

  constructor(publishFeedback: (notification: FeedbackNotification) => void) {
    this.#publishFeedback = publishFeedback;
  }

  reset(): void {
    this.#short.clear();
    this.#told.clear();
    this.#lots = new Map();
  }

  tellShortages(state: TradingState): void {
    for (const order of state.conditionalOrders) {
      const { conditionalId } = order;
      const closable = findShortage(order, state);
      if (closable === undefined || this.#short.has(conditionalId)) continue;
      if (isUnlistedContract(order.instrumentId, state)) continue;
      this.#short.add(conditionalId);
      const { today, earlier } = findClosableLots(state, order.instrumentId, order.side, order.hedgeFlag);
      if (today + earlier === 0) this.#tellLots(order, `当前没有持仓，${describeLaterLots(order)}`);
      else this.#tellShortage(order, closable, state);
    }
  }

  #tellShortage(order: ConditionalOrder, closable: number, state: TradingState): void {
    const action = changeToEarlierLots(order, state);
    const advice = isBeingOpened(order, state)
      ? '开仓委托全部成交前触发会被拒绝'
      : '触发时会被拒绝，请修改条件单';
    const notice = noticeOfStop(order, '条件单可平不足', `当前只有 ${closable} 手可平，${advice}`);
    this.#told.add(order.conditionalId);
    this.#publishFeedback({ ...notice, id: lotsNoticeId(order), ...(action && { action }) });
  }

  /** A stop outlives the position that it was for, and closes the next one. */
  follow(state: TradingState, isLogin: boolean): void {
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
      if (isEnough) this.#short.delete(order.conditionalId);
      // The next day may bring what a notice still says is missing.
      if (isLogin && (wasEnough || !isEnough || !this.#told.has(order.conditionalId))) continue;
      if (had.held > 0 && has.held === 0) this.#tellLots(order, `持仓已平，${describeLaterLots(order)}`);
      // The exchange takes all lots of an order or none: what is left of the position has no stop any more.
      else if (!isEnough && (wasEnough || isNewPosition)) {
        this.#tellShortage(order, has.closable, state);
      } else if (!wasEnough && isEnough) {
        if (isSameClose(had.order, order)) this.#tellLots(order, `又有 ${has.closable} 手可平，到价会平仓`);
        // The user has changed the stop, and not the market his position.
        else this.#correct(order, '条件单可平手数已足', 'success');
      }
    }
  }

  /** Its notice stays until it is closed, and is not true any more. */
  #correct(order: ConditionalOrder, title: string, tone: FeedbackNotification['tone']): void {
    if (!this.#told.delete(order.conditionalId)) return;
    this.#publishFeedback({
      type: 'notification',
      id: lotsNoticeId(order),
      corrects: true,
      suppressOnLoginRoute: true,
      title,
      description: describeStop(order),
      tone,
    });
  }

  #tellLots(order: ConditionalOrder, text: string): void {
    const { conditionalId } = order;
    this.#told.add(conditionalId);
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
}

interface FoundLots {
  readonly order: ConditionalOrder;
  readonly closable: number;
  /** How many there were at all. */
  readonly held: number;
}

/** Where today's lots have an offset of their own, a stop for earlier ones is refused them. */
const leavesNewOnes = ({ exchangeId, offset }: ConditionalOrder) =>
  hasSplitClose(exchangeId) && offset !== 'CLOSETODAY';

const describeLaterLots = (order: ConditionalOrder) =>
  leavesNewOnes(order) ? LEAVES_NEW_ONES : CLOSES_LATER_ONES;

/** Its other lots are on their way: made smaller, the stop would leave them without protection. */
const isBeingOpened = (stop: ConditionalOrder, { orders }: TradingState) =>
  !leavesNewOnes(stop) &&
  orders.some(
    ({ instrumentId, offset, direction, hedgeFlag, status }) =>
      instrumentId === stop.instrumentId &&
      offset === 'OPEN' &&
      stopSideOf(direction) !== stop.side &&
      toStopHedgeFlag(hedgeFlag) === toStopHedgeFlag(stop.hedgeFlag) &&
      isWorkingOrderStatus(status),
  );

const isSameClose = (one: ConditionalOrder, other: ConditionalOrder) =>
  one.offset === other.offset && one.volume === other.volume && one.hedgeFlag === other.hedgeFlag;

/** What was said of a stop's lots before is not true any more. */
const lotsNoticeId = ({ conditionalId }: ConditionalOrder) => `stop-lots:${conditionalId}`;

/** What was today's position yesterday takes another offset to close. */
function changeToEarlierLots(order: ConditionalOrder, state: TradingState): FeedbackNotification['action'] {
  const { conditionalId, instrumentId, exchangeId, side, hedgeFlag, offset, volume } = order;
  const { earlier } = findClosableLots(state, instrumentId, side, hedgeFlag);
  if (offset !== 'CLOSETODAY' || !hasSplitClose(exchangeId) || earlier < volume) return undefined;
  return { label: '改为平昨', commands: [], changesStop: { conditionalId, offset: 'CLOSEYESTERDAY' } };
}
