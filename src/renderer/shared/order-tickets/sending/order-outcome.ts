import {
  ORDER_DECLINED,
  type OrderBatchItem,
  type OrderBatchResult,
} from '@/ctp-trading/orders/ctp-order-runtime';
import { gatewayOrderErrorMessage, isUnknownFate } from '@/ctp-trading/orders/gateway-order-errors';
import type { PlaceOrderInput } from '@/ctp-trading/requests/place-order';
import { type CtpError, toCtpError } from '@/ctp-trading/vocabulary/errors';
import type { CtpOrderEntry } from '../../trading/provider/order-entry';
import type { OrderNotice } from './order-notice';
import type { SentLeg } from './tell-of-orders';

/** Those that went out, whatever has become of them since. */
export const sentLegs = (items: OrderBatchResult<OrderBatchItem>['items']): readonly SentLeg[] =>
  items.flatMap(({ clientOrderId, input: { instrumentId } }) =>
    clientOrderId === null ? [] : { clientOrderId, instrumentId },
  );

/** An order that was not taken, or may not have been. */
interface FailedOrder {
  readonly error: CtpError;
  /** Absent when the error is about several contracts, or the caller says which order it was. */
  readonly input?: PlaceOrderInput | undefined;
}

/** How sending one or several orders ended, as far as is known. */
export type OrderOutcome =
  | {
      readonly status: 'sent';
      readonly sent: number;
      /** The gateway knew the order already, and has sent nothing. */
      readonly isReplay?: true;
    }
  | {
      /**
       * "refused": at least one was, and none is in doubt. "unknown": at least one may stand or not: never offer to
       * send it again.
       */
      readonly status: 'refused' | 'unknown';
      readonly sent: number;
      readonly failed: readonly FailedOrder[];
    };

/** Nothing has failed: the user wanted it so. */
export const isDeclined = ({ code }: Pick<CtpError, 'code'>): boolean => code === ORDER_DECLINED;

/** Sends the orders and says how it ended; never throws. */
export async function sendOrders<Item extends OrderBatchItem>(
  submitMany: (items: readonly Item[]) => Promise<OrderBatchResult<Item>>,
  items: readonly Item[],
): Promise<OrderOutcome & { readonly legs: readonly SentLeg[] }> {
  try {
    const result = await submitMany(items);
    const failed = result.items.flatMap(({ error, input }) => (error ? { error, input } : []));
    return { ...readOutcome(result.submitted, failed), legs: sentLegs(result.items) };
  } catch (failure) {
    const isMixed = new Set(items.map(({ input }) => input.instrumentId)).size > 1;
    const input = isMixed ? undefined : items[0]?.input;
    return { ...readOutcome(0, [{ error: toCtpError(failure, '下单失败'), input }]), legs: [] };
  }
}

/** The same for an order that goes out by itself. */
export async function sendOrder(
  submit: CtpOrderEntry['submit'],
  input: PlaceOrderInput,
): Promise<OrderOutcome & { readonly legs: readonly SentLeg[] }> {
  try {
    const { replayed, clientOrderId } = await submit(input);
    const legs = [{ clientOrderId, instrumentId: input.instrumentId }];
    return { status: 'sent', sent: 1, legs, ...(replayed && { isReplay: true }) };
  } catch (failure) {
    return { ...readOutcome(0, [{ error: toCtpError(failure, '未知错误') }]), legs: [] };
  }
}

function readOutcome(sent: number, failed: readonly FailedOrder[]): OrderOutcome {
  if (failed.length === 0) return { status: 'sent', sent };
  const isInDoubt = failed.some(({ error }) => isUnknownFate(error));
  return { status: isInDoubt ? 'unknown' : 'refused', sent, failed };
}

/** Why an order was not taken, in the user's words. */
export const orderErrorText = ({ code, message }: CtpError): string =>
  gatewayOrderErrorMessage(code) ?? message;

/**
 * What to tell when all went well is the caller's; the rest reads the same everywhere. It names what has failed: by then
 * the user may have gone on to another order.
 */
export function describeOutcome(
  outcome: OrderOutcome,
  success: Omit<OrderNotice, 'tone'>,
  errorText = orderErrorText,
): OrderNotice {
  if (outcome.status === 'sent') {
    if (!outcome.isReplay) return { tone: 'success', ...success };
    const { isNews: _, ...notice } = success;
    return { tone: 'info', ...notice, title: '该委托已提交过，未重复发出' };
  }
  const { status, sent, failed } = outcome;
  const inDoubt = failed.filter(({ error }) => isUnknownFate(error));
  const reason = nameFailures(
    [...new Set([...inDoubt, ...failed])].map(({ error, input }) => ({
      contract: input?.instrumentId,
      reason: errorText(error),
    })),
  );
  const description = sent > 0 ? `已提交 ${sent} 笔，其余：${reason}` : reason;
  if (status === 'unknown') return { tone: 'warning', title: '委托状态未知', description };
  if (sent === 0 && failed.every(({ error }) => isDeclined(error)))
    return { tone: 'info', title: '委托未发出' };
  return { tone: 'error', title: sent > 0 ? '部分委托未提交' : '下单失败', description };
}

/** m2609、IF2604: 资金不足, a line for each reason. */
export function nameFailures(
  failures: readonly { readonly contract: string | undefined; readonly reason: string }[],
): string {
  const byReason = new Map<string, Set<string>>();
  for (const { contract, reason } of failures) {
    const contracts = byReason.get(reason) ?? new Set();
    byReason.set(reason, contract ? contracts.add(contract) : contracts);
  }
  return [...byReason]
    .map(([reason, contracts]) => (contracts.size > 0 ? `${[...contracts].join('、')}: ${reason}` : reason))
    .join('\n');
}
