import type { GatewayData } from '@/gateway-protocol/message';
import { formatTime } from '@/shared-core/clock';
import type { Account } from '../account/account';
import type { ConditionalOrder } from '../exchange/conditional-order';

export function conditionalOrderRow(order: ConditionalOrder, account: Account): GatewayData {
  const { clientOrderId, orderSysId, triggeredAt } = order;
  const real = account.orders.find((known) => known.clientOrderId === clientOrderId);
  return {
    conditional_order_id: order.id,
    client_conditional_order_id: order.clientId,
    account_id: account.userId,
    instrument_id: order.contractId,
    exchange_id: order.exchange,
    side: order.side,
    trigger_price: order.triggerPrice,
    ...(order.priceMode ? { price_mode: order.priceMode } : { limit_price: order.limitPrice }),
    volume: order.volume,
    offset: order.offset,
    hedge_flag: order.hedgeFlag,
    time_in_force: order.timeInForce,
    enabled: order.isEnabled,
    status: order.status,
    ...(order.triggeredPrice !== undefined && { triggered_price: order.triggeredPrice }),
    ...(real && { execution_price: real.price, volume_traded: real.traded }),
    ...(clientOrderId && { client_order_id: clientOrderId, order_sys_id: orderSysId }),
    status_msg: order.errorMessage ?? '',
    error_code: order.errorCode ?? '',
    error_msg: order.errorMessage ?? '',
    recovery_recheck: order.status === 'RECOVERY_REQUIRED',
    created_at: formatTime(order.createdAt),
    updated_at: formatTime(order.updatedAt),
    triggered_at: triggeredAt === undefined ? '' : formatTime(triggeredAt),
  };
}
