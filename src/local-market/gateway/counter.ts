import type { SimulatedMarket } from '../market';
import type { Account } from './account/account';
import { AccountStore } from './account/account-store';
import { carryForward, dropLaterRecords } from './account/carry-forward';
import { type AccountValue, Valuation } from './account/valuation';
import { ContractList } from './contracts/contract-list';
import { Quotes } from './contracts/quotes';
import { OrderDesk, type OrderReports } from './desk/order-desk';

export interface CounterOptions {
  readonly market: SimulatedMarket;
  readonly now: () => number;
  readonly account: Account;
  readonly save: (account: Account) => void;
  readonly reports: OrderReports;
}

/** The broker's counter: one client's account, and the way to the exchanges. */
export class Counter {
  readonly market: SimulatedMarket;
  readonly now: () => number;
  readonly contracts: ContractList;
  readonly quotes: Quotes;
  readonly valuation: Valuation;
  readonly store: AccountStore;
  readonly orders: OrderDesk;

  constructor({ market, now, account, save, reports }: CounterOptions) {
    this.market = market;
    this.now = now;
    this.contracts = new ContractList(market);
    this.quotes = new Quotes(market);
    this.valuation = new Valuation(this.contracts, this.quotes);
    this.store = new AccountStore(dropLaterRecords(account, now(), this.tradingDay()), save);
    this.orders = new OrderDesk({ ...this.#tools(), tradingDay: () => this.tradingDay(), reports });
  }

  get account(): Account {
    return this.store.current;
  }

  tradingDay(): string {
    return this.market.tradingDayAt(this.now());
  }

  value(): AccountValue {
    return this.valuation.of(this.account, this.now());
  }

  /** Settles the days that have ended since. True: another one has begun. */
  turnDay(): boolean {
    const { account } = this;
    const carried = carryForward(account, this.tradingDay(), this.#tools());
    if (carried === account) return false;
    this.store.update(carried);
    return true;
  }

  #tools() {
    const { market, now, contracts, quotes, valuation, store } = this;
    return { market, now, contracts, quotes, valuation, store };
  }
}
