import type {
  AccountDetail,
  BankBalanceInput,
  BankListResult,
  BankRequestAck,
  BankTransferInflight,
  BankTransferInput,
  BankTransferSerial,
  BankTransferStage,
  ContractBank,
  SignedBankAccount,
} from '@/ctp-trading/requests/bank-transfer';
import type { GatewayData } from '@/gateway-protocol/message';
import type { GatewayRequestType } from '@/gateway-protocol/message-types';
import type { ClientContext } from './client-context';
import { PendingReplies } from './pending-replies';

export const BANK_QUERY_TIMEOUT_MS = 20_000;
/** A transfer waits no longer for the list of earlier ones. */
const RECORDS_BEFORE_TIMEOUT_MS = 2000;

/** Rows that come one frame at a time. */
class RowCollector<Row> {
  readonly #waits = new PendingReplies<BankListResult<Row>, { items: Row[]; errorMsg: string }>();

  wait(reqId: string, timeoutMs = BANK_QUERY_TIMEOUT_MS): Promise<BankListResult<Row>> {
    return this.#waits.wait(reqId, { items: [], errorMsg: '' }, timeoutMs, () => ({
      items: [],
      errorCode: '',
      errorMsg: '查询超时',
    }));
  }

  /** An error text counts when it is given; a later one replaces an earlier one. */
  collect(reqId: string, row: Row | null, errorMsg: string, isLast: boolean, errorCode = ''): void {
    const rows = this.#waits.get(reqId);
    if (!rows) return;
    if (row) rows.items.push(row);
    if (errorMsg) rows.errorMsg = errorMsg;
    if (isLast) this.#waits.settle(reqId, ({ items, errorMsg }) => ({ items, errorCode, errorMsg }));
  }

  fail(reqId: string, errorCode: string, errorMsg: string): void {
    this.#waits.settle(reqId, () => ({ items: [], errorCode, errorMsg }));
  }

  clear(errorMsg: string): void {
    this.#waits.settleAll(() => ({ items: [], errorCode: '', errorMsg }));
  }
}

interface SentTransfer {
  readonly direction: 'deposit' | 'withdraw';
  readonly amount: number;
  readonly bankAccount: string;
  /** The bank's records from just before; absent when they did not come in time. */
  readonly recordsBefore: ReadonlySet<string> | undefined;
}

/** Either number may stand alone, as long as the other side has not answered. */
const recordKey = ({ plateSerial, futureSerial }: BankTransferSerial) => `${plateSerial}|${futureSerial}`;

/** Money between the futures account and its bank, and the account's funds in detail. */
export class BankTransfers {
  readonly #context: ClientContext;
  readonly #contractBanks = new RowCollector<ContractBank>();
  readonly #signedAccounts = new RowCollector<SignedBankAccount>();
  readonly #serials = new RowCollector<BankTransferSerial>();
  readonly #accountDetails = new RowCollector<AccountDetail>();
  readonly #bankAcks = new PendingReplies<BankRequestAck>();
  /** The transfer whose end is still to come; windows that open anew ask for it. */
  #inflight: BankTransferInflight = { stage: null };
  /** The transfer that was sent last, to be found among the bank's records. */
  #sent: SentTransfer | undefined;
  /** Another one for each session. */
  #session = {};

