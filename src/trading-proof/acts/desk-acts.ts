/*
 * Plays the desk's widgets: closing or locking several positions together, clicking on the price
 * ladder and opening a ticket of two legs. The widgets' own functions build the orders, while
 * `trader.order` supplies prices and, for orders sent from here, client ids. A batch goes through
 * `window.orders.submitMany` and is followed item by item, a ladder order goes through
 * `trader.place`, and a strategy draft is kept as a ticket.
 */
import { ORDER_SUBMISSION_UNKNOWN } from '@/ctp-trading/requests/place-order';
import { createLadderTicket } from '@/renderer/pages/ladder/ladder-ticket';
import { buildPositionBatch } from '@/renderer/pages/trading-tables/positions/build-batch';
import { resolveBatchPlaceOrders } from '@/renderer/pages/trading-tables/positions/model/batch-orders';
import { resolveInstrumentPriceTick } from '@/renderer/shared/order-tickets/prices/instrument-price-tick';
import { createOptionStrategyOrderTicketDraft } from '@/renderer/shared/order-tickets/ticket/strategy-ticket';
import { buildPlaceOrderInputsFromOrderTicket } from '@/renderer/shared/order-tickets/ticket/ticket-orders';
import type { DeskWindow } from '../desk-window';
import { DeskTicket } from '../tickets/desk-ticket';
import type { Acts, Trader } from '../trader';
import type { Answer, OrderInput } from '../wishes/order-wish';
import { instrumentOf } from './chart-prices';
import { keepTicket } from './ticket-acts';

/** What is done in the desk's widgets, by their own functions. */
export const DESK_ACTS: Acts = [
  ['close several positions', (trader, window) => sendPositionBatch(trader, window, 'close')],
  ['lock several positions', (trader, window) => sendPositionBatch(trader, window, 'lock')],
  ['order on the ladder', orderOnLadder],
  ['order on the ladder', orderOnLadder],
  ['open a ticket of several legs', openStrategyTicket],
];

/** Each order at a price of its own, so that notices can name it. */
function sendPositionBatch(trader: Trader, window: DeskWindow, action: 'close' | 'lock'): void {
  // One reading of the state serves for rows, ticks and submission, so that the batch is not built
  // from two different moments.
  const { state } = window;
  // An ampersand marks a combination contract, which is left out of the batch.
  const held = Object.values(state.positions).filter(({ instrumentId }) => !instrumentId.includes('&'));
  // At most three positions are taken; if none is drawn, there may be no orders and the act ends
  // below.
  const chosen = held.filter(() => trader.chance(0.4)).slice(0, 3);
  const spec = { kind: 'percent', percent: trader.pick([25, 50, 100])! } as const;
  const { rows } = buildPositionBatch(action, chosen, spec, held, state);
  const priced = resolveBatchPlaceOrders(rows, 'opponent', {
    getMarket: (id) => window.quotes.get(id),
    getPriceTick: (id) => resolveInstrumentPriceTick(id, state.instruments, state.products),
  });
  // A batch that could not be priced yields no inputs, and an order for which the trader has no
  // terms is dropped. The rest keep the fields from the widget, such as those of a lock; price and
  // client id are replaced. A missing offset counts as CLOSE only for making the terms.
  const inputs = (priced.ok ? priced.orders : []).flatMap(({ input }): OrderInput[] => {
    const { instrumentId, direction, volume, offset = 'CLOSE' } = input;
    const terms = trader.order(window, { instrumentId, direction, offset, volume });
    return terms ? [{ ...input, price: terms.price, clientOrderId: terms.clientOrderId }] : [];
  });
  if (inputs.length === 0) return;
  const batch = window.orders.submitMany(
    state,
    inputs.map((input) => ({ input })),
  );
  for (const [index, input] of inputs.entries()) {
    const answer = batch.then(({ items }): [Answer, string] => {
      // Results are matched by position, so `inputs` must keep the order in which it was
      // submitted. An item without an error counts as sent.
      const error = items[index]?.error;
      if (!error) return ['sent', ''];
      return [error.code === ORDER_SUBMISSION_UNKNOWN ? 'unknown' : 'refused', error.message];
    });
    trader.follow(answer, trader.wish(input, 'part of a batch'));
  }
}

/** With the click, as when nobody wants to be asked. */
function orderOnLadder(trader: Trader, window: DeskWindow): void {
  const instrumentId = trader.pick(trader.broker.contractIds)!;
  const instrument = instrumentOf(window, instrumentId);
  const side = trader.chance(0.5) ? 'buy' : 'sell';
  const direction = side === 'buy' ? 'LONG' : 'SHORT';
  // The trader's terms supply the price, the volume and the id under which the ladder's order is
  // sent.
  const terms = trader.order(window, { instrumentId, direction, offset: 'OPEN', volume: trader.lots(4) });
  if (!instrument || !terms) return;
  const { exchangeId, productClass, priceTick: tick } = instrument;
  const ticket = createLadderTicket(
    { side, price: terms.price },
    { instrumentId, exchangeId, productClass, tick, legs: undefined },
    {
      selectedInstrumentId: instrumentId,
      volume: terms.volume,
      priceMode: 'opponent',
      offset: 'OPEN',
      hedgeFlag: trader.pick(['SPECULATION', 'HEDGE'] as const)!,
      timeInForce: trader.pick(['GFD', 'FAK'] as const)!,
      skipOrderConfirm: true,
    },
    { accountName: '' },
  );
  const built = buildPlaceOrderInputsFromOrderTicket(ticket);
  // One click makes one order, so the first is taken; if the ticket cannot be turned into orders,
  // nothing is placed.
  const [order] = built.ok ? built.orders : [];
  if (order) trader.place(window, { ...order.input, clientOrderId: terms.clientOrderId });
}

/** Two months against each other, leg by leg. */
function openStrategyTicket(trader: Trader, window: DeskWindow): void {
  // Letters followed by digits and nothing else: `rb2510` passes, while an option such as
  // `m2509-C-3000` does not.
  const futures = trader.broker.contractIds.filter((id) => /^[A-Za-z]+\d+$/.test(id));
  const legs = ['buy', 'sell'].flatMap((orderSide, index) => {
    const instrumentId = trader.pick(futures)!;
    const direction = orderSide === 'buy' ? 'LONG' : 'SHORT';
    const terms = trader.order(window, { instrumentId, direction, offset: 'OPEN', volume: 1 });
    // A leg without terms is left out, and the check for two legs at the end then drops the whole
    // draft.
    if (!terms) return [];
    const leg = { id: String(index), symbol: instrumentId, contract_code: instrumentId, price: terms.price };
    return { ...leg, orderSide: orderSide as 'buy' | 'sell', quantity: trader.lots(3) };
  });
  const draft = createOptionStrategyOrderTicketDraft({
    underlyingLegs: legs,
    profile: { productAlias: '', availableExpirations: [] },
    quantity: trader.lots(2),
    timeInForce: 'GFD',
    id: crypto.randomUUID(),
    resolvePriceStep: (id) => instrumentOf(window, id)?.priceTick,
    resolveInstrumentMetadata: (id) => {
      // A contract that the state does not know gets a multiple of 1 instead of stopping the
      // draft.
      const { exchangeId = '', volumeMultiple = 1 } = instrumentOf(window, id) ?? {};
      return { exchangeId, volumeMultiple, underlyingInstrumentId: '' };
    },
  });
  if (legs.length === 2 && draft) keepTicket(trader, new DeskTicket(window, draft));
}
