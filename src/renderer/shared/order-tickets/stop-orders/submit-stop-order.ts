import type { ConditionalOrder } from '@/ctp-trading/records/conditional-order';
import type { ConditionalOrderChange, ConditionalOrderInput } from '@/ctp-trading/requests/conditional-order';
import type { RequestOutcome } from '@/ctp-trading/requests/request-outcome';
import type { OrderNotice } from '../sending/order-notice';
import { messageOf } from '../sending/ticket-end';
import { STOP_SIDE_LABELS } from './stop-order-request';

const UNKNOWN_STOP_ORDER_TITLE = '条件单状态未知';

/**
 * Asks for a change of a stop order and says how that ended, and for which: by then the user may have gone on to another
 * one.
 */
export async function describeStopOrderRequest(
  ask: () => Promise<RequestOutcome>,
  { instrumentId, side, volume }: Pick<ConditionalOrder, 'instrumentId' | 'side' | 'volume'>,
  success: string,
  failure: Pick<OrderNotice, 'tone' | 'title'>,
): Promise<OrderNotice> {
  const stop = `${instrumentId} ${STOP_SIDE_LABELS[side]} ${volume}手`;
  try {
    const outcome = await ask();
    switch (outcome.status) {
      case 'sent':
        return { tone: 'success', title: success, description: stop, isNews: 'done' };
      case 'refused':
        return { ...failure, description: `${stop}: ${outcome.reason || '未知错误'}` };
      case 'unknown':
        return {
          tone: 'warning',
          title: UNKNOWN_STOP_ORDER_TITLE,
          description: `${stop}: ${outcome.reason}`,
        };
    }
  } catch (error) {
    return { ...failure, description: `${stop}: ${messageOf(error)}` };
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
  return conditionalId === undefined
    ? describeStopOrderRequest(() => createConditionalOrder(input), input, '条件单已预埋', {
        tone: 'error',
        title: '条件单预埋失败',
      })
    : describeStopOrderRequest(
        () => updateConditionalOrder({ ...input, conditionalId }),
        input,
        '条件单已修改',
        { tone: 'error', title: '条件单修改失败' },
      );
}
