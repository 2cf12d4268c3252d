/*
 * Plays what a trader does on a chart with a position or a price: closing, taking profit, stopping
 * a loss and ordering at a picked level. Tickets and stop orders are built by the chart's own
 * functions. Acts on a position start from `pickHeld`, get a price from `pickPrice` and pass the
 * result to `keepTicket` or `confirmStopOrder`. Where a position, contract or price is lacking,
 * the act ends without an order.
 */
import {
  createCloseTicket,
  createStopLoss,
  createTakeProfitTicket,
  type HeldOnChart,
} from '@/renderer/pages/kline/trade/position/position-orders';
import {
  createHeldSelector,
  resolveChartPositionCloseAction,
} from '@/renderer/pages/kline/trade/position/position-summary';
import { createStopOrderAt } from '@/renderer/pages/kline/trade/stop-order-at';
import { createRequestedTicket } from '@/renderer/shared/order-tickets/ticket/requested-ticket';
import type { OrderTicketDraft } from '@/renderer/shared/order-tickets/ticket/ticket-draft';
import type { DeskWindow } from '../desk-window';
import { DeskTicket } from '../tickets/desk-ticket';
import type { Acts, Trader } from '../trader';
import { instrumentOf, pickPrice } from './chart-prices';
import { confirmStopOrder } from './confirm-stop-order';
import { DRAG_ACTS } from './drag-acts';
import { confirm, keepTicket } from './ticket-acts';

/** What is done on a chart: all but its picture. */
export const CHART_ACTS: Acts = [
  ...DRAG_ACTS,
  ['close on the chart', closePosition],
  ['close on the chart', closePosition],
  ['take profit', takeProfit],
  ['stop a loss', stopLoss],
  ['order at a picked price', orderAtPrice],
];

/**
 * Gives undefined when there is no position, when its contract is not in the window's state, or
 * when the chart offers no candidate to close.
 */
function pickHeld(trader: Trader, window: DeskWindow): HeldOnChart | undefined {
  const position = trader.pickPosition(window);
  const instrument = position && instrumentOf(window, position.instrumentId);
  if (!instrument) return undefined;
  const held = createHeldSelector(position.instrumentId)(window.state);
  const { candidate } = resolveChartPositionCloseAction(held) ?? {};
  const { productClass, priceTick: priceStep } = instrument;
  return candidate && { candidate, productClass, priceStep };
}

/** At a price of its own, so that notices can name it. */
function openAt(trader: Trader, window: DeskWindow, ticket: OrderTicketDraft, price: number): void {
  // The price is written into the legs and the price mode cleared, so that the ticket carries a
  // fixed price instead of a mode.
  const legs = ticket.legs.map((leg) => ({ ...leg, price }));
  keepTicket(trader, new DeskTicket(window, { ...ticket, priceMode: undefined, legs }, true));
}

/** Now and then twice, or while another order holds its lots. */
function closePosition(trader: Trader, window: DeskWindow): void {
  const held = pickHeld(trader, window);
  if (!held) return;
  // Half the time a take-profit order is confirmed first. The closes below still use the `held`
  // read before it, so they may ask for lots which that order already claims.
  if (trader.chance(0.5)) {
    const ticket = openTakeProfit(trader, window, held);
    if (ticket) confirm(trader, ticket);
  }
  const { instrumentId } = held.candidate.position;
  // Both rounds start from the same `held` but pick a price anew, so two tickets for the same lots
  // can be told apart.
  for (let times = trader.chance(0.3) ? 2 : 1; times > 0; times -= 1) {
    const ticket = createCloseTicket(held, '', window.quotes.get(instrumentId), undefined);
    const price = ticket && pickPrice(trader, window, instrumentId);
    if (ticket && price !== undefined) openAt(trader, window, ticket, price);
  }
}

function takeProfit(trader: Trader, window: DeskWindow): void {
  const held = pickHeld(trader, window);
  if (held) openTakeProfit(trader, window, held);
}

/**
 * Returns the ticket as well as keeping it, because `closePosition` confirms it at once while
 * `takeProfit` leaves it as it is.
 */
function openTakeProfit(trader: Trader, window: DeskWindow, held: HeldOnChart): DeskTicket | undefined {
  const price = pickPrice(trader, window, held.candidate.position.instrumentId);
  if (price === undefined) return undefined;
  const ticket = new DeskTicket(window, createTakeProfitTicket(held, '', price), true);
  keepTicket(trader, ticket);
  return ticket;
}

function stopLoss(trader: Trader, window: DeskWindow): void {
  const held = pickHeld(trader, window);
  const price = held && pickPrice(trader, window, held.candidate.position.instrumentId);
  // The last argument says that this order closes, which decides the offset that is expected of
  // it.
  if (held && price !== undefined) confirmStopOrder(trader, window, createStopLoss(held, price), true);
}

function orderAtPrice(trader: Trader, window: DeskWindow): void {
  const instrumentId = trader.pick(trader.broker.contractIds)!;
  const instrument = instrumentOf(window, instrumentId);
  const price = pickPrice(trader, window, instrumentId);
  if (!instrument || price === undefined || price <= 0) return;
  const side = trader.chance(0.5) ? 'buy' : 'sell';
  const { exchangeId, productClass, priceTick: tick } = instrument;
  const contract = { instrumentId, exchangeId, productClass, tick };
  // The last price, which may be missing, decides with side and level whether this is a stop
  // order. If none comes back, the same price goes into an ordinary ticket below.
  const stopOrder = createStopOrderAt(contract, side, price, window.quotes.get(instrumentId)?.lastPrice);
  if (stopOrder) {
    confirmStopOrder(trader, window, stopOrder);
    return;
  }
  const { instruments, products } = window.state;
  const quotes = {
    getLatest: (id: string) => window.quotes.get(id),
    getQuoteState: () => ({ status: 'ready' }) as never,
  };
  const ticket = createRequestedTicket(
    { side, instrumentId, exchangeId, fallbackPrice: 0, requestedPrice: price },
    { accountName: '', instruments, products, quotes },
  );
  if (ticket) keepTicket(trader, new DeskTicket(window, ticket));
}
