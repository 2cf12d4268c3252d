/*
 * Puts the terminal's trading state and the broker's counter into two Books of the same shape and
 * lists where they differ. Both readers fill the same sections and give the facts of a record in
 * the same order, because findDifferences compares whole lines as text. A fact added, moved or
 * dropped in one reader therefore needs the same change in the other. Lines are sorted by
 * writeBook, so the order in which records arrived makes no difference.
 */
import { closeFrozenVolume } from '@/ctp-trading/records/position';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import type { Counter } from '@/local-market/gateway/counter';
import { frozenVolume } from '@/local-market/gateway/desk/closing';
import { volumeOf } from '@/local-market/gateway/exchange/holdings';
import { isWorking } from '@/local-market/gateway/exchange/order';

/** What an account comes to, one line for each record, in words that both sides can say it in. */
export type Book = Readonly<Record<string, readonly string[]>>;

/**
 * Orders and trades of the broker have a side, those of the terminal a direction. The broker's are
 * put into the terminal's words.
 */
const DIRECTIONS = { BUY: 'LONG', SELL: 'SHORT' } as const;

/**
 * Numbers are rounded to two decimals, so 0.1 + 0.2 and 0.3 both read 0.3. Null and undefined
 * become a dash, which keeps the later facts in their places; zero, false and empty text are
 * written as they are.
 */
const line = (...facts: readonly unknown[]) =>
  facts.map((fact) => (typeof fact === 'number' ? Math.round(fact * 100) / 100 : (fact ?? '-'))).join(' ');

/**
 * Sorts as text into new arrays and leaves those passed in untouched.
 */
function writeBook(sections: Record<string, readonly string[]>): Book {
  return Object.fromEntries(Object.entries(sections).map(([name, lines]) => [name, lines.toSorted()]));
}

/**
 * The summaries are nested one level deep, so filled flattens them and writes the inner keys
 * unchanged. Exercise orders are reduced to whether they were cancelled, which the broker's
 * records can answer too.
 */
export function readTerminalBook(state: TradingState): Book {
  const { account } = state;
  return writeBook({
    orders: state.orders.map((order) =>
      line(
        ...[order.orderSysId, order.clientOrderId, order.exchangeId, order.instrumentId, order.direction],
        ...[order.offset, order.price, order.volume, order.volumeTraded, order.status],
      ),
    ),
    trades: state.trades.map((trade) =>
      line(
        ...[trade.tradeId, trade.orderSysId, trade.exchangeId, trade.instrumentId, trade.direction],
        ...[trade.offset, trade.price, trade.volume, trade.commission, trade.closeProfit],
      ),
    ),
    filled: Object.values(state.orderTradeSummaries)
      .flatMap((part) => Object.entries(part))
      .map(([order, { totalVolume }]) => line(order, totalVolume)),
    positions: Object.values(state.positions).map((position) =>
      line(
        ...[position.instrumentId, position.posDirection, position.hedgeFlag],
        ...[position.todayPosition, position.ydPosition, closeFrozenVolume(position)],
      ),
    ),
    spreads: state.positionCombines.map((spread) =>
      line(spread.combInstrumentId, spread.direction, spread.position),
    ),
    stopOrders: state.conditionalOrders.map((order) =>
      line(order.conditionalId, order.status, order.enabled, order.triggerPrice, order.clientOrderId),
    ),
    exerciseOrders: state.execOrders.map((order) =>
      line(order.execOrderSysId, order.instrumentId, order.volume, order.execResult === 'CANCELED'),
    ),
    funds: [
      line('balance', account.balance),
      line('available', account.available),
      line('margin', account.margin, account.frozenMargin),
      line('commission', account.commission, account.frozenCommission),
    ],
  });
}

export function readBrokerBook(counter: Counter): Book {
  const { account } = counter;
  // Taken from a single call, so that claims, funds and spreads belong to the same valuation.
  const { claims, funds, spreads } = counter.value();
  const findContract = (id: string) => counter.contracts.find(id, counter.now());
  const filled = new Map<string, number>();
  // Adds up the lots of each order: trades of 2 and 3 lots under one order give 5. An order
  // without trades gets no entry and so no line.
  for (const { exchange, orderSysId, volume } of account.trades) {
    // The exchange is part of the key, so equal system ids on two exchanges stay apart. The form
    // must equal the keys of orderTradeSummaries, as both are written out as they stand.
    const order = `${exchange}|${orderSysId}`;
    filled.set(order, (filled.get(order) ?? 0) + volume);
  }
  // A working order has its status derived from its fills: 1 of 6 lots traded reads PART_FILLED, 0
  // of 6 reads SUBMITTED. Spreads are listed among the positions as well as in their own section;
  // of 5 lots with 3 from today, 3 and 2 are written, with nothing frozen.
  return writeBook({
    orders: account.orders.map((order) =>
      line(
        ...[order.sysId, order.clientOrderId, order.exchange, order.contractId, DIRECTIONS[order.side]],
        ...[order.offset, order.price, order.volume, order.traded],
        isWorking(order) ? (order.traded > 0 ? 'PART_FILLED' : 'SUBMITTED') : order.status,
      ),
    ),
    trades: account.trades.map((trade) =>
      line(
        ...[trade.tradeId, trade.orderSysId, trade.exchange, trade.contractId, DIRECTIONS[trade.side]],
        ...[trade.offset, trade.price, trade.volume, trade.commission, trade.closeProfit],
      ),
    ),
    filled: [...filled].map(([order, volume]) => line(order, volume)),
    positions: [
      ...account.holdings.map((holding) =>
        line(
          ...[holding.contractId, holding.side, holding.hedgeFlag],
          ...[volumeOf(holding, 'today'), volumeOf(holding, 'earlier')],
          frozenVolume(account, holding, 'all', findContract),
        ),
      ),
      ...spreads.map(({ spread, side, hedgeFlag, volume, todayVolume }) =>
        line(spread.id, side, hedgeFlag, todayVolume, volume - todayVolume, 0),
      ),
    ],
    spreads: spreads.map(({ spread, side, volume }) => line(spread.id, side, volume)),
    stopOrders: account.conditionalOrders.map((order) =>
      line(order.id, order.status, order.isEnabled, order.triggerPrice, order.clientOrderId),
    ),
    exerciseOrders: account.execOrders.map((order) =>
      line(order.sysId, order.contractId, order.volume, order.status === 'CANCELED'),
    ),
    funds: [
      line('balance', funds.balance),
      line('available', funds.available),
      line('margin', claims.margin, claims.frozenMargin),
      line('commission', account.ledger.commission, claims.frozenCommission),
    ],
  });
}

/** Every line that only one side has. */
export function findDifferences(terminal: Book, broker: Book): string[] {
  // The broker's book decides which sections are compared.
  return Object.keys(broker).flatMap((name) => {
    // A section the terminal lacks counts as empty, so all the broker's lines in it are reported.
    // A line that the terminal has twice is reported from its second copy on, even if the broker
    // has it: indexOf finds only the first.
    const [ours, theirs] = [terminal[name] ?? [], broker[name] ?? []];
    return [
      ...ours
        .filter((text, index) => !theirs.includes(text) || ours.indexOf(text) !== index)
        .map((text) => `only the terminal has in ${name}: ${text}`),
      ...theirs
        .filter((text) => !ours.includes(text))
        .map((text) => `only the broker has in ${name}: ${text}`),
    ];
  });
}
