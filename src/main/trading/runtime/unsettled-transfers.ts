import { DEFAULT_ACCOUNT } from '@/ctp-trading/records/account';
import type {
  BankRequestAck,
  BankTransferInflight,
  BankTransferInput,
  UnsettledTransfer,
} from '@/ctp-trading/requests/bank-transfer';
import type { TradingStore } from '@/ctp-trading/state/trading-store';
import type { TradingLogger } from '@/ctp-trading/trading-logger';
import type { TradingEventEmitter } from '../events/trading-event-emitter';

export interface TransferStorage {
  /** `account` is the broker's line with the account's number. */
  readUnsettledTransfer(account: string): UnsettledTransfer | undefined;
  saveUnsettledTransfer(account: string, transfer: UnsettledTransfer | undefined): void;
}

interface Sent {
  readonly account: string;
  /** Empty until the gateway has taken it. */
  reqId: string;
}

/**
 * Marks a transfer before it is sent, until its end is known: the money may have moved although the session, or the
 * terminal itself, has ended since, and nobody shall send it twice.
 */
export class UnsettledTransfers {
  readonly #store: TradingStore;
  readonly #storage: TransferStorage;
  readonly #logger: TradingLogger;
  readonly #stopListening: () => void;
  #sent: Sent | undefined;
  /** The transfer of which the gateway has not said yet whether it takes it. */
  #onItsWay: Promise<BankRequestAck> | undefined;

  constructor(
    emitter: TradingEventEmitter,
    store: TradingStore,
    storage: TransferStorage,
    logger: TradingLogger,
  ) {
    this.#store = store;
    this.#storage = storage;
    this.#logger = logger;
    this.#stopListening = emitter.on('bankTransferStage', ({ reqId, direction, stage }) => {
      if (direction === 'balance' || (this.#sent?.reqId && this.#sent.reqId !== reqId)) return;
      if (stage !== 'succeeded' && stage !== 'failed') return;
      if (this.#sent) this.#save(this.#sent.account);
      else this.settle();
    });
  }

  dispose(): void {
    this.#stopListening();
  }

  /** One at a time: a dialog opened again, or another window, would send the same once more. */
  async follow(
    direction: UnsettledTransfer['direction'],
    input: BankTransferInput,
    send: () => Promise<BankRequestAck>,
  ): Promise<BankRequestAck> {
    if (this.#onItsWay) throw new Error('上一笔转账正在提交，请稍后');
    this.#onItsWay = this.#send(direction, input, send);
    try {
      return await this.#onItsWay;
    } finally {
      this.#onItsWay = undefined;
    }
  }

  async #send(
    direction: UnsettledTransfer['direction'],
    { amount }: BankTransferInput,
    send: () => Promise<BankRequestAck>,
  ): Promise<BankRequestAck> {
    const [account] = this.#accounts;
    const { tradingDay } = this.#store.getState();
    const before = { mark: this.#read(account), sent: this.#sent };
    const sent: Sent = { account, reqId: '' };
    const takeBack = () => {
      this.#sent = before.sent;
      this.#save(account, before.mark);
    };
    this.#sent = sent;
    this.#save(account, { direction, amount, sentAt: Date.now(), tradingDay });
    try {
      const ack = await send();
      if (ack.success) sent.reqId = ack.reqId;
      // A refusal carries a code. Without one nobody has answered, and the money may have moved.
      else if (ack.errorCode) takeBack();
      return ack;
    } catch (error) {
      takeBack();
      throw error;
    }
  }

  /** What a dialog that opens must know: what the bank works on, or that the end of a transfer was never heard. */
  async describe(findInflight: () => BankTransferInflight | undefined): Promise<BankTransferInflight> {
    // Nothing can be said of one that is on its way: the list of transfers does not have it yet.
    await this.#onItsWay?.catch(() => {});
    const inflight = findInflight() ?? { stage: null };
    const isTransfer = 'direction' in inflight && inflight.direction !== 'balance';
    return !isTransfer && this.#accounts.some((account) => this.#read(account))
      ? { stage: 'unanswered' }
      : inflight;
  }

  /** The user has seen in the bank's records what has become of it. */
  settle(): void {
    for (const account of this.#accounts) this.#save(account);
  }

  /** The present one, and the one whose number was not known yet when a transfer was sent: it may be the same. */
  get #accounts(): readonly [string, string] {
    const { currentSiteId, account } = this.#store.getState();
    return [`${currentSiteId}|${account.accountId}`, `${currentSiteId}|${DEFAULT_ACCOUNT.accountId}`];
  }

  /** The bank's records of an earlier day are closed: nothing is under way any more. */
  #read(account: string): UnsettledTransfer | undefined {
    const { tradingDay } = this.#store.getState();
    const mark = this.#storage.readUnsettledTransfer(account);
    return mark?.tradingDay && tradingDay && mark.tradingDay !== tradingDay ? undefined : mark;
  }

  /** A full disk holds no transfer back: the mark then lasts as long as the terminal runs. */
  #save(account: string, mark?: UnsettledTransfer): void {
    try {
      this.#storage.saveUnsettledTransfer(account, mark);
    } catch (error) {
      this.#logger.warn('The mark of a bank transfer could not be written', { error: String(error) });
    }
  }
}
