import { ORDER_SUBMISSION_BUSY } from '@/ctp-trading/orders/ctp-order-runtime';
import type { Order } from '@/ctp-trading/records/order';
import type { CtpError } from '@/ctp-trading/vocabulary/errors';
import type { CtpOrderEntry } from '../../trading/provider/order-entry';
import type { LegOrder } from '../ticket/ticket-orders';
import { proposeCloseReplace } from './close-replace';
import { describeOutcome, orderErrorText, sendOrders } from './order-outcome';
import type { TicketEnd } from './ticket-end';

/** What locks are refused for reads differently from the same refusal of other orders. */
const LOCK_GATE_ERROR_MESSAGES: ReadonlyMap<string, string> = new Map([
  ['LOCK_UNATTRIBUTED_OPEN', '存在无法归属的历史锁仓开仓委托，已阻止本次锁仓，请先核对委托和持仓'],
  ['CLOSE_FREEZE_MIGRATION_REQUIRED', '平仓/锁仓保护尚未完成迁移校验，暂不能提交锁仓'],
  ['MIGRATION_REQUIRED', '平仓/锁仓保护尚未完成迁移校验，暂不能提交锁仓'],
]);

interface NewOrdersPort {
  readonly submitMany: CtpOrderEntry['submitMany'];
  readonly readOrders: () => readonly Order[];
}

/** Sends what a ticket shows. */
export async function submitNewOrders(
  orders: readonly LegOrder[],
  { submitMany, readOrders }: NewOrdersPort,
): Promise<TicketEnd> {
  const outcome = await sendOrders(submitMany, orders);
  const [order] = orders;
  // Lots of one position may need two orders.
  const isSingle = new Set(orders.map(({ legId }) => legId)).size === 1;
  const isLock = order?.input.operation === 'LOCK';
  const errorText = (error: CtpError) =>
    (isLock && LOCK_GATE_ERROR_MESSAGES.get(error.code)) || orderErrorText(error);
  const describe = (sent: number) => {
    const success = isSingle
      ? { title: '委托已提交', description: order?.input.instrumentId ?? '' }
      : { title: '策略委托已提交', description: `${sent} 个合约` };
    return describeOutcome({ ...outcome, sent }, { ...success, isNews: true }, errorText);
  };
  const notice = describe(outcome.sent);

  const wasBusy =
    outcome.status === 'refused' && outcome.failed.some(({ error }) => error.code === ORDER_SUBMISSION_BUSY);
  // Nothing was tried, because other orders are on their way: the ticket can be sent again as it stands.
  if (wasBusy) return { next: 'stay', fate: 'refused', notice };

  if (outcome.status === 'refused' && isSingle) {
    const heldBack = outcome.failed.flatMap(({ error, input }) =>
      input && input.offset !== 'OPEN' && error.code === 'INSUFFICIENT_CLOSE_AVAILABLE' ? input : [],
    );
    const [candidate, ...later] = heldBack.flatMap((input) => proposeCloseReplace(input, readOrders()) ?? []);
    if (candidate) {
      const isPartlySent = outcome.sent > 0;
      return { next: 'ask-to-replace', candidate: { ...candidate, later }, notice, isPartlySent };
    }
  }
  return { next: 'close', fate: outcome.status, notice, sent: { legs: outcome.legs, describe } };
}
