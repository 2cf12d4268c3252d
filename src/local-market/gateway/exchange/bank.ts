/** A bank account that may send money to the futures account and take it back. */
export interface BankCard {
  readonly bankId: string;
  readonly bankName: string;
  readonly bankAccount: string;
  readonly currency: string;
  readonly balance: number;
  /** Sealed. */
  readonly password: string;
}

export type TransferDirection = 'deposit' | 'withdraw';

export interface BankTransfer {
  readonly serial: number;
  readonly direction: TransferDirection;
  readonly bankId: string;
  readonly bankAccount: string;
  readonly currency: string;
  readonly amount: number;
  readonly time: number;
  /** Empty when the money has moved. */
  readonly error: string;
}
