import type { ExecOrder } from '@/ctp-trading/records/exec-order';
import { routeIdentity } from '@/ctp-trading/records/order-route';
import { DEFAULT_HEDGE_FLAG } from '@/ctp-trading/records/position';
import type { ExecOrderErrorDetail } from '@/ctp-trading/requests/exec-order';
import { normalizeOffset } from '@/ctp-trading/vocabulary/offsets';
import type { GatewayData } from '@/gateway-protocol/message';
import { readNumber, readPlainNumber, readText } from '@/gateway-protocol/read-values';
import { isRecord } from '@/shared-core/records';
import { readRawSysId } from './map-orders';

/** Null for a frame that names no exercise order. Fails on an unknown offset. */
export function mapExecOrder(data: GatewayData): ExecOrder | null {
  const instrumentId = readText(data.instrument_id);
  const execOrderSysIdRaw = readRawSysId(data.exec_order_sys_id);
  const execOrderSysId = execOrderSysIdRaw.trim();
  const clientExecOrderId = readText(data.client_exec_order_id);
  const execOrderRef = readText(data.exec_order_ref);
  const frontId = readNumber(data.front_id);
  const sessionId = readNumber(data.session_id);
  const execOrderId = execOrderSysId || routeIdentity(frontId, sessionId, execOrderRef || clientExecOrderId);
  if (!instrumentId || !execOrderId) return null;
  return {
    execOrderId,
    clientExecOrderId,
    execOrderRef,
    execOrderSysId,
    execOrderSysIdRaw,
    frontId,
    sessionId,
    instrumentId,
    exchangeId: readText(data.exchange_id),
    volume: readNumber(data.volume),
    offset: normalizeOffset(data.offset),
    hedgeFlag: readText(data.hedge_flag) || DEFAULT_HEDGE_FLAG,
    actionType: readWord(data.action_type, ['EXEC', 'ABANDON']),
    posiDirection: readWord(data.posi_direction, ['LONG', 'SHORT']),
    reservePositionFlag: readWord(data.reserve_position_flag, ['RESERVE', 'UNRESERVE']),
    closeFlag: readWord(data.close_flag, ['AUTO_CLOSE', 'NOT_TO_CLOSE']),
    execResult: readText(data.exec_result) || 'UNKNOWN',
    submitStatus: readText(data.submit_status) || 'UNKNOWN',
    statusMsg: readText(data.status_msg),
    insertDate: readText(data.insert_date),
    insertTime: readText(data.insert_time),
    cancelTime: readText(data.cancel_time),
  };
}

/** The exercise order that a refusal names; absent when it names none. */
export function mapExecOrderErrorDetail(data: unknown): ExecOrderErrorDetail | undefined {
  if (!isRecord(data) || Object.keys(data).length === 0) return undefined;
  return {
    clientExecOrderId: readText(data.client_exec_order_id),
    execOrderRef: readText(data.exec_order_ref),
    execOrderSysId: readText(data.exec_order_sys_id),
    instrumentId: readText(data.instrument_id),
    exchangeId: readText(data.exchange_id),
    volume: readPlainNumber(data.volume),
    offset: readText(data.offset),
    hedgeFlag: readText(data.hedge_flag),
    actionType: readText(data.action_type),
    posiDirection: readText(data.posi_direction),
    reservePositionFlag: readText(data.reserve_position_flag),
    closeFlag: readText(data.close_flag),
    frontId: readPlainNumber(data.front_id),
    sessionId: readPlainNumber(data.session_id),
  };
}

function readWord<Word extends string>(value: unknown, words: readonly Word[]): Word | 'UNKNOWN' {
  return words.find((word) => word === value) ?? 'UNKNOWN';
}
