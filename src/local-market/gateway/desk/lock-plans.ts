import type { Direction } from '@/ctp-trading/vocabulary/directions';
import type { AccountStore } from '../account/account-store';
import { positionSideOf } from '../exchange/book-fill';
import { findHolding, volumeOf } from '../exchange/holdings';
import { isWorking, type Order, remainingOf } from '../exchange/order';
import type { OrderRequest } from './order-desk';
import { isRefusal, type Refusal } from './refusal';

/** What a client saw of his positions when he decided to protect one by its opposite. */
export interface LockContext {
  readonly planId: string;
  readonly protectedSide: Direction;
  readonly longRevision: number;
  readonly shortRevision: number;
  readonly loginGeneration: number;
}

const REFUSALS = {
  invalid: { code: 'INVALID_LOCK_CONTEXT', message: '锁仓订单参数无效' },
  stale: { code: 'LOCK_PLAN_STALE', message: '持仓已变化' },
  notNeeded: { code: 'LOCK_NOT_NEEDED', message: '当前持仓无需重复锁仓' },
} as const satisfies Record<string, Refusal>;

/** Lets positions be locked once, and only by who knows them as they are. */
export class LockPlans {
  readonly #store: AccountStore;
  /** Lots that a plan may still open: a large lock comes in several orders. */
  readonly #open = new Map<string, number>();

  constructor(store: AccountStore) {
    this.#store = store;
  }

  submit(
    request: OrderRequest,
    context: LockContext,
    loginGeneration: number,
    place: () => Order | Refusal,
  ): Order | Refusal {
    const { planId, protectedSide } = context;
    const side = positionSideOf(request.side, 'OPEN');
    if (!planId || request.offset !== 'OPEN' || side === protectedSide) return REFUSALS.invalid;
    const known = this.#open.get(planId);
    if (known === undefined && !this.#isCurrent(request, context, loginGeneration)) return REFUSALS.stale;
    const open = known ?? this.#exposure(request, protectedSide);
    if (request.volume > open) return REFUSALS.notNeeded;
    const result = place();
    if (!isRefusal(result)) this.#open.set(planId, open - request.volume);
    return result;
  }

  #isCurrent(
    { contractId, hedgeFlag }: OrderRequest,
    { longRevision, shortRevision, loginGeneration: seen }: LockContext,
    loginGeneration: number,
  ): boolean {
    const { holdings } = this.#store.current;
    const revisionOf = (side: Direction) =>
      findHolding(holdings, { contractId, side, hedgeFlag })?.revision ?? 0;
    return (
      seen === loginGeneration && longRevision === revisionOf('LONG') && shortRevision === revisionOf('SHORT')
    );
  }

  /** What is not covered by the other side, nor will be by orders under way. */
  #exposure({ contractId, hedgeFlag }: OrderRequest, protectedSide: Direction): number {
    const { holdings, orders } = this.#store.current;
    const volume = (side: Direction) => volumeOf(findHolding(holdings, { contractId, side, hedgeFlag }));
    const other = protectedSide === 'LONG' ? 'SHORT' : 'LONG';
    const opening = orders
      .filter((order) => isWorking(order) && order.offset === 'OPEN' && order.contractId === contractId)
      .filter((order) => order.hedgeFlag === hedgeFlag && positionSideOf(order.side, 'OPEN') === other)
      .reduce((sum, order) => sum + remainingOf(order), 0);
    return volume(protectedSide) - volume(other) - opening;
  }
}
