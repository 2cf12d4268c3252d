import type { SimulatedMarket } from '../market/simulated-market';
import type { Account } from './account/account';
import { AccountStore } from './account/account-store';
import { carryForward, dropLaterRecords } from './account/carry-forward';
import { type AccountValue, Valuation } from './account/valuation';
import { ContractList } from './contracts/contract-list';
import { Quotes } from './contracts/quotes';
import { closableVolume } from './desk/closing';
import { OrderDesk } from './desk/order-desk';
import type { OrderReports } from './desk/order-records';
import { legsOf } from './exchange/legs';
import type { OrderTerms } from './exchange/order';
import { FaultPlan } from './faults/fault-plan';

export interface CounterOptions {
  readonly market: SimulatedMarket;
  readonly now: () => number;
  readonly account: Account;
  readonly save: (account: Account) => void;
  readonly reports: OrderReports;
  readonly faults?: FaultPlan;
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

  constructor({ market, now, account, save, reports, faults = new FaultPlan() }: CounterOptions) {
    this.market = market;
    this.now = now;
    this.contracts = new ContractList(market);
    this.quotes = new Quotes(market);
    this.valuation = new Valuation(this.contracts, this.quotes);
    this.store = new AccountStore(dropLaterRecords(account, now(), this.tradingDay()), save);
    this.orders = new OrderDesk({ ...this.#tools(), tradingDay: () => this.tradingDay(), reports, faults });
  }

  get account(): Account {
    return this.store.current;
  }

  tradingDay(): string {
    return this.contracts.tradingDayAt(this.now());
  }

  value(): AccountValue {
    return this.valuation.of(this.account, this.now());
  }

  /** Lots that an order could close now. */
  closableVolume(terms: Pick<OrderTerms, 'contractId' | 'side' | 'offset' | 'hedgeFlag'>): number {
    const findContract = (id: string) => this.contracts.find(id, this.now());
    const contract = findContract(terms.contractId);
    const legs = contract ? legsOf(contract, terms) : [];
    return Math.min(...legs.map((leg) => closableVolume(this.account, leg, findContract)));
  }

  /** Serves another client from now on. */
  serve(account: Account): void {
    this.store.update(dropLaterRecords(account, this.now(), this.tradingDay()));
    this.turnDay();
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
