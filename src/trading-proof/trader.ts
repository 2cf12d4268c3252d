import type { Order } from '@/ctp-trading/records/order';
import type { Position } from '@/ctp-trading/records/position';
import type { RepriceOrderResult } from '@/ctp-trading/requests/change-order';
import { isWorkingOrderStatus } from '@/ctp-trading/vocabulary/order-status';
import type { RandomStream } from '@/local-market/market/random';
import type { Broker } from './broker';
import type { DeskWindow } from './desk-window';
import { type Answer, type OrderInput, type OrderWish, readAnswer } from './wishes/order-wish';
import { type RecordWish, readRecords } from './wishes/record-wish';

/** Something that a trader does in a window. It ends at once; what he is told comes later. */
export type Act = (trader: Trader, window: DeskWindow) => void;

/** What there is to do; what stands more than once is done more often. */
export type Acts = readonly (readonly [name: string, act: Act])[];

type OrderTerms = Pick<OrderInput, 'instrumentId' | 'direction' | 'volume'> &
  Required<Pick<OrderInput, 'offset'>>;

/** Somebody who does at random what traders do, and remembers what he was told of everything. */
export class Trader {
  readonly orders: OrderWish[] = [];
  readonly records: RecordWish[] = [];
  /** Orders whose cancel was called sent. */
  readonly cancelled: Order[] = [];
  /** Commands that are not answered yet. */
  readonly waiting = new Set<Promise<unknown>>();
  readonly broker: Broker;
  readonly #random: RandomStream;
  readonly #windows: readonly DeskWindow[];
  /** No two orders are alike, so that notices can name them. */
  readonly #prices = new Set<string>();

  constructor(random: RandomStream, broker: Broker, windows: readonly DeskWindow[]) {
    this.#random = random;
    this.broker = broker;
    this.#windows = windows;
    for (const [key, terms] of readRecords(broker.readBook().account)) {
      this.records.push({ key, terms, answer: 'sent' });
    }
    for (const window of windows) window.answerRisk = () => this.chance(0.7);
  }

  /** Yields what it was. */
  act(acts: Acts): string {
    const window = this.pick(this.#windows)!;
    const [name, run] = this.pick(acts)!;
    run(this, window);
    return name;
  }

  // What tickets end in

  place(window: DeskWindow, input: OrderInput | undefined, mayShrink = false): void {
    if (!input) return;
    this.follow(window.invoke({ type: 'place-order', input }).then(readAnswer), this.wish(input, mayShrink));
  }

  amend(window: DeskWindow, order: Order, input: OrderInput): void {
    const { clientOrderId: replacementClientOrderId, price: newPrice, volume: replacementVolume } = input;
    const result = window.invoke({
      type: 'reprice-order',
      input: {
        ...{ cancelInput: cancelInputOf(order), newPrice, replacementVolume, replacementClientOrderId },
        repriceIntentId: `intent-${replacementClientOrderId}`,
      },
    });
    this.follow(result.then(readRepriceAnswer), this.wish(input, true));
  }

  cancel(window: DeskWindow, order: Order): void {
    const result = window.invoke({ type: 'cancel-order', input: cancelInputOf(order) });
    this.follow(
      result.then((answer) => {
        if (answer?.success) this.cancelled.push(order);
        return ['sent', ''];
      }),
    );
  }

  // What he remembers

  wish(input: OrderInput, mayShrink = false): OrderWish {
    const wish: OrderWish = { input, mayShrink };
    this.orders.push(wish);
    return wish;
  }

  /** For all that the gateway keeps under an id of the client's. */
  want(wanted: Omit<RecordWish, 'answer' | 'words'>, result: Promise<unknown>): void {
    const wish: RecordWish = { ...wanted };
    this.records.push(wish);
    this.follow(
      result.then((): [Answer, string] => ['sent', '']),
      wish,
    );
  }

  /** Waits for a command; what it yields is what the trader was told of his wish. */
  follow(
    result: Promise<[Answer, string] | unknown>,
    wish?: Pick<OrderWish | RecordWish, 'answer' | 'words'>,
  ): void {
    const told = result.then(
      (answer) => answer as [Answer, string],
      ({ message }: Error): [Answer, string] => [message.includes('未知') ? 'unknown' : 'refused', message],
    );
    const done = told.then((answer) => {
      if (wish) [wish.answer, wish.words] = answer;
      this.waiting.delete(done);
    });
    this.waiting.add(done);
  }

  // What he chooses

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

function cancelInputOf({ orderSysId, orderId, clientOrderId, instrumentId, exchangeId, orderRef }: Order) {
  return { orderSysId, orderId, clientOrderId, instrumentId, exchangeId, orderRef };
}

function readRepriceAnswer(result: RepriceOrderResult): [Answer, string] {
  if (result.status === 'submitted') return ['sent', ''];
  return [result.status === 'replacement-unknown' ? 'unknown' : 'refused', JSON.stringify(result)];
}
