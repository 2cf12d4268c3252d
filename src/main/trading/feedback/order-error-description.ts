import { formatExecOrderDescription, formatVolume } from '@/ctp-trading/orders/exec-order-description';
import { formatOrderErrorDirection, formatOrderErrorOffset } from '@/ctp-trading/orders/order-error-text';
import { formatContractPrice } from '@/ctp-trading/orders/price-tick';
import type { Instrument } from '@/ctp-trading/records/catalog';
import type { OrderErrorDetail } from '@/ctp-trading/requests/change-order';
import { orderErrorStatusMessage } from '@/ctp-trading/vocabulary/order-error-contexts';
import type { OrderFailure } from '../events/trading-event-emitter';

export function formatOrderErrorDescription(
  payload: OrderFailure,
  fallbackAccountId: string,
  instruments: readonly Instrument[] = [],
): string {
  const detail: Partial<OrderErrorDetail> = payload.orderDetail ?? {};
  const account = detail.accountId || detail.investorId || detail.userId || fallbackAccountId;
  return [
    `账号：${account || '-'}`,
    `合约：${detail.instrumentId || '-'}`,
    `买卖：${formatOrderErrorDirection(detail.direction)}`,
    `开平：${formatOrderErrorOffset(detail.offset)}`,
    `委托数量：${formatVolume(detail.volume)}`,
    `委托价格：${formatPrice(detail, instruments)}`,
    `详细状态：${orderErrorStatusMessage(payload.message)}`,
  ].join('\n');
}

export function formatExecOrderErrorDescription(payload: OrderFailure): string {
  return formatExecOrderDescription(payload.execOrderDetail, orderErrorStatusMessage(payload.message));
}

function formatPrice(
  { price, instrumentId = '' }: Partial<OrderErrorDetail>,
  instruments: readonly Instrument[],
): string {
  const isPrice = price !== undefined && Number.isFinite(price) && Math.abs(price) < 1e20;
  return isPrice ? formatContractPrice(price, instrumentId, instruments) : '-';
}
