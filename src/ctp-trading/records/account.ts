/** Funds of the logged-in investor. */
export interface Account {
  readonly investorName: string;
  readonly accountId: string;
  readonly preBalance?: number;
  readonly balance: number;
  readonly available: number;
  readonly margin: number;
  readonly positionProfit: number;
  readonly closeProfit: number;
  readonly commission: number;
  readonly frozenCash?: number;
  readonly frozenMargin?: number;
  readonly frozenCommission?: number;
  readonly cashIn?: number;
  readonly withdrawQuota?: number;
  readonly reserveBalance?: number;
  readonly exchangeMargin?: number;
}

export const DEFAULT_ACCOUNT: Account = {
  investorName: '-',
  accountId: '-',
  balance: 0,
  available: 0,
  margin: 0,
  positionProfit: 0,
  closeProfit: 0,
  commission: 0,
};
