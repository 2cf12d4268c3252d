/*
 * Random acts of a trader on order tickets, which are opened, edited and confirmed in separate
 * steps. Open tickets are kept for each trader in ticketsOf: the opening acts add to it,
 * editTicket and confirmTicket pick from it, and confirm takes a ticket out before it is sent.
 * While sending, confirm writes down a wish for each order, and once the end of the ticket is
 * known it puts the answer on those wishes. A ticket that stays goes back into the list, and a
 * question about replacing may lead to one more order.
 */
import type { PlaceOrderInput } from '@/ctp-trading/requests/place-order';
import type { Offset } from '@/ctp-trading/vocabulary/offsets';
import { isCombination } from '@/renderer/shared/order-tickets/prices/quoted-price';
import { toCancelOrderInput } from '@/renderer/shared/order-tickets/sending/cancel-order';
import type { TicketEnd } from '@/renderer/shared/order-tickets/sending/ticket-end';
import { getOffsetOptions } from '@/renderer/shared/order-tickets/ticket/order-options';
import {
  createAmendOrderTicketDraft,
  createSingleOrderTicketDraft,
} from '@/renderer/shared/order-tickets/ticket/single-ticket';
import {
  updateOrderTicketLeg,
  updateOrderTicketQuantity,
} from '@/renderer/shared/order-tickets/ticket/ticket-changes';
import { indexInstruments } from '@/shared-core/instruments/catalogue-index';
import type { DeskWindow } from '../desk-window';
import { DeskTicket } from '../tickets/desk-ticket';
import { findDoubledLots, findLostParts, findOpenedLots, readWishes } from '../tickets/ticket-wish';
import type { Acts, Trader } from '../trader';
import type { OrderInput, OrderWish } from '../wishes/order-wish';

/** Tickets stay open while other things happen. */
export const TICKET_ACTS: Acts = [
  ['open a ticket', openTicket],
  ['open a ticket', openTicket],
  ['open a ticket to close', openClosingTicket],
  ['order in a thin market', orderInThinMarket],
  ['open a ticket to amend', openAmendment],
  ['open a ticket to amend', openAmendment],
  ['edit a ticket', editTicket],
  ['edit a ticket', editTicket],
  ['confirm a ticket', confirmTicket],
  ['confirm a ticket', confirmTicket],
  ['confirm a ticket', confirmTicket],
];

/**
 * A trader without an entry has no open tickets. The weak keys let the tickets go together with
 * their trader.
 */
const ticketsOf = new WeakMap<Trader, DeskTicket[]>();

/**
 * Writes a new array instead of pushing, so a list that was read before does not change under its
 * reader.
 */
export function keepTicket(trader: Trader, ticket: DeskTicket): void {
  ticketsOf.set(trader, [...(ticketsOf.get(trader) ?? []), ticket]);
}

function drop(trader: Trader, ticket: DeskTicket): void {
  ticketsOf.set(
    trader,
    (ticketsOf.get(trader) ?? []).filter((open) => open !== ticket),
  );
}

/**
 * Undefined when the trader finds no order for these terms or the window does not know the
 * instrument; no ticket is opened then.
 */
function makeDraft(
  trader: Trader,
  window: DeskWindow,
  terms: Parameters<Trader['order']>[1] & { hedgeFlag?: string },
) {
  const input = trader.order(window, terms);
  const instrument = indexInstruments(window.state.instruments).get(terms.instrumentId);
  if (!input || !instrument) return undefined;
  const { productClass, priceTick: priceStep } = instrument;
  // A combination never gets an openCloseMode. When this is false, the spread below adds no key at
  // all.
  const mayChoose = !isCombination(productClass) && trader.chance(0.3);
  // Set after the spread of input, this flag wins over one the drawn order may carry. Only
  // openClosingTicket passes its own.
  const { hedgeFlag = 'SPECULATION' } = terms;
  return createSingleOrderTicketDraft({
    accountName: '',
    instrumentName: '',
    productClass,
    priceStep,
    input: {
      ...input,
      hedgeFlag,
      priceType: 'LIMIT',
      timeInForce: 'GFD',
      ...(mayChoose && { openCloseMode: trader.pick(['AUTO_TODAY_FIRST', 'AUTO_YESTERDAY_FIRST']) }),
    },
  });
}

