/*
 * Writes the broker's side of the comparison: the account of a Counter, and its quotes for the
 * contracts asked for. Orders, trades and stop orders are read from the account, while holdings,
 * claims, funds and spreads come from one valuation by counter.value(). Costs, open profits and
 * average fill prices are worked out here from single lots and trades. Sections and the order of
 * facts must stay in step with readTerminalBook, since the two books are matched line by line as
 * text.
 */
import type { Account } from '@/local-market/gateway/account/account';
import type { ValuedHolding } from '@/local-market/gateway/account/valuation';
import type { Counter } from '@/local-market/gateway/counter';
import { frozenVolume } from '@/local-market/gateway/desk/closing';
import { money } from '@/local-market/gateway/exchange/funds';
import { type Lot, volumeOf } from '@/local-market/gateway/exchange/holdings';
import { isWorking, type Trade } from '@/local-market/gateway/exchange/order';
import { snapshotTime } from '@/local-market/gateway/messages/tick-row';
import { formatTime } from '@/shared-core/clock';
import { type Book, line, writeBook } from './book';

/**
 * Needed for orders and trades only; holdings already say LONG or SHORT.
 */
const DIRECTIONS = { BUY: 'LONG', SELL: 'SHORT' } as const;

/**
 * Drops the date and anything finer than a second, so two moments within the same second read
 * alike.
 */
const timeOfDay = (time: number) => formatTime(time, 'HH:mm:ss');

/** The account as the broker has it, and the quotes of the given contracts as the exchanges have them. */
export function readBrokerBook(counter: Counter, quoted: readonly string[]): Book {
  const { account } = counter;
  const { holdings, claims, funds, spreads } = counter.value();
  // Two choices have to match the terminal's: a stop order with a price mode shows a dash for its
  // limit price, and contracts without orders are left out of the counts.
  return writeBook({
    orders: account.orders.map((order) =>
      line(
        ...[order.sysId, order.clientOrderId, order.exchange, order.contractId, DIRECTIONS[order.side]],
        ...[order.offset, order.hedgeFlag, order.price, order.volume, order.traded],
        isWorking(order) ? (order.traded > 0 ? 'PART_FILLED' : 'SUBMITTED') : order.status,
        ...[order.statusMessage, timeOfDay(order.insertedAt), timeOfDay(order.updatedAt)],
      ),
    ),
    trades: account.trades.map((trade) =>
      line(
        ...[trade.tradeId, trade.orderSysId, trade.exchange, trade.contractId, DIRECTIONS[trade.side]],
        ...[
          trade.offset,
          trade.hedgeFlag,
          trade.price,
          trade.volume,
          timeOfDay(trade.time),
          money(trade.commission),
        ],
        ...[
          money(trade.closeProfit),
          money(trade.closeProfitByTrade),
          trade.closeTodayVolume,
          trade.closeYesterdayVolume,
        ],
      ),
    ),
    fills: fillsOf(account),
    positions: holdings.map((valued) => positionLine(valued, counter)),
    profits: holdings.map(({ holding, contract, volume, last, profit }) => {
      // Open profit is reckoned from opening prices, apart from the profit of the valuation. With
      // 2 lots opened at 100, a multiplier of 10 and a last price of 103, cost is 2000 and worth
      // 2060: a long holding has won 60, a short one lost 60.
      const cost = costOf(holding.lots, contract.multiplier, (lot) => lot.openPrice);
      const worth = last * volume * contract.multiplier;
      return line(
        ...[holding.contractId, holding.side, holding.hedgeFlag, profit],
        holding.side === 'LONG' ? worth - cost : cost - worth,
      );
    }),
    spreads: spreads.map(({ spread, side, hedgeFlag, volume, openPrice }) =>
      line(spread.id, side, hedgeFlag, volume, openPrice),
    ),
    stopOrders: account.conditionalOrders.map((order) =>
      line(
        ...[order.id, order.contractId, order.side, order.triggerPrice, order.priceMode],
        ...[order.priceMode ? undefined : order.limitPrice, order.volume, order.offset, order.hedgeFlag],
        ...[order.timeInForce, order.status, order.isEnabled, order.clientOrderId, order.triggeredPrice],
      ),
    ),
    exerciseOrders: account.execOrders.map((order) =>
      line(
        ...[order.sysId, order.contractId, order.volume, order.offset, order.hedgeFlag],
        ...[order.action, order.side, order.closeFlag, order.status === 'CANCELED'],
      ),
    ),
    counts: Object.entries(account.orderCounts)
      .filter(([, { orders }]) => orders > 0)
      .map(([id, { orders }]) => line(id, orders)),
    funds: [
      line('balance', money(funds.balance), money(account.ledger.preBalance)),
      line('available', money(funds.available), money(funds.withdrawable)),
      line('margin', money(claims.margin), money(claims.frozenMargin)),
      line('commission', money(account.ledger.commission), money(claims.frozenCommission)),
      line('profit', money(claims.positionProfit), money(account.ledger.closeProfit)),
      line('premium', money(account.ledger.premium), money(claims.frozenPremium)),
    ],
    quotes: quoted.map((id) => {
      // Each id asked for must be a contract the counter knows at its present time.
      const contract = counter.contracts.find(id, counter.now())!;
      const quote = counter.quotes.of(contract, counter.now());
      const { last, bids, asks, volume, openInterest } = quote;
      const time = timeOfDay(snapshotTime(quote));
      // With no bids or no asks the first price is undefined, which line turns into a dash.
      return line(id, last, bids[0]?.price, asks[0]?.price, volume, openInterest, time);
    }),
  });
}

