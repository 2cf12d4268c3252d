import {
  ORDER_DECLINED,
  type OrderBatchItem,
  type OrderBatchResult,
} from '@/ctp-trading/orders/ctp-order-runtime';
import { gatewayOrderErrorMessage } from '@/ctp-trading/orders/gateway-order-errors';
import { ORDER_SUBMISSION_UNKNOWN, type PlaceOrderInput } from '@/ctp-trading/requests/place-order';
import { type CtpError, toCtpError } from '@/ctp-trading/vocabulary/errors';
import type { CtpOrderEntry } from '../../trading/provider/order-entry';
import type { OrderNotice } from './order-notice';
import type { SentLeg } from './tell-of-strategy';

/** Those that went out, whatever has become of them since. */
export const sentLegs = (items: OrderBatchResult<OrderBatchItem>['items']): readonly SentLeg[] =>
  items.flatMap(({ clientOrderId, input: { instrumentId } }) =>
    clientOrderId === null ? [] : { clientOrderId, instrumentId },
  );

/** How sending one or several orders ended, as far as is known. */
export type OrderOutcome =
  | {
      readonly status: 'sent';
      readonly sent: number;
      /** The gateway knew the order already, and has sent nothing. */
      readonly isReplay?: true;
    }
  /** At least one was refused, and none is in doubt. */
  | {
      readonly status: 'refused';
      readonly sent: number;
      readonly errors: readonly CtpError[];
      /** The orders that the errors are about, one by one. */
      readonly refused: readonly PlaceOrderInput[];
    }
  /** At least one may stand or not: never offer to send it again. */
  | { readonly status: 'unknown'; readonly sent: number; readonly errors: readonly CtpError[] };

/** The counter may hold an order in spite of these. */
const UNKNOWN_FATE: ReadonlySet<string> = new Set([
  ORDER_SUBMISSION_UNKNOWN,
  'ORDER_SUBMISSION_ACK_TIMEOUT',
  'SUBMISSION_DURABILITY_UNKNOWN',
  'SUBMISSION_STATE_CONFLICT',
  'SUBMISSION_REVISION_CONFLICT',
  'SUBMISSION_DURABLE_WRITE_FAILED',
  'SUBMISSION_CORRECTION_WRITE_FAILED',
  'DURABLE_SUBMIT_HOOK_EXCEPTION',
  'CTP_API_EXCEPTION',
]);

/** Nothing has failed: the user wanted it so. */
export const isDeclined = ({ code }: Pick<CtpError, 'code'>): boolean => code === ORDER_DECLINED;

export const isUnknownFate = ({ code }: Pick<CtpError, 'code'>): boolean => UNKNOWN_FATE.has(code);

/** Sends the orders and says how it ended; never throws. */
export async function sendOrders<Item extends OrderBatchItem>(
  submitMany: (items: readonly Item[]) => Promise<OrderBatchResult<Item>>,
  items: readonly Item[],
): Promise<OrderOutcome & { readonly legs: readonly SentLeg[] }> {
  try {
    const result = await submitMany(items);
    const failed = result.items.filter(({ error }) => error);
    const outcome = readOutcome(
      result.submitted,
      failed.flatMap(({ error }) => error ?? []),
      failed.map(({ input }) => input),
    );
    return { ...outcome, legs: sentLegs(result.items) };
  } catch (failure) {
    return { ...readOutcome(0, [toCtpError(failure, '下单失败')]), legs: [] };
  }
}

/** The same for an order that goes out by itself. */
export async function sendOrder(
  submit: CtpOrderEntry['submit'],
  input: PlaceOrderInput,
): Promise<OrderOutcome> {
  try {
    const { replayed } = await submit(input);
    return { status: 'sent', sent: 1, ...(replayed && { isReplay: true }) };
  } catch (failure) {
    return readOutcome(0, [toCtpError(failure, '未知错误')]);
  }
}

function readOutcome(
  sent: number,
  errors: readonly CtpError[],
  refused: readonly PlaceOrderInput[] = [],
): OrderOutcome {
  if (errors.length === 0) return { status: 'sent', sent };
  return errors.some(isUnknownFate)
    ? { status: 'unknown', sent, errors }
    : { status: 'refused', sent, errors, refused };
}

/** Why an order was not taken, in the user's words. */
export const orderErrorText = ({ code, message }: CtpError): string =>
  gatewayOrderErrorMessage(code) ?? message;

/** What to tell when all went well is the caller's; the rest reads the same everywhere. */
export function describeOutcome(
  outcome: OrderOutcome,
  success: Omit<OrderNotice, 'tone'>,
  errorText = orderErrorText,
): OrderNotice {
  if (outcome.status === 'sent') {
    return outcome.isReplay
      ? { tone: 'info', ...success, title: '该委托已提交过，未重复发出' }
      : { tone: 'success', ...success };
  }
  const { status, sent, errors } = outcome;
  const error = errors.find(isUnknownFate) ?? errors[0];
  const reason = error ? errorText(error) : '';
  const description = sent > 0 ? `已提交 ${sent} 笔，其余：${reason}` : reason;
  if (status === 'unknown') return { tone: 'warning', title: '委托状态未知', description };
  if (sent === 0 && errors.every(isDeclined)) return { tone: 'info', title: '委托未发出' };
  return { tone: 'error', title: sent > 0 ? '部分委托未提交' : '下单失败', description };
}
