import type {
  AccountDetail,
  BankBalanceInput,
  BankListResult,
  BankRequestAck,
  BankTransferInflight,
  BankTransferInput,
  BankTransferSerial,
  ContractBank,
  SignedBankAccount,
} from './bank-transfer';
import type {
  CancelOrderInput,
  ReplaceCloseOrdersInput,
  ReplaceCloseOrdersResult,
  RepriceOrderInput,
  RepriceOrderResult,
} from './change-order';
import type {
  ConditionalOrderChange,
  ConditionalOrderInput,
  ConditionalOrderRef,
  ConditionalOrderSwitch,
} from './conditional-order';
import type { CancelExecOrderInput, ExecOrderOutcome, PlaceExecOrderInput } from './exec-order';
import type { MarginPreviewLeg, OrderMarginPreview } from './margin-preview';
import type { OrderSubmissionResult, PlaceOrderInput } from './place-order';
import type { RequestOutcome } from './request-outcome';
import type { StartReversePositionInput } from './reverse-position';
import type { ChangePasswordInput, LoginInput, SettlementHistoryResult, SiteProbeResult } from './session';
import type { SaveThresholdsInput, SaveThresholdsResult } from './thresholds';

type Nothing = Record<never, never>;
type Takes<Input> = { readonly input: Input };

/** Commands whose sender gets the result, or the error: what each takes and what it yields. */
interface RequestCommands {
  connect: [{ readonly host: string; readonly port: number; readonly relogin?: boolean }, undefined];
  'probe-sites': [{ readonly siteIds: readonly string[] }, SiteProbeResult];
  logout: [Nothing, undefined];
  'query-settlement-history': [{ readonly mode: string; readonly value: string }, SettlementHistoryResult];
  'query-account-detail': [Nothing, BankListResult<AccountDetail>];
  'query-bank-contract-banks': [Nothing, BankListResult<ContractBank>];
  'query-bank-signed-accounts': [Nothing, BankListResult<SignedBankAccount>];
  'query-bank-transfer-serials': [{ readonly currencyId: string }, BankListResult<BankTransferSerial>];
  'bank-transfer-deposit': [Takes<BankTransferInput>, BankRequestAck];
  'bank-transfer-withdraw': [Takes<BankTransferInput>, BankRequestAck];
  'query-bank-balance': [Takes<BankBalanceInput>, BankRequestAck];
  'query-bank-transfer-inflight': [Nothing, BankTransferInflight];
  /** Null when no order was sent. */
  'place-order': [Takes<PlaceOrderInput>, OrderSubmissionResult | null];
  /** Those of one ticket, each with its result; null when a question about one was answered with no, and none was sent. */
  'place-orders': [{ readonly inputs: readonly PlaceOrderInput[] }, readonly OrderSubmissionResult[] | null];
  /** Null when the reversal has stopped at once. */
  'start-reverse-position': [Takes<StartReversePositionInput>, string | null];
  'create-conditional-order': [Takes<ConditionalOrderInput>, RequestOutcome];
  'update-conditional-order': [Takes<ConditionalOrderChange>, RequestOutcome];
  'cancel-conditional-order': [Takes<ConditionalOrderRef>, RequestOutcome];
  'set-conditional-order-enabled': [Takes<ConditionalOrderSwitch>, RequestOutcome];
  'delete-conditional-order': [Takes<ConditionalOrderRef>, RequestOutcome];
  'delete-all-conditional-orders': [Nothing, RequestOutcome];
  'cancel-all-conditional-orders': [Nothing, RequestOutcome];
  'place-exec-order': [Takes<PlaceExecOrderInput>, ExecOrderOutcome];
  'query-order-margin-preview': [{ readonly inputs: readonly MarginPreviewLeg[] }, OrderMarginPreview];
  /** Null when the cancel was not sent. */
  'cancel-order': [Takes<CancelOrderInput>, OrderSubmissionResult | null];
  'cancel-exec-order': [Takes<CancelExecOrderInput>, ExecOrderOutcome];
  'reprice-order': [Takes<RepriceOrderInput>, RepriceOrderResult];
  'replace-close-orders': [Takes<ReplaceCloseOrdersInput>, ReplaceCloseOrdersResult];
  'save-info-rate-thresholds': [Takes<SaveThresholdsInput>, SaveThresholdsResult];
}

/** Commands whose result nobody waits for; a failure comes back as a notification. */
interface OneWayCommands {
  'query-sites': Nothing;
  login: LoginInput;
  'change-password': ChangePasswordInput;
  'confirm-settlement': Nothing;
  'cancel-settlement': Nothing;
  /** An order of this instrument may follow within a moment. */
  'check-order-ahead': { readonly instrumentId: string };
  'begin-strategy-batch': { readonly batchId: string };
  'end-strategy-batch': { readonly batchId: string };
  'refresh-conditional-orders': Nothing;
  'cancel-all-orders': Nothing;
  /** The user has seen in the bank's records what has become of his last transfer. */
  'settle-bank-transfer': Nothing;
  'refresh-account': Nothing;
  'refresh-positions': Nothing;
  'refresh-orders': Nothing;
  'refresh-exec-orders': Nothing;
  'refresh-trades': Nothing;
  'refresh-instruments': Nothing;
  'query-broker-trading-params': Nothing;
  'query-threshold-rules': Nothing;
  'sync-market-owner': { readonly ownerId: string; readonly symbols: readonly string[] };
  'acquire-account-refresh': { readonly ownerId: string };
  'release-account-refresh': { readonly ownerId: string };
}

export type RequestCommandType = keyof RequestCommands;
type OneWayCommandType = keyof OneWayCommands;

export type RequestCommand<Type extends RequestCommandType = RequestCommandType> = {
  [T in Type]: { readonly type: T } & RequestCommands[T][0];
}[Type];

export type RequestCommandResult<Type extends RequestCommandType> = RequestCommands[Type][1];

export type OneWayCommand<Type extends OneWayCommandType = OneWayCommandType> = {
  [T in Type]: { readonly type: T } & OneWayCommands[T];
}[Type];

/** Everything a window can ask of the trading runtime. */
export type TradingCommand = RequestCommand | OneWayCommand;
