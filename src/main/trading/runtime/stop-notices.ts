import type { FeedbackNotification } from '@/bridge';
import { gatewayOrderErrorMessage } from '@/ctp-trading/orders/gateway-order-errors';
import {
  type ConditionalOrder,
  directionOfStop,
  needsRecheck,
} from '@/ctp-trading/records/conditional-order';
import { formatDirection } from '@/ctp-trading/vocabulary/directions';
import { URGENT_NOTICE } from '../feedback/trading-feedback';

/** What is left of its order changes, or ends with the day. */
export const unfilledNoticeId = ({ conditionalId }: Pick<ConditionalOrder, 'conditionalId'>) =>
  `stop-order:${conditionalId}`;

export const describeStop = ({
  instrumentId,
  side,
  volume,
}: Pick<ConditionalOrder, 'instrumentId' | 'side' | 'volume'>) =>
  `${instrumentId} ${formatDirection(directionOfStop(side))} ${volume}手`;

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
