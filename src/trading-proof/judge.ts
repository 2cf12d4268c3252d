import { isDeepStrictEqual } from 'node:util';
import type { FeedbackNotification } from '@/bridge';
import { deriveMarketSubscriptionSymbols } from '@/ctp-trading/state/instrument-lookups';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import type { Order as BrokerOrder } from '@/local-market/gateway/exchange/order';
import { describeFill, goodNewsNotification } from '@/main/trading/feedback/trading-feedback';
import { findDifferences } from './books/book';
import { readBrokerBook } from './books/broker-book';
import { readTerminalBook } from './books/terminal-book';
import type { Broker } from './broker';
import type { DeskWindow } from './desk-window';
import type { Terminal } from './terminal';
import type { Trader } from './trader';
import { findCancelLie, findLie } from './wishes/order-wish';
import { findBrokenWish, readRecords } from './wishes/record-wish';

/** All that does not agree: what the windows show, what the broker has, what the trader wanted and was told. */
export function findProblems(terminal: Terminal, broker: Broker, trader: Trader): string[] {
  const [window] = terminal.windows;
  const book = broker.readBook();
  const quoted = [
    ...new Set([
      ...deriveMarketSubscriptionSymbols(window.state),
      ...terminal.windows.flatMap((each) => each.watched),
    ]),
  ];
  const others = reversingOrders(terminal);
  const evidence = { orders: book.account.orders, notices: window.notices, others };
  const problems = [
    ...findHindrances(window.state),
    ...(trader.waiting.size > 0 ? [`${trader.waiting.size} commands were never answered`] : []),
    ...findDifferences(readTerminalBook(window, quoted), readBrokerBook(book, quoted)),
    ...trader.orders.flatMap((wish) => findLie(wish, evidence) ?? []),
    ...trader.cancelled.flatMap((order) => findCancelLie(order, evidence) ?? []),
    ...findBrokenWish(trader.records, readRecords(book.account)),
    ...findStalePrices(terminal, broker),
    ...findFalseDoubts(window, book.account.orders),
    ...findDoubledFills(window),
    ...findStrayOrders(
      terminal,
      [...trader.orders.map(({ input }) => input), ...others].map(({ clientOrderId }) => clientOrderId),
    ),
  ];
  return problems.length > 0 ? problems : findSplits(terminal);
}

function reversingOrders({ windows: [{ state }] }: Terminal) {
  const tasks = state.reversePositionTasks;
  return tasks.flatMap(({ closeLegs, openLegs }) => [...closeLegs, ...openLegs]).map(({ input }) => input);
}

function findHindrances({ isLoggedIn, connectionOverlay, statusMessage, health }: TradingState): string[] {
  // The market has been stopped: its silence means nothing any more.
  const isSound = health.gateway === 'responsive' && health.outdated.length === 0;
  return [
    ...(isLoggedIn && connectionOverlay === null ? [] : [`Nobody can trade: ${statusMessage}`]),
    ...(isSound ? [] : [`Something is called old: ${JSON.stringify(health)}`]),
  ];
}

/** Quotes may be silent for a minute before anybody knows. */
const OLDEST_PRICE_MS = 75_000;
const DUST = 1e-6;

/** A reversal orders at a price that the market had a moment ago, and not when the user asked for it. */
function findStalePrices(terminal: Terminal, broker: Broker): string[] {
  const { account, contracts, quotes } = broker.readBook();
  const ids = reversingOrders(terminal).map(({ clientOrderId }) => clientOrderId);
  return account.orders.flatMap(({ clientOrderId, contractId, price, insertedAt }) => {
    const contract = ids.includes(clientOrderId) ? contracts.find(contractId, insertedAt) : undefined;
    if (!contract) return [];
    const prices: number[] = [];
    for (let age = 0; age <= OLDEST_PRICE_MS; age += 500) {
      const { bids, asks } = quotes.of(contract, insertedAt - age);
      prices.push(...[...bids.slice(0, 1), ...asks.slice(0, 1)].map((level) => level.price));
    }
    const isFresh = price > Math.min(...prices) - DUST && price < Math.max(...prices) + DUST;
    return isFresh ? [] : [`Reversed at ${price}, which ${contractId} was not worth in the minute before`];
  });
}

/** Whatever the broker has is not called unknown. */
function findFalseDoubts({ state }: DeskWindow, known: readonly BrokerOrder[]): string[] {
  return state.orders
    .filter(({ isUnconfirmed, clientOrderId }) =>
      isUnconfirmed ? known.some((order) => order.clientOrderId === clientOrderId) : false,
    )
    .map(({ clientOrderId, status }) => `Called ${status}, but the broker has it: ${clientOrderId}`);
}

/** A fill that is told of twice looks like two. */
function findDoubledFills({ notices, state }: DeskWindow): string[] {
  const fills = state.trades.map((trade) =>
    goodNewsNotification('fill', [describeFill(trade, state.instruments)]),
  );
  const traded = countLots(fills);
  const told = countLots(notices.filter(({ title }) => fills.some((fill) => fill.title === title)));
  return [...told].flatMap(([fill, lots]) =>
    lots > (traded.get(fill) ?? 0) ? `Told of too often: ${fill}, ${lots} lots` : [],
  );
}

/** By contract, direction and price. */
function countLots(notices: readonly FeedbackNotification[]): ReadonlyMap<string, number> {
  const lots = new Map<string, number>();
  for (const line of notices.flatMap(({ description = '' }) => description.split('\n'))) {
    const [, order, volume, price] = /^(.+) (\d+)手 @ (.+)$/.exec(line) ?? [];
    const fill = `${order} @ ${price}`;
    if (volume) lots.set(fill, Number(volume) + (lots.get(fill) ?? 0));
  }
  return lots;
}

/** What one window knows the other knows, too, and the main process before them. */
function findSplits({ windows, runtime }: Terminal): string[] {
  const state = runtime.getSnapshot();
  const quotes = new Map(runtime.getLatestMarketData().map((quote) => [quote.instrumentId, quote]));
  return windows.flatMap((window, index) => [
    ...(Object.keys(state) as (keyof TradingState)[])
      .filter((field) => !isDeepStrictEqual(window.state[field], state[field]))
      .map((field) => `Window ${index + 1} has other ${field} than the main process`),
    ...(isDeepStrictEqual(window.quotes, quotes) ? [] : [`Window ${index + 1} has other quotes`]),
  ]);
}

/** Every order is somebody's wish, and leaves once. */
function findStrayOrders({ requests }: Terminal, known: readonly (string | undefined)[]): string[] {
  const sent = requests
    .filter(({ type }) => type === 'order.new')
    .map(({ data }) => String(data?.client_order_id));
  return sent
    .filter((id, index) => !known.includes(id) || sent.indexOf(id) !== index)
    .map((id) => `Sent twice, or without a wish: ${id}`);
}
