import type { Account } from './account';

/** The one place where the account changes. */
export class AccountStore {
  #account: Account;
  readonly #save: (account: Account) => void;

  constructor(account: Account, save: (account: Account) => void) {
    this.#account = account;
    this.#save = save;
  }

  get current(): Account {
    return this.#account;
  }

  update(changes: Partial<Account>): void {
    this.#account = { ...this.#account, ...changes };
    this.#save(this.#account);
  }

  nextNumber(): number {
    const sequence = this.#account.sequence + 1;
    this.update({ sequence });
    return sequence;
  }
}
