import type { GatewayData } from '@/gateway-protocol/message';
import type { ExecOrder } from '../exchange/exec-order';
import { dateField, sysIdField, timeField } from './order-rows';

const STATUS_TEXTS: Readonly<Record<string, string>> = {
  NO_EXEC: '未执行',
  CANCELED: '已撤销',
  OK: '执行成功',
};

export function execOrderRow(order: ExecOrder): GatewayData {
  const result = order.status === 'CANCELED' ? 'CANCELED' : (order.result ?? 'NO_EXEC');
  return {
    exec_order_sys_id: sysIdField(order.sysId),
    client_exec_order_id: order.clientExecOrderId,
    exec_order_ref: order.execOrderRef,
    front_id: order.frontId,
    session_id: order.sessionId,
    instrument_id: order.contractId,
    exchange_id: order.exchange,
    volume: order.volume,
    offset: order.offset,
    hedge_flag: order.hedgeFlag,
    action_type: order.action,
    posi_direction: order.side,
    reserve_position_flag: order.reservePositionFlag,
    close_flag: order.closeFlag,
    exec_result: result,
    submit_status: 'ACCEPTED',
    status_msg: STATUS_TEXTS[result] ?? '执行失败',
    insert_date: dateField(order.insertedAt),
    insert_time: timeField(order.insertedAt),
    cancel_time: order.canceledAt === undefined ? '' : timeField(order.canceledAt),
  };
}
