import { bootstrapStepText } from '@/ctp-trading/vocabulary/bootstrap-steps';
import type { ConnectionStatus } from './connection-status';

/** The user has declined the statement. */
export const SETTLEMENT_DECLINED = 'SETTLEMENT_CONFIRM_CANCELLED';

const FAILED = '会话初始化失败';
const FREEZE_UNCERTAIN = `${FAILED}：持仓冻结无法与委托核对，请先处理未完成的行权或平仓后再登录`;

const PHASE_TEXTS: ReadonlyMap<string, string> = new Map([
  ['fact_reconciliation', '正在核对成交、委托和持仓'],
  ['metadata', '正在同步交易基础信息'],
  ['trading_supplement', '正在同步交易明细'],
  ['instrument_gate', '正在准备合约信息'],
  ['settlement', '正在查询结算单'],
  ['settlement_awaiting_user', '请确认结算单'],
]);

type Progress = Pick<
  ConnectionStatus,
  'bootstrapStatus' | 'bootstrapPhase' | 'bootstrapStep' | 'bootstrapError'
>;

/** The status line while a login is prepared. */
export function bootstrapStatusText(status: Progress, instrumentCount: number): string {
  const { bootstrapStatus, bootstrapPhase, bootstrapStep, bootstrapError } = status;
  if (bootstrapStatus === 'FAILED' || bootstrapPhase === 'failed')
    return bootstrapFailureText(bootstrapError);
  if (bootstrapStep === 'query.instrument') return instrumentQueryText(instrumentCount);
  return bootstrapStepText(bootstrapStep) || (PHASE_TEXTS.get(bootstrapPhase) ?? '正在初始化会话');
}

export function instrumentQueryText(count: number): string {
  const text = bootstrapStepText('query.instrument');
  return count > 0 ? `${text}（${count}）` : text;
}

export function bootstrapFailureText(errorCode: string): string {
  if (errorCode === SETTLEMENT_DECLINED) return errorCode;
  if (errorCode === 'FREEZE_UNCERTAIN') return FREEZE_UNCERTAIN;
  return errorCode ? `${FAILED}：${errorCode}` : FAILED;
}
