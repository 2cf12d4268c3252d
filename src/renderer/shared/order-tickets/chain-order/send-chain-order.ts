import { ORDER_SUBMISSION_BUSY, type OrderBatchResult } from '@/ctp-trading/orders/ctp-order-runtime';
import { isUnknownFate } from '@/ctp-trading/orders/gateway-order-errors';
import { type CtpError, toCtpError } from '@/ctp-trading/vocabulary/errors';
import type { CtpOrderEntry } from '../../trading/provider/order-entry';
import type { OrderNotice } from '../sending/order-notice';
import { isDeclined, orderErrorText, sentLegs } from '../sending/order-outcome';
import type { DescribeSent, SentLeg } from '../sending/tell-of-orders';
import { UNKNOWN_ORDER_TITLE } from '../sending/ticket-end';
import type { LegOrder } from '../ticket/ticket-orders';

const FAILED = '下单失败';
const MOST_LINES = 3;

interface SentChainOrder {
  readonly describe: DescribeSent;
  readonly legs: readonly SentLeg[];
  /** Nothing was tried, because other orders are on their way: the ticket can be sent again. */
  readonly wasBusy?: true;
}

/** Sends the legs together, and says which of them were not taken. */
export async function sendChainOrder(
  orders: readonly LegOrder[],
  submitMany: CtpOrderEntry['submitMany'],
): Promise<SentChainOrder> {
  try {
    const result = await submitMany(orders);
    const describe = (submitted: number) => describeBatch({ ...result, submitted });
    return { describe, legs: sentLegs(result.items) };
  } catch (failure) {
    const error = toCtpError(failure, FAILED);
    const notice = { ...describeFailure([error], 0), description: orderErrorText(error) };
    return {
      describe: () => notice,
      legs: [],
      ...(error.code === ORDER_SUBMISSION_BUSY && { wasBusy: true }),
    };
  }
}

function describeBatch({ items, submitted }: OrderBatchResult<LegOrder>): OrderNotice {
  if (submitted === 0 && items.every(({ error }) => error && isDeclined(error))) {
    return { tone: 'info', title: '委托未发出' };
  }
  const failed = items.flatMap(({ input, error }) => (error ? { input, error } : []));
  if (failed.length === 0) {
    const sent = { tone: 'success', isNews: true } as const;
    return items.length > 1
      ? { ...sent, title: '策略委托已提交', description: `${submitted} 个合约` }
      : { ...sent, title: '委托已提交', description: items[0]?.input.instrumentId ?? '' };
  }
  // Those that may stand are what the trader has to look after first.
  const byDoubt = failed.toSorted((a, b) => Number(isUnknownFate(b.error)) - Number(isUnknownFate(a.error)));
  const lines = byDoubt
    .slice(0, MOST_LINES)
    .map(({ input, error }) => orderFailureLine(input.instrumentId, error));
  return {
    ...describeFailure(
      failed.map(({ error }) => error),
      submitted,
    ),
    description: [submitted > 0 ? `已提交 ${submitted} 个合约。` : [], lines].flat().join('\n'),
  };
}

function describeFailure(errors: readonly CtpError[], submitted: number): Omit<OrderNotice, 'description'> {
  if (errors.some(isUnknownFate)) return { tone: 'warning', title: UNKNOWN_ORDER_TITLE };
  return { tone: 'error', title: submitted > 0 ? '策略委托部分失败' : FAILED };
}

/** Which contract, and why; not twice when the reason names it already. */
export function orderFailureLine(contract: string, error: CtpError): string {
  const reason = orderErrorText(error).trim() || FAILED;
  const instrumentId = contract.trim();
  const isNamed = reason.toUpperCase().includes(instrumentId.toUpperCase());
  return isNamed ? reason : `${instrumentId}: ${reason}`;
}
