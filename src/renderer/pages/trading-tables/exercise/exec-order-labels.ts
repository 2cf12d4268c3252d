import type { ExecOrder } from '@/ctp-trading/records/exec-order';
import { EXEC_FAILURES } from '@/ctp-trading/vocabulary/exec-results';

export const ACTION_TYPE_LABELS: Readonly<Record<ExecOrder['actionType'], string>> = {
  EXEC: '行权',
  ABANDON: '放弃行权',
  UNKNOWN: '未知',
};

export const RESERVE_FLAG_LABELS: Readonly<Record<ExecOrder['reservePositionFlag'], string>> = {
  RESERVE: '保留',
  UNRESERVE: '不保留',
  UNKNOWN: '未知',
};

export const POSITION_DIRECTION_LABELS: Readonly<Record<ExecOrder['posiDirection'], string>> = {
  LONG: '多头',
  SHORT: '空头',
  UNKNOWN: '未知',
};

export const CLOSE_FLAG_LABELS: Readonly<Record<ExecOrder['closeFlag'], string>> = {
  NOT_TO_CLOSE: '免于自动平仓',
  AUTO_CLOSE: '自动平仓',
  UNKNOWN: '未知',
};

const failed = (label: string) => ({ label, color: 'text-destructive' });
const MUTED = 'text-muted-foreground';

export const EXEC_ORDER_RESULT_LABELS: ReadonlyMap<string, { label: string; color: string }> = new Map([
  ['NO_EXEC', { label: '没有执行', color: 'text-last' }],
  ['CANCELED', { label: '已经取消', color: MUTED }],
  ['OK', { label: '执行成功', color: 'text-zent-green' }],
  ...[...EXEC_FAILURES].map(([code, label]) => [code, failed(label)] as const),
  ['UNKNOWN', { label: '未知', color: MUTED }],
]);

/** A result that is not in the list stands as the exchange wrote it. */
export const describeExecResult = (result: string) =>
  EXEC_ORDER_RESULT_LABELS.get(result) ?? { label: result || '-', color: MUTED };
