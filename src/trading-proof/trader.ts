import type { Order } from '@/ctp-trading/records/order';
import type { RepriceOrderResult } from '@/ctp-trading/requests/change-order';
import type { RandomStream } from '@/local-market/market/random-stream';
import type { Broker } from './broker';
import { Choices } from './choices';
import type { DeskWindow } from './desk-window';
import {
  type Answer,
  type CancelledOrder,
  type OrderInput,
  type OrderWish,
  readAnswer,
} from './wishes/order-wish';
import { type RecordWish, readRecords } from './wishes/record-wish';

/** Something that a trader does in a window. It ends at once; what he is told comes later. */
type Act = (trader: Trader, window: DeskWindow) => void;

/** What there is to do; what stands more than once is done more often. */
export type Acts = readonly (readonly [name: string, act: Act])[];

/** Somebody who does at random what traders do, and remembers what he was told of everything. */
export class Trader extends Choices {
  readonly orders: OrderWish[] = [];
  readonly records: RecordWish[] = [];
  /** Orders whose cancel was called sent. */
  readonly cancelled: CancelledOrder[] = [];
  /** Commands that are not answered yet. */
  readonly waiting = new Set<Promise<unknown>>();
  readonly #windows: readonly DeskWindow[];

  constructor(random: RandomStream, broker: Broker, windows: readonly DeskWindow[]) {
    super(random, broker);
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

  place(window: DeskWindow, input: OrderInput | undefined, kind?: OrderWish['kind']): void {
    if (!input) return;
    this.follow(window.invoke({ type: 'place-order', input }).then(readAnswer), this.wish(input, kind));
  }

  amend(window: DeskWindow, order: Order, input: OrderInput): void {
    const { clientOrderId: replacementClientOrderId, price: newPrice, volume: replacementVolume } = input;
    const result = window.invoke({
      type: 'reprice-order',
      input: {
        cancelInput: toCancelOrderInput(order),
        newPrice,
        replacementVolume,
        replacementClientOrderId,
        repriceIntentId: `intent-${replacementClientOrderId}`,
      },
    });
    this.follow(result.then(readRepriceAnswer), this.wish(input, 'replacement'));
  }

  cancel(window: DeskWindow, order: Order): void {
    const result = window.invoke({ type: 'cancel-order', input: toCancelOrderInput(order) });
    this.follow(
      result.then((answer) => {
        if (answer?.success) this.cancelled.push(order);
        return ['sent', ''];
      }),
    );
  }

  /** Means all that he has asked for so far, whether it has been reported or not. */
  cancelAll(window: DeskWindow): void {
    // A batch may still be on its way out of the window.
    const asked = this.orders.filter(({ kind }) => kind !== 'part of a batch').map(({ input }) => input);
    this.cancelled.push(...asked);
    window.send({ type: 'cancel-all-orders' });
  }

  // What he remembers

  wish(input: OrderInput, kind: OrderWish['kind'] = 'order'): OrderWish {
    const wish: OrderWish = { input, kind };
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
}

function toCancelOrderInput({
  orderSysId,
  orderId,
  clientOrderId,
  instrumentId,
  exchangeId,
  orderRef,
}: Order) {
  return { orderSysId, orderId, clientOrderId, instrumentId, exchangeId, orderRef };
}

function readRepriceAnswer(result: RepriceOrderResult): [Answer, string] {
  if (result.status === 'submitted') return ['sent', ''];
  return [result.status === 'replacement-unknown' ? 'unknown' : 'refused', JSON.stringify(result)];
}
