import type { Order } from '@/ctp-trading/records/order';
import type { Position } from '@/ctp-trading/records/position';
import { isWorkingOrderStatus } from '@/ctp-trading/vocabulary/order-status';
import type { RandomStream } from '@/local-market/market/random-stream';
import type { Broker } from './broker';
import type { DeskWindow } from './desk-window';
import type { OrderInput } from './wishes/order-wish';

type OrderTerms = Pick<OrderInput, 'instrumentId' | 'direction' | 'volume'> &
  Required<Pick<OrderInput, 'offset'>>;

/** What a trader chooses at random from what he sees. */
export class Choices {
  readonly broker: Broker;
  readonly #random: RandomStream;
  /** No two orders are alike, so that notices can name them. */
  readonly #prices = new Set<string>();

  constructor(random: RandomStream, broker: Broker) {
    this.#random = random;
    this.broker = broker;
  }

  /** At a price that finds takers, or one that rests. */
  order({ state }: DeskWindow, terms: OrderTerms): OrderInput | undefined {
    const { instrumentId, direction, offset, volume } = terms;
    const instrument = state.instruments.find((known) => known.instrumentId === instrumentId);
    const { contracts, quotes, now } = this.broker.readBook();
    const contract = contracts.find(instrumentId, now());
    if (!instrument || !contract || volume <= 0) return undefined;
    const { exchangeId, priceTick } = instrument;
    const isTaking = this.chance(0.6);
    const away = (direction === 'LONG') === isTaking ? 1 : -1;
    const last = Math.round(quotes.of(contract, now()).last / priceTick);
    let steps = last + (isTaking ? 0 : 8 * away);
    do steps += away;
    while (this.#prices.has(`${instrumentId} ${steps}`));
    // Nobody gives away a cheap option for nothing.
    while (contract.kind !== 'spread' && (steps <= 0 || this.#prices.has(`${instrumentId} ${steps}`)))
      steps += 1;
    this.#prices.add(`${instrumentId} ${steps}`);
    const clientOrderId = `wish-${this.#prices.size}`;
    // With the dust of its arithmetic, as windows send it.
    return { clientOrderId, instrumentId, exchangeId, direction, offset, volume, price: steps * priceTick };
  }

  /** Of what can be closed by itself. */
  pickPosition({ state }: DeskWindow): Position | undefined {
    return this.pick(
      Object.values(state.positions).filter(({ instrumentId }) => !instrumentId.includes('&')),
    );
  }

  /** Mostly one that can still be changed. */
  pickOrder({ state }: DeskWindow): Order | undefined {
    const working = state.orders.filter((order) => isWorkingOrderStatus(order.status));
    return this.pick(working.length > 0 && this.chance(0.9) ? working : state.orders);
  }

  lots(most: number): number {
    return 1 + Math.floor(this.#random.uniform() * Math.min(most, 6));
  }

  chance(probability: number): boolean {
    return this.#random.uniform() < probability;
  }

  pick<T>(list: readonly T[]): T | undefined {
    return list[Math.floor(this.#random.uniform() * list.length)];
  }
}
