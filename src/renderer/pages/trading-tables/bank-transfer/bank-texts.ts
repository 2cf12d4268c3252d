import type { BankTransferSerial, BankTransferStage } from '@/ctp-trading/requests/bank-transfer';

/** The first is the usual one. */
export const transferCurrencies = [
  { id: 'CNY', label: '人民币(RMB)' },
  { id: 'HKD', label: '港元(HKD)' },
  { id: 'USD', label: '美元(USD)' },
] as const;

export const currencyLabel = (currencyId: string): string =>
  transferCurrencies.find(({ id }) => id === currencyId)?.label ?? currencyId;

const REQUEST_ERROR_TEXT: Readonly<Record<string, string>> = {
  TRANSFER_IN_PROGRESS: '上一笔银期业务还在处理',
  INVALID_BANK: '没有这张签约银行卡',
  INVALID_PARAMS: '转账参数不正确',
  TRADER_NOT_READY: '交易柜台未就绪',
  NOT_LOGGED_IN: '尚未登录',
  BOOTSTRAP_IN_PROGRESS: '正在同步交易数据',
  CTP_REJECTED: '柜台拒绝了请求',
};

export const bankRequestErrorText = (code: string, message: string): string =>
  (Object.hasOwn(REQUEST_ERROR_TEXT, code) && REQUEST_ERROR_TEXT[code]) || message || '请求失败';

export const TRANSFER_RUNNING = '正在转账，请稍后...';
export const TRANSFER_DONE = '转账成功';
export const BALANCE_RUNNING = '正在查询银行余额，请稍后...';
export const BALANCE_DONE = '查询成功';

/** After a restart of the session nobody can say any more what has become of it. */
export const TRANSFER_UNSETTLED = '上一笔转账结果未知，请先核对转账明细，请勿重复转账。';

/** No answer says nothing about the money. */
export const TRANSFER_UNANSWERED = '没有收到答复，转账结果未知，请到转账明细查看，请勿重试。';

export function stageStatusText(stage: BankTransferStage['stage'], errorMsg = ''): string {
  if (stage === 'accepted') return TRANSFER_RUNNING;
  if (stage === 'unknown') return '银行处理超时，请到转账明细查看，请勿重试。';
  return stage === 'succeeded' ? TRANSFER_DONE : errorMsg || '转账失败';
}

export function maskBankAccount(account: string): string {
  const { length } = account;
  if (length <= 4) return '****';
  if (length <= 8) return '*'.repeat(length - 4) + account.slice(-4);
  return `${account.slice(0, 4)}****${account.slice(-4)}`;
}

/** The counter decides: its quota may have changed since it was last asked. */
export const withdrawQuotaHint = (quota: number | undefined, amount: number): string =>
  quota !== undefined && amount > quota ? '超过当前可取资金，是否成功由柜台决定' : '';

const VOIDED: Readonly<Record<string, string>> = { repeal: '冲正', invalid: '无效' };
const RESULTS: Readonly<Record<string, string>> = { repeal: '冲正', unconfirmed: '银行未确认' };
const DIRECTIONS: Readonly<Record<string, string>> = { deposit: '转入', withdraw: '转出' };

export const serialDirectionText = ({ availability, direction, tradeCode }: BankTransferSerial): string =>
  VOIDED[availability] ?? DIRECTIONS[direction] ?? (tradeCode || '其他');

export const serialResultText = ({ errorMsg, errorId, availability }: BankTransferSerial): string =>
  errorMsg.trim() || (errorId !== 0 ? '失败' : (RESULTS[availability] ?? '成功'));
