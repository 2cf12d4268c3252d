import { formatNumber } from '@/shared-core/format';
import type { OrderFailure } from '../events/trading-events';
import { orderErrorStatusMessage } from '../gateway/order-error-contexts';
import type { OrderErrorDetail } from '../requests/change-order';
import type { ExecOrderErrorDetail } from '../requests/exec-order';
import { normalizeCode } from '../vocabulary/parse';

// A refusal repeats the codes of the order request, where "0" buys; positions count otherwise.
const DIRECTION_LABELS = { '0': '买', BUY: '买', LONG: '买', '1': '卖', SELL: '卖', SHORT: '卖' };

const OFFSET_LABELS = {
  '0': '开仓',
  OPEN: '开仓',
  '1': '平仓',
  CLOSE: '平仓',
  '3': '平今',
  CLOSETODAY: '平今',
  CLOSE_TODAY: '平今',
  '4': '平昨',
  CLOSEYESTERDAY: '平昨',
  CLOSE_YESTERDAY: '平昨',
};

const EXEC_ACTION_LABELS = { EXEC: '行权', ABANDON: '弃权' };
const EXEC_DIRECTION_LABELS = { LONG: '多头', SHORT: '空头' };
const EXEC_CLOSE_LABELS = { NOT_TO_CLOSE: '免于自动平仓', AUTO_CLOSE: '自动平仓' };

export const formatOrderErrorDirection = labelReader(DIRECTION_LABELS);
export const formatOrderErrorOffset = labelReader(OFFSET_LABELS);
export const formatExecOrderActionType = labelReader(EXEC_ACTION_LABELS);
export const formatExecOrderDirection = labelReader(EXEC_DIRECTION_LABELS);
export const formatExecOrderCloseFlag = labelReader(EXEC_CLOSE_LABELS);

export function formatOrderErrorDescription(payload: OrderFailure, fallbackAccountId: string): string {
  const detail: Partial<OrderErrorDetail> = payload.orderDetail ?? {};
  const account = detail.accountId || detail.investorId || detail.userId || fallbackAccountId;
  return [
    `账号：${account || '-'}`,
    `合约：${detail.instrumentId || '-'}`,
    `买卖：${formatOrderErrorDirection(detail.direction)}`,
    `开平：${formatOrderErrorOffset(detail.offset)}`,
    `委托数量：${formatVolume(detail.volume)}`,
    `委托价格：${formatPrice(detail.price)}`,
    `详细状态：${orderErrorStatusMessage(payload.message)}`,
  ].join('\n');
}

export function formatExecOrderErrorDescription(payload: OrderFailure): string {
  return formatExecOrderDescription(payload.execOrderDetail, orderErrorStatusMessage(payload.message));
}

/** The caller says what stands for a missing detail. */
export function formatExecOrderDescription(
  detail: Partial<ExecOrderErrorDetail> | undefined,
  detailMessage: string,
): string {
  return [
    `合约：${detail?.instrumentId || '-'}`,
    `执行类型：${formatExecOrderActionType(detail?.actionType)}`,
    `手数：${formatVolume(detail?.volume)}`,
    `多空方向：${formatExecOrderDirection(detail?.posiDirection)}`,
    `平仓类型：${formatExecOrderCloseFlag(detail?.closeFlag)}`,
    '',
    `详细信息：${detailMessage}`,
  ].join('\n');
}

/** Reads a code as its label; an unknown code stands for itself and a missing one is "-". */
function labelReader(labels: Readonly<Record<string, string>>): (value: string | undefined) => string {
  const byCode = new Map(Object.entries(labels));
  return (value) => {
    const code = normalizeCode(value);
    return byCode.get(code) ?? (code || '-');
  };
}

function formatVolume(volume: number | undefined): string {
  return volume !== undefined && Number.isFinite(volume) && volume > 0 ? String(volume) : '-';
}

function formatPrice(price: number | undefined): string {
  const isPrice = price !== undefined && Number.isFinite(price) && Math.abs(price) < 1e20;
  return isPrice ? formatNumber(price, 2, 2) : '-';
}
