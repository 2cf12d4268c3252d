import {
  type ConditionalOrder,
  isPriceMode,
  type TimeInForce,
} from '@/ctp-trading/records/conditional-order';
import { DEFAULT_HEDGE_FLAG } from '@/ctp-trading/records/position';
import { normalizeOffset } from '@/ctp-trading/vocabulary/offsets';
import type { GatewayData } from '@/gateway-protocol/message';
import {
  present,
  readNumber,
  readOptionalBoolean,
  readOptionalNumber,
  readText,
} from '@/gateway-protocol/read-values';

const TIMES_IN_FORCE: readonly string[] = ['GFD', 'FAK', 'FOK'] satisfies TimeInForce[];

/** The gateway may know more words than the windows name; what is no word at all is no status. */
const STATUS_WORD = /^[A-Z][A-Z_]*$/;

/** Null for what is no conditional order. Fails on an unknown offset. */
export function mapConditionalOrder(data: GatewayData): ConditionalOrder | null {
  const conditionalId = readText(data.conditional_order_id);
  const instrumentId = readText(data.instrument_id);
  const side = readText(data.side);
  const status = readText(data.status);
  const timeInForce = readText(data.time_in_force, 'GFD');
  if (!conditionalId || !instrumentId || (side !== 'BUY_STP' && side !== 'SELL_STP')) return null;
  if (!STATUS_WORD.test(status) || !TIMES_IN_FORCE.includes(timeInForce)) return null;
  return {
    conditionalId,
    clientConditionalId: readText(data.client_conditional_order_id),
    accountId: readText(data.account_id),
    siteId: readText(data.site_id),
    instrumentId,
    exchangeId: readText(data.exchange_id),
    side,
    triggerPrice: readNumber(data.trigger_price),
    limitPrice: readNumber(data.limit_price ?? data.trigger_price),
    volume: readNumber(data.volume),
    offset: normalizeOffset(data.offset),
    hedgeFlag: readText(data.hedge_flag) || DEFAULT_HEDGE_FLAG,
    timeInForce: timeInForce as TimeInForce,
    status,
    statusMsg: readText(data.status_msg),
    createdAt: readText(data.created_at),
    updatedAt: readText(data.updated_at),
    enabled: readOptionalBoolean(data.enabled) ?? true,
    ...present({
      priceMode: isPriceMode(data.price_mode) ? data.price_mode : undefined,
      triggeredPrice: readOptionalNumber(data.triggered_price),
      executionPrice: readOptionalNumber(data.execution_price),
      clientOrderId: readText(data.client_order_id) || undefined,
      orderSysId: readText(data.order_sys_id) || undefined,
      volumeTraded: readOptionalNumber(data.volume_traded),
      errorCode: readText(data.error_code) || undefined,
      errorMsg: readText(data.error_msg) || undefined,
      triggeredAt: readText(data.triggered_at) || undefined,
      recoveryRecheck: data.recovery_recheck === true ? (true as const) : undefined,
    }),
  };
}