/**
 * The exchange is taken from the contract. Two costs follow the frozen lots, one from the basis of
 * each lot and one from its opening price, and they must keep that order.
 */
function positionLine({ holding, contract }: ValuedHolding, counter: Counter): string {
  const { contractId, side, hedgeFlag, lots } = holding;
  const findContract = (id: string) => counter.contracts.find(id, counter.now());
  return line(
    ...[
      contractId,
      contract.exchange,
      side,
      hedgeFlag,
      volumeOf(holding, 'today'),
      volumeOf(holding, 'earlier'),
    ],
    frozenVolume(counter.account, holding, 'all', findContract),
    costOf(lots, contract.multiplier, (lot) => lot.basis),
    costOf(lots, contract.multiplier, (lot) => lot.openPrice),
    volumeOf(holding),
  );
}

/**
 * The total is passed through money once, not lot by lot. 2 lots at 100 and 1 at 103 with a
 * multiplier of 10 give 303 * 10 = 3030; no lots give 0.
 */
const costOf = (lots: readonly Lot[], multiplier: number, price: (lot: Lot) => number) =>
  money(lots.reduce((sum, lot) => sum + price(lot) * lot.volume, 0) * multiplier);

/** What each order has got in all, and at what price: that of a spread is what its legs differ by. */
function fillsOf({ orders, trades }: Pick<Account, 'orders' | 'trades'>): string[] {
  return orders.flatMap(({ exchange, sysId }) => {
    // Both exchange and system id must agree, since the id alone need not be unique across
    // exchanges.
    const fills = trades.filter((trade) => trade.exchange === exchange && trade.orderSysId === sysId);
    // A Set keeps the order of insertion, so near is the contract that was traded first and far
    // the other one. A plain order has only near.
    const [near, far] = [...new Set(fills.map(({ contractId }) => contractId))].map((leg) =>
      sumUp(fills.filter(({ contractId }) => contractId === leg)),
    );
    // For legs at 5200 and 5150 the price is 50, and the volume is that of the near leg, not of
    // both. An order without fills gives an empty array, which flatMap drops.
    return near ? line(exchange, sysId, near.volume, near.price - (far?.price ?? 0)) : [];
  });
}

/**
 * Average weighted by lots: 1 at 100 and 3 at 104 give 412 / 4 = 103. Fills must not be empty, or
 * 0 / 0 gives NaN; fillsOf passes only the trades of a contract it has found among them.
 */
function sumUp(fills: readonly Trade[]) {
  const volume = fills.reduce((sum, fill) => sum + fill.volume, 0);
  return { volume, price: fills.reduce((sum, fill) => sum + fill.price * fill.volume, 0) / volume };
}
