import { HOUR_MS, MINUTE_MS, parseDay } from '@/shared-core/clock';
import { getProductFromInstrument, parseInstrumentId } from '@/shared-core/instruments/instrument-id';
import type { Product } from '../../market/catalogue/products';
import type { SimulatedMarket } from '../../market/simulated-market';
import type { Contract, Outright } from './contract';
import { createContracts, isListedHere } from './create-contracts';
import { isListedAtExchange } from './is-listed';

const DAY_BEGINS_EARLY_MS = 10 * MINUTE_MS;

/** When every exchange stands in that trading day. */
export const noonOf = (day: string): number => parseDay(day)! + 12 * HOUR_MS;

/**
 * What trades on the broker's trading day, also where an exchange begins that day only in the morning. Products are
 * worked out when somebody first asks about them.
 */
export class ContractList {
  readonly products: readonly Product[];
  readonly #market: SimulatedMarket;
  #tradingDay = '';
  #byProduct = new Map<string, ReadonlyMap<string, Contract>>();
  /** Terms never change, so a contract that was found once need not be looked for again. */
  readonly #found = new Map<string, Contract>();

  constructor(market: SimulatedMarket) {
    this.#market = market;
    this.products = market.products.filter(isListedHere);
  }

  /** Brokers begin the new day a while before the exchanges do, so that nobody logs in when they open. */
  tradingDayAt(at: number): string {
    return this.#market.tradingDayAt(at + DAY_BEGINS_EARLY_MS);
  }

  ofProduct(product: Product, at: number): ReadonlyMap<string, Contract> {
    const tradingDay = this.tradingDayAt(at);
    if (tradingDay !== this.#tradingDay) {
      this.#tradingDay = tradingDay;
      this.#byProduct = new Map();
    }
    let contracts = this.#byProduct.get(product.code);
    if (!contracts) {
      const created = createContracts(this.#market, product, noonOf(tradingDay));
      contracts = new Map(created.map((contract) => [contract.id, contract]));
      this.#byProduct.set(product.code, contracts);
    }
    return contracts;
  }

  /** What trades at the moment under that code. */
  find(id: string, at: number): Contract | undefined {
    const found = this.#found.get(id);
    if (found) return this.isListed(found, at) ? found : undefined;
    const parts = parseInstrumentId(id);
    const code = parts.kind === 'combination' ? parts.leg1 : id;
    const product = this.#market.product(getProductFromInstrument(code));
    const contract = product && this.ofProduct(product, at).get(id);
    if (contract) this.#found.set(id, contract);
    return contract;
  }

  isListed(contract: Contract, at: number): boolean {
    return isListedAtExchange(this.#market, contract, noonOf(this.tradingDayAt(at)));
  }

  /** For what somebody holds since a trading day, even when the clock stands before that day. */
  getOutright(id: string, at: number, heldOn: string): Outright {
    const contract = this.find(id, at) ?? this.#found.get(id) ?? this.find(id, noonOf(heldOn));
    if (!contract || contract.kind === 'spread') throw new Error(`${id} is no contract`);
    return contract;
  }
}
