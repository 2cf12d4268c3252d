import type { ConditionalOrder, ConditionalOrderSide } from '@/ctp-trading/records/conditional-order';
import { hasLiveQuotes } from '@/ctp-trading/records/session-health';
import type { Offset } from '@/ctp-trading/vocabulary/offsets';
import type { OpenCloseMode } from '../ticket/order-options';

/**
 * What the stop order dialog is opened with. The contract stays that of this moment: whatever the widget behind the
 * dialog shows by the time it is confirmed, the trigger price belongs to this one.
 */
export interface StopOrderRequest
  extends Pick<
    ConditionalOrder,
    'instrumentId' | 'exchangeId' | 'triggerPrice' | 'volume' | 'hedgeFlag' | 'timeInForce' | 'priceMode'
  > {
  /** Another one for each opening: the form begins anew. */
  readonly id: string;
  readonly productClass: string;
  readonly tick: number;
  readonly side: ConditionalOrderSide;
  readonly offset: Offset | OpenCloseMode;
  /** Of the order that is changed; a new one is made without. */
  readonly conditionalId?: string;
  /** Nobody watches the price for it until the user starts it again. */
  readonly isPaused?: boolean;
  readonly limitPrice?: number;
  /** Instead of the usual one */
  readonly title?: string;
  /** The order protects a position and never opens one. */
  readonly closeOnlyOffsets?: boolean;
  /** The order always holds for the day. */
  readonly lockTimeInForce?: boolean;
}

export const STOP_SIDE_LABELS: Readonly<Record<ConditionalOrderSide, string>> = {
  BUY_STP: '突破条件买入',
  SELL_STP: '跌破条件卖出',
};

/** Watched from now on, the order would go out at once. */
export const isTriggerReached = (
  { side, triggerPrice }: Pick<ConditionalOrder, 'side' | 'triggerPrice'>,
  last: number | undefined,
): boolean => last !== undefined && (side === 'BUY_STP' ? last >= triggerPrice : last <= triggerPrice);

/** Why nobody can tell whether the order would go out at once. A market that is closed is no reason: it stands still. */
export function describeTriggerDoubt(
  link: Parameters<typeof hasLiveQuotes>[0],
  last: number | undefined,
  deed: '启动' | '提交',
): string | undefined {
  const reason = !hasLiveQuotes(link) ? '行情已中断' : last === undefined ? '暂无最新价' : undefined;
  return reason && `${reason}，无法判断是否已到触发价，${deed}后可能立即报单`;
}
