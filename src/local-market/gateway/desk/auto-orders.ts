import type { Offset } from '@/ctp-trading/vocabulary/offsets';
import type { AccountStore } from '../account/account-store';
import type { Contract } from '../contracts/contract';
import type { AutoChild, AutoMode, AutoOrder } from '../exchange/auto-order';
import { type LotChoice, splitsClosing } from '../exchange/holdings';
import type { Order } from '../exchange/order';
import { closableVolume } from './closing';
import type { OrderDesk, OrderRequest, OrderRoute } from './order-desk';
import { isRefusal, type Refusal } from './refusal';

interface AutoContext {
  readonly store: AccountStore;
  readonly orders: OrderDesk;
  readonly findContract: (id: string) => Contract | undefined;
  readonly onChange: (order: AutoOrder) => void;
  /** A later part was refused, after others had gone out. */
  readonly onRefusal: (part: OrderRequest, refusal: Refusal) => void;
}

/** Parts orders between closing and opening, so that the client need not. */
export class AutoOrders {
  readonly #context: AutoContext;

  constructor(context: AutoContext) {
    this.#context = context;
  }

  find(parentId: string): AutoOrder | undefined {
    return this.#context.store.current.autoOrders.find((order) => order.parentId === parentId);
  }

  /** The parts go out one after the other; the first refusal ends it. Nothing sent at all is a refusal. */
  submit(request: OrderRequest, parentId: string, mode: AutoMode, route: OrderRoute): AutoOrder | Refusal {
    const { store, orders, findContract, onChange, onRefusal } = this.#context;
    const contract = findContract(request.contractId);
    if (!contract) return { code: '16', message: 'CTP:找不到合约' };
    const { clientOrderId, ...terms } = request;
    const children: AutoChild[] = [];
    for (const part of this.#plan(request, contract, mode)) {
      const childId = children.length === 0 ? clientOrderId : `${clientOrderId}-${children.length + 1}`;
      const child = { ...request, ...part, clientOrderId: childId };
      const result = orders.submit(child, route);
      if (isRefusal(result)) {
        if (children.length === 0) return result;
        onRefusal(child, result);
        break;
      }
      children.push({ ...part, clientOrderId: childId });
    }
    const order: AutoOrder = { parentId, terms, mode, children };
    store.update({ autoOrders: [...store.current.autoOrders, order] });
    onChange(order);
    return order;
  }

  noteOrder(order: Order): void {
    const parent = this.#context.store.current.autoOrders.find(({ children }) =>
      children.some(({ clientOrderId }) => clientOrderId === order.clientOrderId),
    );
    if (parent) this.#context.onChange(parent);
  }

  #plan(
    request: OrderRequest,
    contract: Contract,
    mode: AutoMode,
  ): { readonly offset: Offset; readonly volume: number }[] {
    const todayFirst: readonly Offset[] = ['CLOSETODAY', 'CLOSEYESTERDAY'];
    const closings = !splitsClosing(contract.exchange)
      ? (['CLOSE'] as const)
      : mode === 'AUTO_TODAY_FIRST'
        ? todayFirst
        : todayFirst.toReversed();
    let left = request.volume;
    const parts = closings.map((offset) => {
      const volume = Math.min(left, this.#closable({ ...request, offset }, contract));
      left -= volume;
      return { offset, volume };
    });
    return [...parts, { offset: 'OPEN' as const, volume: left }].filter(({ volume }) => volume > 0);
  }

  #closable({ side, offset, hedgeFlag }: OrderRequest, contract: Contract): number {
    if (contract.kind === 'spread') return 0;
    const { store, findContract } = this.#context;
    const choices: Partial<Record<Offset, LotChoice>> = { CLOSETODAY: 'today', CLOSEYESTERDAY: 'earlier' };
    const leg = { contract, side, offset, hedgeFlag };
    return Math.max(0, closableVolume(store.current, leg, findContract, choices[offset] ?? 'all'));
  }
}
