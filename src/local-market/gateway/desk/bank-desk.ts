import { isSecret } from '../account/secrets';
import type { Counter } from '../counter';
import type { BankCard, BankTransfer, TransferDirection } from '../exchange/bank';

export interface BankRequest {
  readonly bankId: string;
  readonly bankAccount: string;
  readonly currency: string;
  readonly fundPassword: unknown;
  readonly bankPassword: unknown;
}

/** Moves money between the account and its bank cards. */
export class BankDesk {
  readonly #counter: Counter;

  constructor(counter: Counter) {
    this.#counter = counter;
  }

  findCard({ bankId, bankAccount }: Pick<BankRequest, 'bankId' | 'bankAccount'>): BankCard | undefined {
    return this.#counter.account.cards.find(
      (card) => card.bankId === bankId && card.bankAccount === bankAccount,
    );
  }

  /** Why the passwords do not open the card; nothing when they do. */
  findWrongPassword(request: BankRequest): string {
    const card = this.findCard(request);
    if (!isSecret(request.fundPassword, this.#counter.account.fundPassword)) return '资金账户密码错误';
    return card && isSecret(request.bankPassword, card.password) ? '' : '银行账户密码错误';
  }

  transfer(
    direction: TransferDirection,
    request: BankRequest,
    amount: number,
    refusal?: string,
  ): BankTransfer {
    const { bankId, bankAccount, currency } = request;
    const error = refusal ?? this.#findError(direction, request, amount);
    return this.book(direction, { bankId, bankAccount, currency }, amount, error);
  }

  /** Money moves unless there is an error. */
  book(
    direction: TransferDirection,
    { bankId, bankAccount, currency }: Pick<BankCard, 'bankId' | 'bankAccount' | 'currency'>,
    amount: number,
    error: string,
  ): BankTransfer {
    const { store, now } = this.#counter;
    const transfer = {
      direction,
      bankId,
      bankAccount,
      currency,
      amount,
      error,
      serial: store.nextNumber(),
      time: now(),
    };
    const { cards, ledger, transfers } = store.current;
    store.update({ transfers: [...transfers, transfer] });
    if (error) return transfer;
    const change = direction === 'deposit' ? -amount : amount;
    store.update({
      ledger: { ...ledger, [direction]: ledger[direction] + amount },
      cards: cards.map((card) =>
        card.bankId === bankId && card.bankAccount === bankAccount
          ? { ...card, balance: card.balance + change }
          : card,
      ),
    });
    return transfer;
  }

  #findError(direction: TransferDirection, request: BankRequest, amount: number): string {
    const wrongPassword = this.findWrongPassword(request);
    if (wrongPassword) return wrongPassword;
    if (direction === 'deposit') {
      return amount > (this.findCard(request)?.balance ?? 0) ? '银行账户余额不足' : '';
    }
    return amount > this.#counter.value().funds.withdrawable ? '出金金额超过可取资金' : '';
  }
}
