import type { Account } from '@/ctp-trading/records/account';
import type { CtpSite } from '@/ctp-trading/records/catalog';

export interface AccountMetric {
  readonly label: string;
  readonly value?: number | undefined;
  /** What the label means here, where others use it otherwise. */
  readonly hint?: string;
  /** A gain or a loss. */
  readonly signed?: true;
  /** Money unless given. */
  readonly format?: 'percent';
  /** The value moves with the market: its cell reads it. */
  readonly live?: 'floatingProfit';
}

export interface AccountMetrics {
  readonly name: string;
  readonly id: string;
  readonly balance: number;
  readonly settlementRows: readonly AccountMetric[];
  readonly fundRows: readonly AccountMetric[];
  readonly referenceRows: readonly AccountMetric[];
}

/** Sites are called "华宸期货-电信一": whose customer one is matters, not by which line. */
export function currentSiteName(
  sites: readonly Pick<CtpSite, 'siteId' | 'siteName'>[],
  currentSiteId: string,
): string {
  const site = currentSiteId ? sites.find(({ siteId }) => siteId === currentSiteId) : undefined;
  return site?.siteName.split('-')[0]?.trim() ?? '';
}

/** The positions' own figure has the options in it. */
const POSITION_PROFIT_HINT = '柜台统计的持仓盈亏，不含期权持仓';
const CLOSE_PROFIT_HINT = '柜台统计的平仓盈亏，不含期权';
/** Positions name what each would need alone. */
const MARGIN_HINT = '柜台实收的保证金；部分品种双向持仓只收较大一侧，可能少于各持仓之和';

const known = (text: string) => (text === '-' ? '' : text);

export function buildAccountMetrics(
  account: Account,
  { isLoggedIn, siteName }: { isLoggedIn: boolean; siteName: string },
): AccountMetrics {
  const { investorName, accountId, balance, available, margin } = account;
  const name = isLoggedIn ? [known(investorName), siteName].filter(Boolean).join('-') : investorName;
  const partOfBalance = (amount: number) => (balance > 0 ? amount / balance : undefined);
  return {
    name: name || '--',
    id: accountId || '--',
    balance,
    settlementRows: [
      { label: '上次结算准备金', value: account.preBalance },
      { label: '可用资金', value: available },
      { label: '持仓盈亏', value: account.positionProfit, signed: true, hint: POSITION_PROFIT_HINT },
      { label: '平仓盈亏', value: account.closeProfit, signed: true, hint: CLOSE_PROFIT_HINT },
      { label: '浮动盈亏', signed: true, live: 'floatingProfit' },
      { label: '手续费', value: account.commission },
    ],
    fundRows: [
      { label: '占用保证金', value: margin, hint: MARGIN_HINT },
      { label: '冻结保证金', value: account.frozenMargin },
      { label: '冻结手续费', value: account.frozenCommission },
      { label: '资金使用率', value: partOfBalance(balance - available), format: 'percent' },
      { label: '风险度', value: partOfBalance(margin), format: 'percent' },
    ],
    referenceRows: [],
  };
}

export const formatAccountMetricValue = (value: number, format?: 'percent'): string =>
  format === 'percent' ? `${(value * 100).toFixed(2)}%` : value.toFixed(2);
