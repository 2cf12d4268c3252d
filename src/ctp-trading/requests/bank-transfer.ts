export interface BankTransferStage {
  readonly reqId: string;
  readonly direction: 'deposit' | 'withdraw' | 'balance';
  /** "unknown": the bank did not answer a transfer in time; the records tell, and it must not be repeated. */
  readonly stage: 'accepted' | 'succeeded' | 'failed' | 'unknown';
  readonly errorMsg: string;
  readonly bankUseAmount?: number;
  readonly bankFetchAmount?: number;
}

export interface BankBalanceInput {
  readonly bankId: string;
  readonly bankAccount: string;
  readonly currencyId: string;
  readonly fundPassword: string;
  readonly bankPassword: string;
}

export interface BankTransferInput extends BankBalanceInput {
  readonly amount: number;
}

export interface BankListResult<Row> {
  readonly items: readonly Row[];
  readonly errorCode: string;
  readonly errorMsg: string;
}

/** The gateway took the request; how it ends comes as stages. */
export interface BankRequestAck {
  readonly success: boolean;
  readonly reqId: string;
  readonly errorCode: string;
  readonly errorMessage: string;
}

/** A transfer whose end is not known yet; kept while the terminal is off. */
export interface UnsettledTransfer {
  readonly direction: 'deposit' | 'withdraw';
  readonly amount: number;
  readonly sentAt: number;
  readonly tradingDay: string;
}

export type BankTransferInflight =
  | { readonly stage: null }
  /** Nothing more will be heard of the last transfer: what became of it stands in the bank's records. */
  | { readonly stage: 'unanswered' }
  | ({ readonly stage: 'accepted' | 'unknown' } & Pick<BankTransferStage, 'reqId' | 'direction'>);

export interface ContractBank {
  readonly bankId: string;
  readonly bankName: string;
}

export interface SignedBankAccount {
  readonly bankId: string;
  readonly bankAccount: string;
  readonly currencyId: string;
}

export interface BankTransferSerial {
  readonly plateSerial: number;
  readonly futureSerial: number;
  readonly tradeDate: string;
  readonly tradeTime: string;
  readonly tradeCode: string;
  /** "deposit" brings money from the bank to the futures account. */
  readonly direction: string;
  readonly amount: number;
  readonly currencyId: string;
  readonly bankId: string;
  readonly bankAccount: string;
  /** "repeal" and "invalid" mark transfers that did not stand, "unconfirmed" those that the bank may still confirm. */
  readonly availability: string;
  readonly errorId: number;
  readonly errorMsg: string;
}

/** The account's funds in one currency. */
export interface AccountDetail {
  readonly currencyId: string;
  readonly preBalance: number;
  readonly preCredit: number;
  readonly preMortgage: number;
  readonly mortgage: number;
  readonly withdraw: number;
  readonly deposit: number;
  readonly closeProfit: number;
  readonly positionProfit: number;
  readonly cashIn: number;
  readonly commission: number;
  readonly preFundMortgageIn: number;
  readonly preFundMortgageOut: number;
  readonly fundMortgageIn: number;
  readonly fundMortgageOut: number;
  readonly currMargin: number;
  readonly frozenMargin: number;
  readonly frozenCommission: number;
  readonly deliveryMargin: number;
  readonly frozenCash: number;
  readonly credit: number;
  readonly fundMortgageAvailable: number;
  readonly reserve: number;
  readonly withdrawQuota: number;
  readonly mortgageableFund: number;
  readonly balance: number;
  readonly available: number;
  readonly errorId: number;
  readonly errorMsg: string;
}
