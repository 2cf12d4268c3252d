import {
  type ConditionalOrder,
  hasStopFailed,
  isWaitingStop,
  needsRecheck,
  type PriceMode,
} from '@/ctp-trading/records/conditional-order';
import type { FollowedStop } from '@/ctp-trading/records/stop-order-result';

type State = Pick<
  FollowedStop,
  'status' | 'enabled' | 'errorCode' | 'errorMsg' | 'statusMsg' | 'recoveryRecheck' | 'working'
>;

interface ShownState {
  readonly label: string;
  readonly color: string;
  /** In full, for the column of details. */
  readonly detail: string;
}

/** A stop whose order was refused protects nothing any more: it never reads as sent. */
export function formatConditionalOrderStatus(order: State): ShownState {
  const { status, enabled, errorCode, errorMsg, statusMsg } = order;
  const detail = errorMsg || statusMsg;
  if (needsRecheck(order)) return { label: '待核对', color: 'text-warning', detail };
  if (hasStopFailed(order)) {
    return { label: '触发失败', color: 'text-destructive', detail: detail || (errorCode ?? '') };
  }
  if (status === 'CANCELED') return { label: '已撤销', color: 'text-muted-foreground', detail };
  if (order.working) {
    const { volume, volumeTraded } = order.working;
    const label = volumeTraded > 0 ? `成交 ${volumeTraded}/${volume}` : '未成交';
    return { label, color: 'text-warning', detail: detail || '委托仍在排队，持仓尚未平掉' };
  }
  if (!isWaitingStop(order)) return { label: '已发送', color: 'text-zent-green', detail };
  return enabled
    ? { label: '已启动', color: '', detail }
    : { label: '未启动', color: 'text-(--stop-order-idle)', detail };
}

const FOLLOW_PRICE_MODE_RANK: Readonly<Record<PriceMode, number>> = {
  opponent: 0,
  queue: 1,
  last: 2,
  mid: 3,
};

type Priced = Pick<ConditionalOrder, 'priceMode' | 'limitPrice'>;

/** Prices first, the lowest on top; then the orders that follow the market. */
export function compareConditionalOrderPrice(one: Priced, other: Priced): number {
  const rank = ({ priceMode }: Priced) => (priceMode ? FOLLOW_PRICE_MODE_RANK[priceMode] : -1);
  return rank(one) - rank(other) || (one.priceMode ? 0 : one.limitPrice - other.limitPrice);
}

/** On the clock of this machine; a text that is no time stays as it is. */
export function formatConditionalOrderTime(time: string): string {
  if (time === '') return '-';
  const moment = new Date(time);
  // The Swedish way of writing a time is the wanted one.
  return Number.isNaN(moment.getTime()) ? time : moment.toLocaleString('sv-SE');
}

/** The latest on top. */
export const newestStopsFirst = <Row extends Pick<ConditionalOrder, 'createdAt'>>(
  orders: readonly Row[],
): Row[] =>
  orders.toSorted((one, other) =>
    one.createdAt === other.createdAt ? 0 : one.createdAt < other.createdAt ? 1 : -1,
  );