function openTicket(trader: Trader, window: DeskWindow): void {
  const instrumentId = trader.pick(trader.broker.contractIds)!;
  const direction = trader.chance(0.5) ? 'LONG' : 'SHORT';
  const draft = makeDraft(trader, window, {
    instrumentId,
    direction,
    offset: 'OPEN',
    volume: trader.lots(4),
  });
  if (draft) keepTicket(trader, new DeskTicket(window, draft));
}

function openClosingTicket(trader: Trader, window: DeskWindow): void {
  const position = trader.pickPosition(window);
  if (!position) return;
  const { instrumentId, exchangeId, posDirection, hedgeFlag } = position;
  // Which offsets can close depends on the exchange, so they are asked for and only OPEN is taken
  // out.
  const closing = getOffsetOptions(exchangeId).filter(({ value }) => value !== 'OPEN');
  const offset = trader.pick(closing)!.value as Offset;
  // A long position is closed by selling and a short one by buying, hence the opposite direction.
  const direction = posDirection === 'LONG' ? 'SHORT' : 'LONG';
  const volume = trader.lots(position.position);
  const draft = makeDraft(trader, window, { instrumentId, direction, offset, volume, hedgeFlag });
  if (draft) keepTicket(trader, new DeskTicket(window, draft));
}

/** It gets its lots one by one, while a ticket to amend it may be open. */
function orderInThinMarket(trader: Trader, window: DeskWindow): void {
  const instrumentId = trader.pick(trader.broker.contractIds)!;
  const direction = trader.chance(0.5) ? 'LONG' : 'SHORT';
  // Has to come before the order is placed, or the order would meet a broker that fills as usual.
  trader.broker.misbehave({ kind: 'partial-fill', times: 1, volume: 1, rest: 1 });
  trader.place(window, trader.order(window, { instrumentId, direction, offset: 'OPEN', volume: 6 }));
}

function openAmendment(trader: Trader, window: DeskWindow): void {
  // Part-filled orders come first, since amending them has to reckon with lots already traded;
  // without one, any order the trader picks will do.
  const trading = window.state.orders.filter(({ status }) => status === 'PART_FILLED');
  const order = trader.pick(trading) ?? trader.pickOrder(window);
  // Of 6 lots with 1 traded, 5 remain to be amended.
  const remainingVolume = order ? order.volume - order.volumeTraded : 0;
  const instrument = order && indexInstruments(window.state.instruments).get(order.instrumentId);
  // An order with nothing left to trade, or with a price of zero or less, gets no ticket.
  if (!order || !instrument || remainingVolume <= 0 || order.price <= 0) return;
  const draft = createAmendOrderTicketDraft({
    accountName: '',
    instrumentName: '',
    priceStep: instrument.priceTick,
    remainingVolume,
    tradedVolume: order.volumeTraded,
    replaceCancelInput: toCancelOrderInput(order),
    input: order,
  });
  keepTicket(trader, new DeskTicket(window, draft));
}

function editTicket(trader: Trader): void {
  const ticket = trader.pick(ticketsOf.get(trader) ?? []);
  // No ticket and a ticket without legs both end in an undefined leg. Only the first leg is ever
  // edited.
  const [leg] = ticket?.shown.legs ?? [];
  if (!ticket || !leg) return;
  if (trader.chance(0.4)) {
    ticket.edit((draft) => updateOrderTicketQuantity(draft, trader.lots(6)));
    return;
  }
  const direction = leg.side === 'buy' ? 'LONG' : 'SHORT';
  const { instrumentId } = leg;
  // Drawn for its price alone: the single lot and the OPEN offset are not used, and nothing is
  // placed.
  const terms = trader.order(ticket.window, { instrumentId, direction, offset: 'OPEN', volume: 1 });
  if (terms) ticket.edit((draft) => updateOrderTicketLeg(draft, leg.id, { price: terms.price }));
}

function confirmTicket(trader: Trader): void {
  const ticket = trader.pick(ticketsOf.get(trader) ?? []);
  if (ticket) confirm(trader, ticket);
}

