import type { Quote } from '../contracts/quote';
import type { OrderSide } from '../exchange/book-fill';
import { withoutTaken } from '../exchange/matching';

/**
 * The offers that are left for the account. The simulated market never notices what the account takes, so that
 * is kept here until the next quote brings new offers.
 */
export class Offers {
  readonly #taken = new Map<string, { readonly time: number; BUY: number; SELL: number }>();
  readonly #volumes = new Map<string, number>();

  leftOf(contractId: string, quote: Quote): Pick<Quote, 'bids' | 'asks'> {
    const taken = this.#takenOf(contractId, quote);
    return { asks: withoutTaken(quote.asks, taken.BUY), bids: withoutTaken(quote.bids, taken.SELL) };
  }

  take(contractId: string, quote: Quote, side: OrderSide, volume: number): void {
    this.#takenOf(contractId, quote)[side] += volume;
  }

  /** Yields the lots that others have traded since the last look. */
  look(contractId: string, { volume }: Quote): number {
    const before = this.#volumes.get(contractId) ?? volume;
    this.#volumes.set(contractId, volume);
    return Math.max(0, volume - before);
  }

  #takenOf(contractId: string, { time }: Quote) {
    const known = this.#taken.get(contractId);
    if (known?.time === time) return known;
    const taken = { time, BUY: 0, SELL: 0 };
    this.#taken.set(contractId, taken);
    return taken;
  }
}
