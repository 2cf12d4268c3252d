import type { ConditionalOrderChange, ConditionalOrderInput } from '@/ctp-trading/requests/conditional-order';
import type { RequestOutcome } from '@/ctp-trading/requests/request-outcome';
import type { OrderNotice } from '../sending/order-notice';
import { messageOf } from '../sending/ticket-end';
import { STOP_SIDE_LABELS } from './stop-order-request';

const UNKNOWN_STOP_ORDER_TITLE = '条件单状态未知';

/** Asks for a change of a stop order and says how that ended. */
export async function describeStopOrderRequest(
  ask: () => Promise<RequestOutcome>,
  success: { readonly title: string; readonly description?: string },
  failure: Pick<OrderNotice, 'tone' | 'title'>,
): Promise<OrderNotice> {
  try {
    const outcome = await ask();
    switch (outcome.status) {
      case 'sent':
        return { tone: 'success', ...success };
      case 'refused':
        return { ...failure, description: outcome.reason || '未知错误' };
      case 'unknown':
        return { tone: 'warning', title: UNKNOWN_STOP_ORDER_TITLE, description: outcome.reason };
    }
  } catch (error) {
    return { ...failure, description: messageOf(error) };
  }
}

interface StopOrderPort {
  readonly createConditionalOrder: (input: ConditionalOrderInput) => Promise<RequestOutcome>;
  readonly updateConditionalOrder: (input: ConditionalOrderChange) => Promise<RequestOutcome>;
}

export function submitStopOrder(
  input: ConditionalOrderInput,
  conditionalId: string | undefined,
  { createConditionalOrder, updateConditionalOrder }: StopOrderPort,
): Promise<OrderNotice> {
  const description = `${input.instrumentId} ${STOP_SIDE_LABELS[input.side]} ${input.volume}手`;
  return conditionalId === undefined
    ? describeStopOrderRequest(
        () => createConditionalOrder(input),
        { title: '条件单已预埋', description },
        { tone: 'error', title: '条件单预埋失败' },
      )
    : describeStopOrderRequest(
        () => updateConditionalOrder({ ...input, conditionalId }),
        { title: '条件单已修改', description },
        { tone: 'error', title: '条件单修改失败' },
      );
}
