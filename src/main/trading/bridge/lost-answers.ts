import { gatewayOrderErrorMessage } from '@/ctp-trading/orders/gateway-order-errors';
import {
  ORDER_CANCEL_UNKNOWN,
  ORDER_SUBMISSION_UNKNOWN,
  type OrderSubmissionResult,
} from '@/ctp-trading/requests/place-order';
import type { RequestOutcome } from '@/ctp-trading/requests/request-outcome';
import type {
  RequestCommand,
  RequestCommandResult,
  RequestCommandType,
  TradingCommand,
} from '@/ctp-trading/requests/trading-command';

const NOT_SENT = '未发出';
const UNKNOWN = [ORDER_SUBMISSION_UNKNOWN, ORDER_CANCEL_UNKNOWN];

function refusalOf(result: OrderSubmissionResult | null | undefined): string | undefined {
  if (!result) return NOT_SENT;
  const { success, accepted, errorCode, errorMessage, errorSource } = result;
  if (success && accepted !== false) return undefined;
  // Every window hears of the exchange's own refusal, and of what became of an order in doubt.
  if (errorSource === 'report' || UNKNOWN.includes(errorCode)) return undefined;
  return gatewayOrderErrorMessage(errorCode) ?? (errorMessage || NOT_SENT);
}

/** Empty where the counter's own words have been shown already. */
const reasonOf = (outcome: RequestOutcome) => (outcome.status === 'sent' ? undefined : outcome.reason);

/** What has gone wrong, or may have; undefined when all is well. */
type ReadFailure<Type extends RequestCommandType> = (
  result: RequestCommandResult<Type>,
  command: RequestCommand<Type>,
) => string | undefined;

const name = (contract: string | undefined, failure: string | undefined) =>
  failure && `${contract}：${failure}`;

/** For what a user counts on once he has sent it: an order, another price, a stop. */
const FAILURES: { readonly [Type in RequestCommandType]?: ReadFailure<Type> } = {
  'place-order': (result, { input }) => name(input.instrumentId, refusalOf(result)),
  'place-orders': (results, { inputs }) =>
    inputs
      .flatMap(({ instrumentId }, index) => name(instrumentId, refusalOf(results?.[index])) ?? [])
      .join('\n') || undefined,
  'cancel-order': (result, { input }) => name(`${input.instrumentId} 撤单`, refusalOf(result)),
  'reprice-order': (result, { input }) => {
    const { instrumentId } = input.cancelInput;
    if (result.status === 'cancel-timeout') return name(instrumentId, '撤单结果未确认，未发送新委托');
    if (result.status === 'cancel-not-sent') return name(instrumentId, result.errorMessage || '改单未执行');
    if (result.status !== 'replacement-not-sent' && result.status !== 'replacement-unknown') return undefined;
    return name(
      instrumentId,
      `原委托已撤，新委托${result.errorMessage ? `：${result.errorMessage}` : NOT_SENT}`,
    );
  },
  'replace-close-orders': ({ phase, accepted, errorCode, errorMessage }, { input }) => {
    if (phase === 'SUBMITTED' && accepted) return undefined;
    return name(
      input.newOrder.instrumentId,
      gatewayOrderErrorMessage(errorCode) ?? (errorMessage || NOT_SENT),
    );
  },
  'create-conditional-order': (outcome, { input }) => name(`${input.instrumentId} 条件单`, reasonOf(outcome)),
  'update-conditional-order': (outcome, { input }) => name(`${input.instrumentId} 条件单`, reasonOf(outcome)),
  'set-conditional-order-enabled': (outcome, { input }) =>
    name(input.enabled ? '启动条件单' : '停止条件单', reasonOf(outcome)),
  'delete-conditional-order': (outcome) => name('删除条件单', reasonOf(outcome)),
  'place-exec-order': (outcome, { input }) => name(`${input.instrumentId} 行权申报`, reasonOf(outcome)),
  'cancel-exec-order': (outcome, { input }) => name(`${input.instrumentId} 撤销行权`, reasonOf(outcome)),
};

/** For when the window that has sent the command is gone, and can't tell its user. */
export function findLostFailure(command: TradingCommand, result: unknown): string | undefined {
  const read = FAILURES[command.type as RequestCommandType] as ReadFailure<RequestCommandType> | undefined;
  return read?.(result as never, command as never);
}
