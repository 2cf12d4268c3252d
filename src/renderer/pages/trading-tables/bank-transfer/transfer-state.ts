import type {
  BankTransferInflight,
  BankTransferSerial,
  BankTransferStage,
  ContractBank,
  SignedBankAccount,
} from '@/ctp-trading/requests/bank-transfer';
import { type BankOption, mergeBankOptions } from './bank-options';
import { BALANCE_DONE, BALANCE_RUNNING, stageStatusText, transferCurrencies } from './bank-texts';

export type TransferView = 'transfer' | 'accounts' | 'serials';
export type TransferDirection = 'deposit' | 'withdraw';
export type BankRequestKind = TransferDirection | 'balance';

/** Typed by the user; they go into one request and are forgotten as it is sent. */
export interface Secrets {
  readonly fundPassword: string;
  readonly bankPassword: string;
}

export interface BankBalance {
  readonly bankAccount: string;
  readonly currencyId: string;
  readonly bankUseAmount: number;
  readonly bankFetchAmount: number;
}

export interface TransferState {
  readonly view: TransferView;
  /** The signed cards are being loaded. */
  readonly isQuerying: boolean;
  /** A request is out, and nothing is known of it yet. */
  readonly isSubmitting: boolean;
  /**
   * The bank works on a request, or nobody knows what it has made of it. "unanswered": the gateway never said a
   * word; what has happened stands in the list of transfers.
   */
  readonly lock: 'accepted' | 'unknown' | 'unanswered' | null;
  readonly statuses: Readonly<Record<TransferView, string>>;
  readonly banks: readonly ContractBank[];
  readonly accounts: readonly SignedBankAccount[];
  readonly serials: readonly BankTransferSerial[];
  readonly isLoadingSerials: boolean;
  /** The last query for them has failed: what stands there may be old, and an empty list says nothing. */
  readonly failures: Readonly<Record<'banks' | 'serials', boolean>>;
  readonly currencyId: string;
  readonly selectedKey: string;
  readonly amounts: Readonly<Record<TransferDirection, number>>;
  readonly secrets: Readonly<Record<BankRequestKind, Secrets>>;
  readonly balance: BankBalance | null;
}

export const NO_SECRETS: Secrets = { fundPassword: '', bankPassword: '' };

export const CLOSED_TRANSFER: Omit<TransferState, 'selectedKey'> = {
  view: 'transfer',
  isQuerying: false,
  isSubmitting: false,
  lock: null,
  statuses: { transfer: '', accounts: '', serials: '' },
  banks: [],
  accounts: [],
  serials: [],
  isLoadingSerials: false,
  failures: { banks: false, serials: false },
  currencyId: transferCurrencies[0].id,
  amounts: { deposit: 0, withdraw: 0 },
  secrets: { deposit: NO_SECRETS, withdraw: NO_SECRETS, balance: NO_SECRETS },
  balance: null,
};

export function selectBank({ banks, accounts, selectedKey }: TransferState): {
  options: readonly BankOption[];
  selected: BankOption | undefined;
} {
  const options = mergeBankOptions(banks, accounts);
  return { options, selected: options.find(({ key }) => key === selectedKey) ?? options[0] };
}

/** One request at a time: while one is out, or may have been done, no other is offered. */
export const isTransferLocked = ({ isSubmitting, lock }: TransferState): boolean =>
  isSubmitting || lock !== null;

export const viewOf = (direction: BankTransferStage['direction']): 'transfer' | 'accounts' =>
  direction === 'balance' ? 'accounts' : 'transfer';

export const withStatus = (
  { statuses }: TransferState,
  view: TransferView,
  text: string,
): Pick<TransferState, 'statuses'> => ({ statuses: { ...statuses, [view]: text } });

/** What becomes of the dialog when the bank is at work, or does not say what it has done. */
export const underWay = (
  state: TransferState,
  { stage, direction }: Extract<BankTransferInflight, { reqId: string }>,
): Partial<TransferState> => ({
  isSubmitting: false,
  lock: stage,
  ...withStatus(state, viewOf(direction), direction === 'balance' ? BALANCE_RUNNING : stageStatusText(stage)),
});

/** The bank has done it or has refused. */
export function settled(
  state: TransferState,
  { stage, direction, errorMsg, bankUseAmount = 0, bankFetchAmount = 0 }: BankTransferStage,
  asked: Pick<BankBalance, 'bankAccount' | 'currencyId'> | null,
): Partial<TransferState> {
  const isBalance = direction === 'balance';
  const text = !isBalance
    ? stageStatusText(stage, errorMsg)
    : stage === 'succeeded'
      ? BALANCE_DONE
      : errorMsg || '查询失败';
  return {
    isSubmitting: false,
    lock: null,
    ...withStatus(state, viewOf(direction), text),
    ...(isBalance &&
      stage === 'succeeded' &&
      asked && { balance: { ...asked, bankUseAmount, bankFetchAmount } }),
  };
}
