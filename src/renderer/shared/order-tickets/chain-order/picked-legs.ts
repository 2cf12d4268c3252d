import { resolveLegInstrumentId } from '@/strategy-core/legs/leg-selection';
import type { OptionLeg, UnderlyingLeg } from '@/strategy-core/legs/leg-types';
import type { OrderTicketDraft, TicketTab } from '../ticket/ticket-draft';

/** What the next order of a chain consists of, in the order of the clicks. */
export interface PickedLegs {
  readonly optionLegs: readonly OptionLeg[];
  readonly underlyingLegs: readonly UnderlyingLeg[];
}

export const NO_LEGS: PickedLegs = { optionLegs: [], underlyingLegs: [] };

export const hasLegs = ({ optionLegs, underlyingLegs }: PickedLegs): boolean =>
  optionLegs.length + underlyingLegs.length > 0;

/** The next order of one chain. */
export interface ChainOrder extends PickedLegs {
  /** The ticket's name; every order has one of its own. */
  readonly ticketId: string;
  readonly productUnd: string;
  /** When the user last picked a leg; of several tickets on a tab the latest is shown. */
  readonly pickedAt: number;
  /** These two stay for the next order, as no leg does. */
  readonly quantity: number;
  readonly timeInForce: string;
  /** The ticket's legs whose price the market or the user has settled. */
  readonly pricedLegIds: ReadonlySet<string>;
  /** What the ticket shows when it comes back. */
  readonly tab?: TicketTab | undefined;
}

export const NO_ORDER: ChainOrder = {
  ...NO_LEGS,
  ticketId: '',
  productUnd: '',
  pickedAt: 0,
  quantity: 1,
  timeInForce: 'GFD',
  pricedLegIds: new Set(),
};

/** The first leg opens a new ticket, other legs join it. */
export const withLegs = (order: ChainOrder, productUnd: string, legs: PickedLegs): ChainOrder => ({
  ...order,
  ...legs,
  productUnd,
  pickedAt: performance.now(),
  ...(!(hasLegs(order) && order.productUnd === productUnd) && {
    ticketId: crypto.randomUUID(),
    pricedLegIds: new Set(),
    tab: undefined,
  }),
});

export const withoutLegs = (order: ChainOrder): ChainOrder =>
  hasLegs(order) ? { ...order, ...NO_LEGS } : order;

/** Beside a ticket: legs that were picked elsewhere, and that it doesn't send. */
export function describeOtherLegs(legs: readonly (OptionLeg | UnderlyingLeg)[]): string | undefined {
  if (legs.length === 0) return undefined;
  const names = legs.map(
    (leg) => `${leg.orderSide === 'buy' ? '买入' : '卖出'} ${resolveLegInstrumentId(leg)}`,
  );
  return `未计入此委托：${names.join('、')}`;
}

type Edited = Pick<OrderTicketDraft, 'legs' | 'quantity' | 'timeInForce' | 'tab'>;

/** Takes out what the user has taken out of the ticket. */
export function withLegsOf(order: ChainOrder, { legs }: Pick<Edited, 'legs'>): ChainOrder {
  const kept = new Set(legs.map(({ sourceLegId }) => sourceLegId));
  const isKept = ({ id }: { id: string }) => kept.has(id);
  if (order.optionLegs.every(isKept) && order.underlyingLegs.every(isKept)) return order;
  return {
    ...order,
    optionLegs: order.optionLegs.filter(isKept),
    underlyingLegs: order.underlyingLegs.filter(isKept),
  };
}

/** What was settled in the ticket, for when it is shown again. */
export function withTerms(order: ChainOrder, draft: Edited, pricedLegIds: ReadonlySet<string>): ChainOrder {
  const edited = new Map(draft.legs.map((leg) => [leg.sourceLegId, leg]));
  const settle = <Leg extends OptionLeg | UnderlyingLeg>(leg: Leg): Leg => {
    const { price, ratioQuantity } = edited.get(leg.id) ?? {};
    return price === undefined || ratioQuantity === undefined
      ? leg
      : { ...leg, price, quantity: ratioQuantity };
  };
  return {
    ...order,
    tab: draft.tab,
    quantity: draft.quantity,
    timeInForce: draft.timeInForce ?? order.timeInForce,
    optionLegs: order.optionLegs.map(settle),
    underlyingLegs: order.underlyingLegs.map(settle),
    pricedLegIds,
  };
}
