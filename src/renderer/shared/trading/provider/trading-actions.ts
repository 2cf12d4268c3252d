import type {
  CancelOrderInput,
  ReplaceCloseOrdersInput,
  RepriceOrderInput,
} from '@/ctp-trading/requests/change-order';
import type {
  ConditionalOrderChange,
  ConditionalOrderRef,
  ConditionalOrderSwitch,
} from '@/ctp-trading/requests/conditional-order';
import { ORDER_CANCEL_UNKNOWN } from '@/ctp-trading/requests/place-order';
import type { CtpSessionRuntime } from '../state/ctp-session-runtime';
import { appendRuntimeLog } from '../state/runtime-log';
import type { CtpCommandTransport } from '../transports/command-transport';
import type { CtpQueryTransport } from '../transports/query-transport';

export type CtpTradingActions = ReturnType<typeof createTradingActions>;

export type CancelOutcome =
  | { readonly status: 'sent' }
  /** The order works on; without a reason the user has declined. */
  | { readonly status: 'not-sent'; readonly reason: string }
  /** The cancel may have reached the counter. */
  | { readonly status: 'unknown' };

interface ActionTransports {
  readonly sessionRuntime: CtpSessionRuntime;
  readonly commands: CtpCommandTransport;
  readonly queries: CtpQueryTransport;
}

/** Everything that a component may ask of trading, except placing orders; what changes orders is noted. */
export function createTradingActions({ sessionRuntime, commands, queries }: ActionTransports) {
  return {
    ...queries,
    ...commands,
    connect: (host: string, port: number) => sessionRuntime.connect(host, port),
    login: (userId: string, password: string, siteId: string, startMd?: boolean) =>
      sessionRuntime.login(userId, password, siteId, startMd),
    logout: () => sessionRuntime.logout(),

    async cancelOrder(input: CancelOrderInput): Promise<CancelOutcome> {
      const result = await commands.cancelOrder(input);
      const isUnknown = result?.errorCode === ORDER_CANCEL_UNKNOWN;
      if (!result?.success && !isUnknown) return { status: 'not-sent', reason: result?.errorMessage ?? '' };
      const order = input.instrumentId || input.orderSysId || input.orderId || '未知委托';
      appendRuntimeLog('撤单', `${order} 撤单`, 'warning');
      return { status: isUnknown ? 'unknown' : 'sent' };
    },
    cancelAllOrders() {
      appendRuntimeLog('撤单', '全部可撤委托', 'warning');
      commands.cancelAllOrders();
    },
    repriceOrder(input: RepriceOrderInput) {
      appendRuntimeLog('改价', `${input.cancelInput.instrumentId ?? ''} 改价至 ${input.newPrice}`);
      return commands.repriceOrder(input);
    },
    replaceCloseOrders(input: ReplaceCloseOrdersInput) {
      const { instrumentId, volume } = input.newOrder;
      appendRuntimeLog('改价', `${instrumentId} 重挂 ${volume} 手`, 'warning');
      return commands.replaceCloseOrders(input);
    },

    updateConditionalOrder(input: ConditionalOrderChange) {
      appendRuntimeLog('修改条件单', `条件单 ${input.conditionalId}`);
      return commands.updateConditionalOrder(input);
    },
    cancelConditionalOrder(input: ConditionalOrderRef) {
      appendRuntimeLog('撤单', `条件单 ${input.conditionalId}`, 'warning');
      return commands.cancelConditionalOrder(input);
    },
    setConditionalOrderEnabled(input: ConditionalOrderSwitch) {
      appendRuntimeLog(input.enabled ? '启动条件单' : '停止条件单', `条件单 ${input.conditionalId}`);
      return commands.setConditionalOrderEnabled(input);
    },
    deleteConditionalOrder(input: ConditionalOrderRef) {
      appendRuntimeLog('删除条件单', `条件单 ${input.conditionalId}`, 'warning');
      return commands.deleteConditionalOrder(input);
    },
    deleteAllConditionalOrders() {
      appendRuntimeLog('删除条件单', '全部条件单', 'warning');
      return commands.deleteAllConditionalOrders();
    },
    cancelAllConditionalOrders() {
      appendRuntimeLog('撤单', '全部等待中的条件单', 'warning');
      return commands.cancelAllConditionalOrders();
    },
  };
}
