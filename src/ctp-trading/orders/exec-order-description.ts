import type { ExecOrderErrorDetail } from '../requests/exec-order';
import {
  formatExecOrderActionType,
  formatExecOrderCloseFlag,
  formatExecOrderDirection,
} from './order-error-text';

/** An exercise request on several lines; the caller says what stands for a missing detail. */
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

export function formatVolume(volume: number | undefined): string {
  return volume !== undefined && Number.isFinite(volume) && volume > 0 ? String(volume) : '-';
}
