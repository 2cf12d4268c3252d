import type { Order } from '@/ctp-trading/records/order';
import type { Position } from '@/ctp-trading/records/position';
import type { PlaceOrderInput } from '@/ctp-trading/requests/place-order';
import { isWorkingOrderStatus } from '@/ctp-trading/vocabulary/order-status';
import type { RandomStream } from '@/local-market/market/random';
import type { Broker } from './broker';
import type { DeskWindow } from './desk-window';
import { type Answer, type Wish, wishOf } from './wishes';

export type OrderInput = PlaceOrderInput & { readonly clientOrderId: string };

export type Act = (trader: Trader, window: DeskWindow) => void;

/** What there is to do; what stands more than once is done more often. */
export type Acts = readonly (readonly [name: string, act: Act])[];

/** Somebody who does at random what traders do, and remembers what he was told of every order. */
export class Trader {
  readonly wishes: Wish[] = [];
  /** Orders whose cancel was called sent. */
  readonly cancelled: Order[] = [];
  /** Commands that are not answered yet. */
  readonly waiting = new Set<Promise<unknown>>();
  readonly #random: RandomStream;
  readonly #broker: Broker;
  readonly #windows: readonly DeskWindow[];
  /** No two orders are alike, so that notices can name them. */
  readonly #prices = new Set<string>();

  constructor(random: RandomStream, broker: Broker, windows: readonly DeskWindow[]) {
    this.#random = random;
    this.#broker = broker;
    this.#windows = windows;
    for (const window of windows) window.answerRisk = () => this.chance(0.7);
  }

  /** Yields what it was. */
  act(acts: Acts): string {
    const window = this.pick(this.#windows)!;
    const [name, run] = this.pick(acts)!;
    run(this, window);
    return name;
  }

  place(
    window: DeskWindow,
    input: OrderInput | undefined,
    read: (result: unknown) => [Answer, string],
  ): void {
    if (input) this.follow(window.invoke({ type: 'place-order', input }).then(read), this.wish(input));
  }

  wish(input: OrderInput): Wish {
    const wish = wishOf(input);
    this.wishes.push(wish);
    return wish;
  }

  /** Waits for a command; what it yields is what the trader was told of his wish. */
  follow(result: Promise<unknown>, wish?: Wish): void {
    const told = result.then(
      (answer) => answer as [Answer, string],
      (error: Error): [Answer, string] => ['refused', error.message],
    );
    const done = told.then((answer) => {
      if (wish) [wish.answer, wish.words] = answer;
      this.waiting.delete(done);
    });
    this.waiting.add(done);
  }

  /** At a price that finds takers, or one that rests. */
  order(
    { state }: DeskWindow,
    terms: Pick<OrderInput, 'instrumentId' | 'direction' | 'volume'> & Required<Pick<OrderInput, 'offset'>>,
  ): OrderInput | undefined {
    const { instrumentId, direction, offset, volume } = terms;
    const instrument = state.instruments.find((known) => known.instrumentId === instrumentId);
    const { contracts, quotes, now } = this.#broker.readBook();
    const contract = contracts.find(instrumentId, now());
    if (!instrument || !contract || volume <= 0) return undefined;
    const { exchangeId, priceTick } = instrument;
    const step = (direction === 'LONG') === this.chance(0.6) ? priceTick : -priceTick;
    const isResting = (direction === 'LONG') !== step > 0;
    let price = quotes.of(contract, now()).last + (isResting ? 8 * step : 0);
    do price += step;
    while (this.#prices.has(`${instrumentId} ${price}`));
    this.#prices.add(`${instrumentId} ${price}`);
    const clientOrderId = `wish-${this.#prices.size}`;
    return { clientOrderId, instrumentId, exchangeId, direction, offset, volume, price };
  }

  /** In one of the futures that the account has to do with. */
  pickPosition({ state }: DeskWindow): Position | undefined {
    return this.pick(
      Object.values(state.positions).filter(({ instrumentId }) => /^(rb|m|cu)\d+$/.test(instrumentId)),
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
