import { formatExecOrderDescription } from '@/ctp-trading/orders/exec-order-description';
import type { ExecOrder } from '@/ctp-trading/records/exec-order';
import type {
  CancelExecOrderInput,
  ExecOrderOutcome,
  PlaceExecOrderInput,
} from '@/ctp-trading/requests/exec-order';
import type { OrderNotice } from '../../../shared/order-tickets/sending/order-notice';

const wordOf = ({ actionType }: Pick<ExecOrder, 'actionType'>) =>
  actionType === 'ABANDON' ? '弃权' : '行权';

const messageOf = (error: unknown, fallback: string) => (error instanceof Error && error.message) || fallback;

type Place = (input: PlaceExecOrderInput) => Promise<ExecOrderOutcome>;
type Cancel = (input: CancelExecOrderInput) => Promise<ExecOrderOutcome>;

/** Declares an exercise and says how that went; nothing where the counter's refusal has been shown already. */
export async function placeExecOrderAndDescribe(
  place: Place,
  input: PlaceExecOrderInput,
): Promise<OrderNotice | undefined> {
  const word = wordOf(input);
  const named = (reason: string) => `${input.instrumentId}: ${reason}`;
  const failure = (reason: string) =>
    ({ tone: 'error', title: `${word}下单失败`, description: named(reason) }) satisfies OrderNotice;
  try {
    const outcome = await place(input);
    switch (outcome.status) {
      case 'sent': {
        const description = formatExecOrderDescription(input, '未执行');
        return { tone: 'success', title: `${word}下单成功`, description };
      }
      case 'refused':
        return outcome.reason ? failure(outcome.reason) : undefined;
      case 'unknown':
        return { tone: 'warning', title: `${word}申报状态未知`, description: named(outcome.reason) };
    }
  } catch (error) {
    return failure(messageOf(error, '未知错误'));
  }
}

/** The cancel carries the exchange's number with its blanks. */
const cancelInputOf = (order: ExecOrder): CancelExecOrderInput => ({
  clientExecOrderId: order.clientExecOrderId,
  instrumentId: order.instrumentId,
  exchangeId: order.exchangeId,
  execOrderRef: order.execOrderRef,
  execOrderSysId: order.execOrderSysIdRaw || order.execOrderSysId,
  frontId: order.frontId,
  sessionId: order.sessionId,
});

/** Withdraws a declaration and says how that went. Whether it is gone tells the list. */
export async function cancelExecOrderAndDescribe(cancel: Cancel, order: ExecOrder): Promise<OrderNotice> {
  const word = wordOf(order);
  const named = (reason: string) => `${order.instrumentId}: ${reason}`;
  const failure = (reason: string) =>
    ({ tone: 'error', title: `${word}撤单失败`, description: named(reason) }) satisfies OrderNotice;
  try {
    const outcome = await cancel(cancelInputOf(order));
    switch (outcome.status) {
      case 'sent': {
        const description = formatExecOrderDescription(order, '已提交撤单');
        return { tone: 'success', title: `${word}撤单已提交`, description };
      }
      case 'refused':
        return failure(outcome.reason || '请求未被接受');
      case 'unknown':
        return { tone: 'warning', title: `${word}撤单状态未知`, description: named(outcome.reason) };
    }
  } catch (error) {
    return failure(messageOf(error, '请求未被接受'));
  }
}
