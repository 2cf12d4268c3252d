import type { FeedbackNotification } from '@/bridge';
import { countWatchedStops } from '@/ctp-trading/orders/count-watched-stops';
import { accountKey, type LoginAccount } from '@/ctp-trading/requests/session';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import { URGENT_NOTICE } from '../feedback/trading-feedback';

/** Tells the user when nobody watches his stops, and when somebody does again. */
export class UnwatchedStops {
  readonly #publishFeedback: (notification: FeedbackNotification) => void;
  /** By account, the evening on which its user has last been told. */
  readonly #unwatched = new Map<string, string>();

  constructor(publishFeedback: (notification: FeedbackNotification) => void) {
    this.#publishFeedback = publishFeedback;
  }

  /** In the evening the session comes back by itself, and then waits for somebody who confirms the statement. */
  tellUnwatched(state: TradingState, account: LoginAccount): void {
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
  tellWatched(account: LoginAccount): void {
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
}