export function confirm(trader: Trader, ticket: DeskTicket): void {
  // Returns before the drop, so a ticket that has no orders yet stays open for later edits.
  if (ticket.orders.length === 0) return;
  const { shown } = ticket;
  // Taken out before sending, so that no other act edits or confirms it while the answer is
  // pending. tryLater puts it back.
  drop(trader, ticket);

  const intent = shown.replaceIntent?.replacementClientOrderId;
  // The order of an amending ticket has its id fixed in the intent. Others are named by ticket and
  // leg: ticket 7 gives ticket-7-leg0, then ticket-7-leg1.
  const wanted = readWishes(shown, (index) => intent ?? `ticket-${shown.id}-leg${index}`);
  const wishes: OrderWish[] = [];
  // Writes down the wish for one order and returns the id it must be sent under. With
  // closeOnlyOffsets set, each part is cut from the first wanted order, so index 1 becomes
  // ticket-7-leg0-part1; otherwise the index picks the wanted order itself.
  const note = (index: number, part?: PlaceOrderInput) => {
    const input = part && shown.closeOnlyOffsets ? readPart(wanted[0]!, part, index) : wanted[index]!;
    const isParted = shown.openCloseMode && !shown.closeOnlyOffsets;
    const kind = intent ? 'replacement' : isParted ? 'parted by the gateway' : 'order';
    const wish = trader.wish(input, kind);
    if (intent) wish.findMore = findDoubledLots(shown, input);
    if (ticket.closes) wish.findMore = findOpenedLots(shown);
    else if (shown.openCloseMode) wish.findMore = findLostParts(input);
    wishes.push(wish);
    return input.clientOrderId;
  };
  // A replacement is written down at once, without waiting for the ticket to ask for an id.
  if (intent) note(0);
  // The callback puts the id of the wish on the order that leaves, which is how the two are
  // matched afterwards.
  const ending = ticket.confirm((input, index) => ({ ...input, clientOrderId: note(index, input) }));
  trader.follow(
    ending.then((end) => {
      // Whatever is called sent must have left.
      const isCalledSent = 'fate' in end && end.fate === 'sent';
      // If the ticket says sent but no wish was written, all wanted orders are noted now, so that
      // their absence can be noticed.
      for (const index of isCalledSent && wishes.length === 0 ? wanted.keys() : []) note(index);
      const [answer, words] = readEnd(end);
      // Which of several orders was refused no ticket says.
      const isVague = wishes.length > 1 && answer === 'refused';
      // One end speaks for all wishes: if two orders went out and the answer is refused, both are
      // marked unknown.
      for (const wish of wishes) Object.assign(wish, { answer: isVague ? 'unknown' : answer, words });
      if (end.next === 'ask-to-replace') answerQuestion(trader, ticket, end);
      if (end.next === 'stay') tryLater(trader, ticket, wishes);
    }),
  );
}

/** Of a position that is closed by two orders, each names its lots. */
const readPart = (whole: OrderInput, { offset, volume }: PlaceOrderInput, index: number): OrderInput => ({
  ...whole,
  offset,
  volume,
  clientOrderId: `${whole.clientOrderId}-part${index}`,
});

/** The next try is for the same order, and what comes of that one counts. */
function tryLater(trader: Trader, ticket: DeskTicket, wishes: readonly OrderWish[]): void {
  // A next confirm writes new wishes, so those of this try are removed. Each must still be in
  // trader.orders for indexOf to find it.
  for (const wish of wishes) trader.orders.splice(trader.orders.indexOf(wish), 1);
  keepTicket(trader, ticket);
}

/**
 * A question whether to replace counts as refused, as the order was not accepted as it stood; any
 * other end brings its own fate.
 */
export const readEnd = (end: TicketEnd): [OrderWish['answer'] & string, string] => [
  end.next === 'ask-to-replace' ? 'refused' : end.fate,
  `${end.notice.title} ${end.notice.description}`,
];

function answerQuestion(
  trader: Trader,
  ticket: DeskTicket,
  question: Extract<TicketEnd, { next: 'ask-to-replace' }>,
): void {
  // With a chance of 0.2 the question stays unanswered, and the refused wish is all that remains
  // of it.
  if (trader.chance(0.2)) return;
  const { newOrder, replacementClientOrderId: clientOrderId } = question.candidate;
  // The new order has a wish of its own under the candidate's id; the one written by confirm keeps
  // its refused answer.
  const wish = trader.wish({ ...newOrder, clientOrderId }, 'replacement');
  trader.follow(ticket.replace(question).then(readEnd), wish);
}
