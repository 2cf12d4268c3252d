import { roundPriceToTick } from '@/shared-core/format/prices';
import type { AccountStore } from '../account/account-store';
import type { Valuation } from '../account/valuation';
import type { Contract } from '../contracts/contract';
import type { ContractList } from '../contracts/contract-list';
import type { Quote } from '../contracts/quote';
import type { Quotes } from '../contracts/quotes';
import { legsOf } from '../exchange/legs';
import { queueAheadOf, reachableLevels, serveRestingOrder, takeLevels } from '../exchange/matching';
import {
  isSameOrder,
  isWorking,
  type Order,
  type OrderNumber,
  type OrderTerms,
  remainingOf,
} from '../exchange/order';
import { findExchangeRefusal } from '../exchange/order-checks';
import type { FaultPlan } from '../faults/fault-plan';
import { findClosingRefusal } from './closing';
import { Offers } from './offers';
import { OrderRecords, type OrderReports } from './order-records';
import type { Refusal } from './refusal';

export interface OrderRequest extends OrderTerms {
  readonly clientOrderId: string;
}

/** Who has sent an order, as the front numbers its sessions. */
export interface OrderRoute {
  readonly frontId: number;
  readonly sessionId: number;
}

export interface DeskContext {
  readonly now: () => number;
  readonly tradingDay: () => string;
  readonly store: AccountStore;
  readonly contracts: ContractList;
  readonly quotes: Quotes;
  readonly valuation: Valuation;
  readonly reports: OrderReports;
  readonly faults: FaultPlan;
}

/** Takes orders to the exchange, and keeps them there until they trade or are cancelled. */
export class OrderDesk {
  readonly #context: DeskContext;
  readonly #records: OrderRecords;
  readonly #offers = new Offers();
  /** By the front's reference: the most that an order gets with each move of the market, where something holds it back. */
  readonly #rations = new Map<string, number>();

  constructor(context: DeskContext) {
    this.#context = context;
    this.#records = new OrderRecords(context);
  }

  /** An order that only the exchange refuses is taken here: its report tells. */
  submit(request: OrderRequest, route: OrderRoute): Order | Refusal {
    const { now, store, contracts, quotes, faults } = this.#context;
    const at = now();
    const contract = contracts.find(request.contractId, at);
    if (!contract) return { code: '16', message: 'CTP:找不到合约' };
    const refusal =
      findClosingRefusal(store.current, request, contract, (id) => contracts.find(id, at)) ??
      this.#findFundsRefusal(request, contract, at);
    if (refusal) return refusal;

    const quote = quotes.of(contract, at);
    const reason =
      faults.take('reject-order')?.message ??
      findExchangeRefusal(request, contract, quote.isOpen, quotes.limitsOf(contract, at));
    this.#offers.look(request.contractId, quote);
    const order = this.#records.add({
      ...request,
      ...route,
      exchange: contract.exchange,
      traded: 0,
      status: reason ? 'CANCELED' : 'WORKING',
      statusMessage: reason ? `已撤单报单被拒绝${contract.exchange}:${reason}` : '未成交',
      queueAhead: queueAheadOf(request, quote),
    });
    return reason ? order : this.#takeOffers(order, contract, quote);
  }

  /** An order that still works afterwards has not been let go. */
  cancel(number: OrderNumber): Order | Refusal {
    const order = this.#context.store.current.orders.find((known) => isSameOrder(known, number));
    if (!order) return { code: 'ORDER_NOT_FOUND', message: 'CTP:撤单找不到相应报单' };
    if (!isWorking(order)) return { code: '26', message: 'CTP:报单已全成交或已撤销，不能再撤' };
    this.#records.count(order.contractId, 'cancels');
    const rejection = this.#context.faults.take('reject-cancel');
    if (rejection) {
      this.#context.reports.cancelRejected(order, rejection.message);
      return order;
    }
    return this.#records.change(order, { status: 'CANCELED', statusMessage: '已撤单' });
  }

  /** The market has moved on: resting orders may trade now. */
  serveRestingOrders(): void {
    const { now, store, contracts, quotes } = this.#context;
    const at = now();
    const lotsTraded = new Map<string, number>();
    for (const order of store.current.orders.filter(isWorking)) {
      const { contractId, price, side } = order;
      const contract = contracts.find(contractId, at);
      const quote = contract && quotes.of(contract, at);
      const ration = this.#rations.get(order.orderRef) ?? Number.POSITIVE_INFINITY;
      if (!contract || !quote?.isOpen || ration === 0) continue;
      const lots = lotsTraded.get(contractId) ?? this.#offers.look(contractId, quote);
      const served = serveRestingOrder(
        { ...order, remaining: Math.min(remainingOf(order), ration) },
        { ...quote, ...this.#offers.leftOf(contractId, quote) },
        lots,
      );
      lotsTraded.set(contractId, Math.max(0, lots - served.volume));
      if (served.volume > 0) {
        this.#offers.take(contractId, quote, side, served.volume);
        this.#fill(order, contract, { price, volume: served.volume });
      } else if (served.queueAhead !== order.queueAhead) {
        this.#records.replace({ ...order, queueAhead: served.queueAhead });
      }
    }
  }

  #findFundsRefusal(request: OrderRequest, contract: Contract, at: number): Refusal | undefined {
    if (request.offset !== 'OPEN') return undefined;
    const { valuation, store } = this.#context;
    const { margin, commission, premium } = valuation.ofOrder(request, contract, at);
    const { available } = valuation.of(store.current, at).funds;
    return margin + commission + premium > available ? { code: '31', message: 'CTP:资金不足' } : undefined;
  }

  #takeOffers(order: Order, contract: Contract, quote: Quote): Order {
    const { contractId, side, priceType, timeInForce } = order;
    const levels = reachableLevels(order, this.#offers.leftOf(contractId, quote));
    const shortage = this.#context.faults.take('partial-fill');
    if (shortage) this.#rations.set(order.orderRef, shortage.rest ?? 0);
    const wanted = Math.min(order.volume, shortage?.volume ?? order.volume);
    let current = order;
    for (const taken of takeLevels(wanted, levels, timeInForce)) {
      this.#offers.take(contractId, quote, side, taken.volume);
      current = this.#fill(current, contract, taken);
    }
    const mayRest = priceType === 'LIMIT' && timeInForce === 'GFD';
    if (mayRest || !isWorking(current)) return current;
    return this.#records.change(current, { status: 'CANCELED', statusMessage: '已撤单，剩余数量自动撤销' });
  }

  #fill(order: Order, contract: Contract, { price, volume }: Pick<Order, 'price' | 'volume'>): Order {
    const traded = order.traded + volume;
    const isDone = traded === order.volume;
    // First, since the order's report carries the counts: a spread's trades carry those of its legs.
    this.#records.count(order.contractId, 'trades');
    const changed = this.#records.change(order, {
      traded,
      status: isDone ? 'FILLED' : 'WORKING',
      statusMessage: isDone ? '全部成交' : '部分成交',
      queueAhead: 0,
    });
    // A spread trades at its near month's price there, and at whatever the difference leaves in the far month.
    const { quotes, now } = this.#context;
    const near = contract.kind === 'spread' ? quotes.of(contract.near, now()).last : price;
    legsOf(contract, order).forEach((leg, index) => {
      const legPrice = index === 0 ? near : roundPriceToTick(near - price, contract.tick);
      this.#records.addTrade(changed, { ...leg, price: legPrice, volume });
    });
    return changed;
  }
}
