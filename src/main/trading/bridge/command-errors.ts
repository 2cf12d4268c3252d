import { gatewayOrderErrorMessage } from '@/ctp-trading/orders/gateway-order-errors';
import type { TradingCommand } from '@/ctp-trading/requests/trading-command';

/** Said in more detail to whoever has just placed the order. */
const PLACE_ORDER_ERRORS: ReadonlyMap<string, string> = new Map([
  ['LOCK_UNATTRIBUTED_OPEN', '存在无法归属的历史锁仓开仓委托，已阻止本次锁仓，请先核对委托和持仓'],
  ['VOLATILE_MODE_NOT_READY', '交易事实仍在重建中，暂不能提交订单'],
  ['LOCK_PLAN_STALE', '持仓或锁仓状态已变化，请刷新持仓后重新确认'],
]);

/** Why a command failed, in words for the user. */
export function describeCtpCommandError(command: TradingCommand, error: unknown): string {
  const { code, message } = (error ?? {}) as { code?: unknown; message?: unknown };
  if (command?.type === 'place-order' && code !== undefined) {
    const text = PLACE_ORDER_ERRORS.get(String(code)) ?? gatewayOrderErrorMessage(String(code));
    if (text) return text;
  }
  return typeof message === 'string' ? message : String(error);
}
