import type { ExecOrder } from '@/ctp-trading/records/exec-order';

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

export const EXEC_ORDER_RESULTS: ReadonlyMap<string, { label: string; color: string }> = new Map([
  ['NO_EXEC', { label: '没有执行', color: 'text-last' }],
  ['CANCELED', { label: '已经取消', color: MUTED }],
  ['OK', { label: '执行成功', color: 'text-zent-green' }],
  ['NO_POSITION', failed('仓位不足')],
  ['NO_DEPOSIT', failed('资金不足')],
  ['NO_PARTICIPANT', failed('会员不存在')],
  ['NO_CLIENT', failed('客户不存在')],
  ['NO_INSTRUMENT', failed('合约不存在')],
  ['NO_RIGHT', failed('没有权限')],
  ['INVALID_VOLUME', failed('数量不合法')],
  ['NO_ENOUGH_HISTORY_TRADE', failed('历史成交不足')],
  ['UNKNOWN', { label: '未知', color: MUTED }],
]);

/** A result that is not in the list stands as the exchange wrote it. */
export const describeExecResult = (result: string) =>
  EXEC_ORDER_RESULTS.get(result) ?? { label: result || '-', color: MUTED };

/** What has a result, or was withdrawn, stays as it is. */
export const isCancelableExecOrder = ({ execResult }: Pick<ExecOrder, 'execResult'>): boolean =>
  execResult === 'NO_EXEC';