  constructor(context: ClientContext) {
    this.#context = context;
    const { listen } = context;

    listen('bankContractBank', ({ reqId, bankId, bankName, isLast, errorMsg }) => {
      const row = bankId ? { bankId, bankName } : null;
      this.#contractBanks.collect(reqId, row, row ? '' : errorMsg, isLast);
    });
    listen('bankSignedAccount', ({ reqId, bankId, bankAccount, currencyId, isLast, errorMsg }) => {
      const row = bankId ? { bankId, bankAccount, currencyId } : null;
      this.#signedAccounts.collect(reqId, row, row ? '' : errorMsg, isLast);
    });
    listen('bankTransferSerial', ({ reqId, serial, isLast, errorMsg }) => {
      this.#serials.collect(reqId, serial, serial ? '' : errorMsg, isLast);
    });
    listen('accountDetailRow', ({ reqId, isLast, row }) => {
      const { currencyId, errorId, errorMsg } = row;
      const isBlank = !currencyId && errorId === 0;
      const errorCode = errorId === 0 ? '' : String(errorId);
      this.#accountDetails.collect(reqId, isBlank ? null : row, errorCode && errorMsg, isLast, errorCode);
    });

    listen('bankTransferAck', (ack) => {
      if (this.#bankAcks.settle(ack.reqId, () => ack) || ack.success) return;
      for (const query of [this.#contractBanks, this.#signedAccounts, this.#serials]) {
        query.fail(ack.reqId, ack.errorCode, ack.errorMessage || '查询失败');
      }
    });
    listen('accountDetailAck', ({ reqId, success, errorCode, errorMessage }) => {
      if (!success) this.#accountDetails.fail(reqId, errorCode, errorMessage || '查询失败');
    });
    listen('bankTransferStage', (stage) => this.#rememberStage(stage));
  }

  async queryAccountDetail(): Promise<BankListResult<AccountDetail>> {
    return this.#accountDetails.wait(this.#context.gateway.send('account.detail.query'));
  }

  async queryContractBanks(): Promise<BankListResult<ContractBank>> {
    return this.#contractBanks.wait(this.#context.gateway.send('bank_transfer.contract_banks.query'));
  }

  async querySignedBankAccounts(): Promise<BankListResult<SignedBankAccount>> {
    return this.#signedAccounts.wait(this.#context.gateway.send('bank_transfer.signed_accounts.query'));
  }

  async queryTransferSerials(currencyId: string): Promise<BankListResult<BankTransferSerial>> {
    const result = await this.#serials.wait(this.#askForSerials(currencyId));
    if (!result.errorCode && !result.errorMsg) this.#settleByRecord(result.items);
    return result;
  }

  #askForSerials(currencyId: string): string {
    return this.#context.gateway.send('bank_transfer.serials.query', { currency_id: currencyId });
  }

  deposit(input: BankTransferInput): Promise<BankRequestAck> {
    return this.#transfer('deposit', input);
  }

  withdraw(input: BankTransferInput): Promise<BankRequestAck> {
    return this.#transfer('withdraw', input);
  }

  queryBankBalance(input: BankBalanceInput): Promise<BankRequestAck> {
    return this.#request('bank_transfer.bank_balance.query', accountOf(input));
  }

  queryBankTransferInflight(): BankTransferInflight {
    return this.#inflight;
  }

  clear(errorMsg: string): void {
    this.#session = {};
    this.#inflight = { stage: null };
    this.#contractBanks.clear(errorMsg);
    this.#accountDetails.clear(errorMsg);
    this.#signedAccounts.clear(errorMsg);
    this.#serials.clear(errorMsg);
    this.#bankAcks.settleAll((_context, reqId) => failedRequest(reqId, errorMsg));
  }

  /** Answered means taken: how it ends comes as stages, and a time-out says nothing about the money. */
  async #request(type: GatewayRequestType, data: GatewayData): Promise<BankRequestAck> {
    const reqId = this.#context.gateway.send(type, data);
    return this.#bankAcks.wait(reqId, undefined, BANK_QUERY_TIMEOUT_MS, () =>
      failedRequest(reqId, '请求超时'),
    );
  }

  async #transfer(direction: SentTransfer['direction'], input: BankTransferInput): Promise<BankRequestAck> {
    const { amount, bankAccount } = input;
    const session = this.#session;
    const before = await this.#serials.wait(this.#askForSerials(''), RECORDS_BEFORE_TIMEOUT_MS);
    if (session !== this.#session) throw new Error('交易连接已断开，转账没有发出');
    const isComplete = !before.errorCode && !before.errorMsg;
    const recordsBefore = isComplete ? new Set(before.items.map(recordKey)) : undefined;
    this.#sent = { direction, amount, bankAccount, recordsBefore };
    return this.#request(`bank_transfer.${direction}`, { ...accountOf(input), amount });
  }

  /**
   * The bank has said nothing in time: its record of the transfer tells how it ended. Times are no help to find that,
   * the bank has a clock of its own.
   */
  #settleByRecord(serials: readonly BankTransferSerial[]): void {
    const { stage } = this.#inflight;
    const sent = this.#sent;
    if (stage !== 'unknown' || sent?.direction !== this.#inflight.direction) return;
    const { reqId, direction } = this.#inflight;
    const { recordsBefore } = sent;
    if (!recordsBefore) {
      // Nobody can tell which record is its own, but the user.
      this.#inflight = { stage: null };
      return;
    }
    const record = serials.find(
      (serial) =>
        serial.direction === direction &&
        serial.amount === sent.amount &&
        serial.bankAccount === sent.bankAccount &&
        !recordsBefore.has(recordKey(serial)),
    );
    if (!record || record.availability === 'unconfirmed') return;
    const stood = record.errorId === 0 && record.availability !== 'repeal';
    this.#context.emitter.emit('bankTransferStage', {
      reqId,
      direction,
      stage: stood ? 'succeeded' : 'failed',
      errorMsg: record.errorMsg,
    });
  }

  #rememberStage({ reqId, direction, stage }: BankTransferStage): void {
    if ('reqId' in this.#inflight && this.#inflight.reqId !== reqId) return;
    const isUnderWay = stage === 'accepted' || stage === 'unknown';
    this.#inflight = isUnderWay ? { stage, reqId, direction } : { stage: null };
  }
}

function accountOf(input: BankBalanceInput) {
  return {
    bank_id: input.bankId,
    bank_account: input.bankAccount,
    currency_id: input.currencyId,
    fund_password: input.fundPassword,
    bank_password: input.bankPassword,
  };
}

function failedRequest(reqId: string, errorMessage: string): BankRequestAck {
  return { success: false, reqId, errorCode: '', errorMessage };
}
