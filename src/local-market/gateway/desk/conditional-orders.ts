import { randomUUID } from 'node:crypto';
import type { Counter } from '../counter';
import {
  type ConditionalOrder,
  type ConditionalTerms,
  isTriggeredAt,
  isWaiting,
  marketPriceOf,
} from '../exchange/conditional-order';
import type { OrderRoute } from './order-desk';
import { isRefusal, type Refusal } from './refusal';

interface ConditionalContext {
  readonly counter: Counter;
  /** The way to the exchange, while there is one. */
  readonly findRoute: () => OrderRoute | undefined;
  /** The front has gone away with an order on its way: nobody knows what has become of that. */
  readonly hasLostOrder: () => boolean;
  readonly onChange: (order: ConditionalOrder) => void;
}

const NOT_FOUND: Refusal = { code: 'NOT_FOUND', message: '条件单不存在' };
const ALREADY_SENT: Refusal = { code: 'NOT_WAITING', message: '条件单已触发或已撤销' };

/** Holds stop orders and sends the real ones when their price is reached. */
export class ConditionalOrders {
  readonly #context: ConditionalContext;

  constructor(context: ConditionalContext) {
    this.#context = context;
  }

  get all(): readonly ConditionalOrder[] {
    return this.#context.counter.account.conditionalOrders;
  }

  create(terms: ConditionalTerms, clientId: string): ConditionalOrder | Refusal {
    const { counter } = this.#context;
    const at = counter.now();
    if (!counter.contracts.find(terms.contractId, at)) return { code: '16', message: 'CTP:找不到合约' };
    const order: ConditionalOrder = {
      ...terms,
      id: randomUUID(),
      clientId,
      isEnabled: true,
      status: 'WAITING',
      createdAt: at,
      updatedAt: at,
    };
    counter.store.update({ conditionalOrders: [order, ...this.all] });
    this.#context.onChange(order);
    return order;
  }

  /** Only what still waits can be changed. */
  change(id: string, changes: Partial<ConditionalOrder>): ConditionalOrder | Refusal {
    const order = this.all.find((known) => known.id === id);
    if (!order) return NOT_FOUND;
    return isWaiting(order) ? this.#replace(order, changes) : ALREADY_SENT;
  }

  cancelAll(): void {
    for (const order of this.all.filter(isWaiting)) this.#replace(order, { status: 'CANCELED' });
  }

  delete(id: string): Refusal | undefined {
    if (!this.all.some((order) => order.id === id)) return NOT_FOUND;
    this.#context.counter.store.update({ conditionalOrders: this.all.filter((order) => order.id !== id) });
    return undefined;
  }

  deleteAll(): void {
    this.#context.counter.store.update({ conditionalOrders: [] });
  }

  /** The market has moved on. What can't be sent now goes on waiting. */
  watchPrices(): void {
    const { counter, findRoute } = this.#context;
    const at = counter.now();
    for (const order of this.all) {
      const route = findRoute();
      if (!isWaiting(order) || !order.isEnabled || !route) continue;
      const contract = counter.contracts.find(order.contractId, at);
      const quote = contract && counter.quotes.of(contract, at);
      if (quote?.isOpen && isTriggeredAt(order, quote.last)) this.#trigger(order, quote.last, route);
    }
  }

  #trigger(order: ConditionalOrder, price: number, route: OrderRoute): void {
    const { counter, hasLostOrder } = this.#context;
    const triggered = { triggeredAt: counter.now(), triggeredPrice: price };
    if (hasLostOrder()) {
      this.#replace(order, { ...triggered, status: 'RECOVERY_REQUIRED' });
      return;
    }
    const clientOrderId = randomUUID();
    const { contractId, offset, hedgeFlag, volume, timeInForce } = order;
    const result = counter.orders.submit(
      {
        clientOrderId,
        contractId,
        offset,
        hedgeFlag,
        volume,
        timeInForce,
        side: order.side === 'BUY_STP' ? 'BUY' : 'SELL',
        priceType: 'LIMIT',
        price: this.#priceOf(order),
      },
      route,
    );
    this.#replace(
      order,
      isRefusal(result)
        ? { ...triggered, status: 'REJECTED', errorCode: result.code, errorMessage: result.message }
        : { ...triggered, status: 'TRIGGERED', clientOrderId, orderSysId: result.sysId },
    );
  }

  #priceOf({ contractId, side, priceMode, limitPrice, triggerPrice }: ConditionalOrder): number {
    const { contracts, quotes, now } = this.#context.counter;
    const contract = contracts.find(contractId, now());
    if (!priceMode || !contract) return limitPrice ?? triggerPrice;
    return marketPriceOf(side, priceMode, quotes.of(contract, now()), contract.tick);
  }

  #replace(order: ConditionalOrder, changes: Partial<ConditionalOrder>): ConditionalOrder {
    const { counter, onChange } = this.#context;
    const changed = { ...order, ...changes, updatedAt: counter.now() };
    counter.store.update({
      conditionalOrders: this.all.map((known) => (known.id === order.id ? changed : known)),
    });
    onChange(changed);
    return changed;
  }
}
