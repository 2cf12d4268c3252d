import type { Order } from '@/ctp-trading/records/order';
import { roundPriceToTick } from '@/shared-core/format/prices';
import { removeOrderTicketLeg, updateOrderTicketLeg } from './ticket-changes';
import type { OrderTicketDraft, TicketLeg } from './ticket-draft';
import {
  type NormalizedTicket,
  normalizeOrderTicketVolumeLimits,
  type TicketVolumeRules,
} from './ticket-volume-limits';

/** What a ticket's panel knows. The draft is what it shows, and nothing else is ever sent. */
export interface TicketState {
  readonly draft: OrderTicketDraft;
  /** As whoever opened the ticket last gave it. */
  readonly given: OrderTicketDraft;
  /** Legs whose price the market or the user has settled: the market does not touch them again. */
  readonly pricedLegIds: ReadonlySet<string>;
  /** What the exchanges' limits have changed or found wrong; a new record each time there is something to say. */
  readonly feedback: Pick<NormalizedTicket, 'warnings' | 'errors'>;
  /** An amended order has been seen, so that its end can be told from a list that is not there yet. */
  readonly hasSeenOriginal: boolean;
}

export type TicketAction =
  | { readonly type: 'edited'; readonly draft: OrderTicketDraft }
  | { readonly type: 'given'; readonly ticket: OrderTicketDraft }
  /** Prices that the market has for the legs of a strategy. */
  | { readonly type: 'quoted'; readonly priceByLegId: ReadonlyMap<string, number> }
  /** The latest of the order that an amendment replaces. */
  | { readonly type: 'original-reported'; readonly order: Order }
  /** The limits are known better than before, or the ticket is about to be sent. */
  | { readonly type: 'checked' };

const SILENCE: TicketState['feedback'] = { warnings: [], errors: [] };

export function openTicketState(ticket: OrderTicketDraft, rules: TicketVolumeRules): TicketState {
  const priced = ticket.legs.filter(({ isPriced }) => isPriced);
  const state = {
    draft: ticket,
    given: ticket,
    pricedLegIds: new Set(priced.map(({ id }) => id)),
    feedback: SILENCE,
    hasSeenOriginal: false,
  };
  return normalize(state, rules);
}

export const createTicketReducer =
  (rules: TicketVolumeRules) =>
  (state: TicketState, action: TicketAction): TicketState => {
    switch (action.type) {
      case 'edited':
        return normalize(takeEdit(state, action.draft), rules);
      case 'given':
        return action.ticket === state.given ? state : normalize(takeGiven(state, action.ticket), rules);
      case 'quoted':
        return takeQuotes(state, action.priceByLegId);
      case 'original-reported':
        return takeFills(state, action.order);
      case 'checked':
        return normalize(state, rules);
    }
  };

/** Cuts the quantity to what one order may hold. A quantity that has been traded away is for the user to settle. */
function normalize(state: TicketState, rules: TicketVolumeRules): TicketState {
  if (isTradedAway(state.draft)) return state;
  const { ticket, warnings, errors } = normalizeOrderTicketVolumeLimits(state.draft, rules);
  const isSilent = warnings.length + errors.length === 0;
  if (isSilent && ticket === state.draft) return state;
  return { ...state, draft: ticket, feedback: isSilent ? state.feedback : { warnings, errors } };
}

/** While the user was thinking, the old order has got all that he wanted of the new one. */
export const isTradedAway = ({ replaceCancelInput, quantity }: OrderTicketDraft): boolean =>
  replaceCancelInput !== undefined && quantity < 1;

function takeEdit(state: TicketState, draft: OrderTicketDraft): TicketState {
  const before = new Map(state.draft.legs.map((leg) => [leg.id, leg.price]));
  const edited = draft.legs.filter(({ id, price }) => before.get(id) !== price);
  if (edited.length === 0) return { ...state, draft };
  return { ...state, draft, pricedLegIds: new Set([...state.pricedLegIds, ...edited.map(({ id }) => id)]) };
}

const isSameOrder = (one: TicketLeg | undefined, other: TicketLeg | undefined): one is TicketLeg =>
  one !== undefined && one.instrumentId === other?.instrumentId && one.side === other.side;

/**
 * The legs follow whoever picks them; what the user has settled in the ticket stays: prices, ratios, legs taken out,
 * quantity, time in force and the tab.
 */
function takeGiven(state: TicketState, ticket: OrderTicketDraft): TicketState {
  const before = new Map(state.given.legs.map((leg) => [leg.id, leg]));
  const shown = new Map(state.draft.legs.map((leg) => [leg.id, leg]));
  const { quantity, timeInForce, tab } = state.draft;
  const pricedLegIds = new Set<string>();
  let draft: OrderTicketDraft = { ...ticket, quantity, timeInForce, tab };
  for (const leg of ticket.legs) {
    const [old, current] = [before.get(leg.id), shown.get(leg.id)];
    if (isSameOrder(old, leg) && !current) {
      draft = removeOrderTicketLeg(draft, leg.id) ?? draft;
    } else if (isSameOrder(current, leg)) {
      const isPriced = state.pricedLegIds.has(leg.id);
      if (isPriced) pricedLegIds.add(leg.id);
      draft = updateOrderTicketLeg(draft, leg.id, {
        ...(isPriced && { price: current.price }),
        ...(current.ratioQuantity !== old?.ratioQuantity && { ratioQuantity: current.ratioQuantity }),
      });
    }
  }
  return { ...state, draft, given: ticket, pricedLegIds };
}

function takeQuotes(state: TicketState, priceByLegId: ReadonlyMap<string, number>): TicketState {
  if (state.draft.mode !== 'strategy') return state;
  const fresh = state.draft.legs.filter(({ id }) => priceByLegId.has(id) && !state.pricedLegIds.has(id));
  if (fresh.length === 0) return state;
  const isFresh = new Set(fresh.map(({ id }) => id));
  return {
    ...state,
    draft: {
      ...state.draft,
      legs: state.draft.legs.map((leg) =>
        isFresh.has(leg.id)
          ? { ...leg, price: roundPriceToTick(priceByLegId.get(leg.id) ?? leg.price, leg.priceStep ?? 1) }
          : leg,
      ),
    },
    pricedLegIds: new Set([...state.pricedLegIds, ...isFresh]),
  };
}

function takeFills(state: TicketState, order: Order): TicketState {
  const { quantity, replacedTradedVolume = order.volumeTraded } = state.draft;
  const fresh = Math.max(0, order.volumeTraded - replacedTradedVolume);
  if (fresh === 0 && state.hasSeenOriginal) return state;
  const draft = {
    ...state.draft,
    quantity: Math.max(0, quantity - fresh),
    replacedTradedVolume: replacedTradedVolume + fresh,
  };
  return { ...state, draft, hasSeenOriginal: true };
}
