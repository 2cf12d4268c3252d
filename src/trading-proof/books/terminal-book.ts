/*
 * Writes the terminal's side of the comparison, from the trading state of a DeskWindow and the
 * quotes it has received. Each section holds the same facts in the same order as in
 * readBrokerBook, because lines are matched as text. Frozen lots, fill averages and profits are
 * taken from the terminal's own helpers instead of being reckoned here, so a mistake in those
 * helpers comes out as a difference. Unconfirmed orders are kept out of the orders, and spreads
 * out of positions and profits.
 */
import type { Order } from '@/ctp-trading/records/order';
import { closeFrozenVolume, type Position } from '@/ctp-trading/records/position';
import { findOrderTradeSummary } from '@/ctp-trading/records/trade';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import { calcPositionRealtimePnl } from '@/renderer/shared/trading/positions/realtime-pnl';
import { isUsablePrice } from '@/renderer/shared/trading/quotes/usable-price';
import type { DeskWindow } from '../desk-window';
import { type Book, line, writeBook } from './book';

/** What a window shows, read with its own functions. */
export function readTerminalBook(window: DeskWindow, quoted: readonly string[]): Book {
  const { state } = window;
  const { account } = state;
  // The status and the times of an order are written as the state has them, so it is the broker's
  // book that must translate its own. A stop order with a price mode has its limit price blanked,
  // whatever the record holds.
  return writeBook({
    orders: state.orders
      .filter(isBrokers)
      .map((order) =>
        line(
          ...[order.orderSysId, order.clientOrderId, order.exchangeId, order.instrumentId, order.direction],
          ...[order.offset, order.hedgeFlag, order.price, order.volume, order.volumeTraded, order.status],
          ...[order.statusMsg, order.orderTime, order.updateTime],
        ),
      ),
    trades: state.trades.map((trade) =>
      line(
        ...[trade.tradeId, trade.orderSysId, trade.exchangeId, trade.instrumentId, trade.direction],
        ...[trade.offset, trade.hedgeFlag, trade.price, trade.volume, trade.tradeTime, trade.commission],
        ...[trade.closeProfit, trade.closeProfitByTrade, trade.closeTodayVolume, trade.closeYesterdayVolume],
      ),
    ),
    fills: state.orders.flatMap((order) => {
      // An order without a summary has no fills and gives an empty array, which flatMap drops; the
      // broker's book has no line for it either.
      const fill = findOrderTradeSummary(state.orderTradeSummaries, order);
      return fill ? line(order.exchangeId, order.orderSysId, fill.totalVolume, fill.averagePrice) : [];
    }),
    positions: outrightPositions(state).map((position) =>
      line(
        ...[position.instrumentId, position.exchangeId, position.posDirection, position.hedgeFlag],
        ...[position.todayPosition, position.ydPosition, closeFrozenVolume(position)],
        ...[position.positionCost, position.openCost, position.openVolume],
      ),
    ),
    profits: outrightPositions(state).map((position) => {
      // The quotes are turned from map entries into a plain object for the calculation. Profits
      // thus follow the latest quotes of the window and not a figure stored with the position.
      const quotes = Object.fromEntries(window.quotes);
      const { positionProfit, floatingProfit } = calcPositionRealtimePnl(
        ...([position, quotes, state.instruments, state.products] as const),
      );
      // The first profit stands against the one in the broker's valuation, the second against the
      // one reckoned from opening prices; swapped, they would no longer match.
      return line(
        position.instrumentId,
        position.posDirection,
        position.hedgeFlag,
        positionProfit,
        floatingProfit,
      );
    }),
    spreads: state.positionCombines.map((spread) =>
      line(spread.combInstrumentId, spread.direction, spread.hedgeFlag, spread.position, spread.openPrice),
    ),
    stopOrders: state.conditionalOrders.map((order) =>
      line(
        ...[order.conditionalId, order.instrumentId, order.side, order.triggerPrice, order.priceMode],
        ...[order.priceMode ? undefined : order.limitPrice, order.volume, order.offset, order.hedgeFlag],
        ...[order.timeInForce, order.status, order.enabled, order.clientOrderId, order.triggeredPrice],
      ),
    ),
    exerciseOrders: state.execOrders.map((order) =>
      line(
        ...[order.execOrderSysId, order.instrumentId, order.volume, order.offset, order.hedgeFlag],
        ...[order.actionType, order.posiDirection, order.closeFlag, order.execResult === 'CANCELED'],
      ),
    ),
    counts: Object.values(state.infoRateStats)
      .filter(({ orderCount }) => orderCount > 0)
      .map(({ instrumentId, orderCount }) => line(instrumentId, orderCount)),
    funds: [
      line('balance', account.balance, account.preBalance),
      line('available', account.available, account.withdrawQuota),
      line('margin', account.margin, account.frozenMargin),
      line('commission', account.commission, account.frozenCommission),
      line('profit', account.positionProfit, account.closeProfit),
      line('premium', account.cashIn, account.frozenCash),
    ],
    quotes: quoted.map((id) => {
      // If the window has no quote for this id, everything after the id is written as a dash.
      const quote = window.quotes.get(id);
      // An ampersand in the id marks a spread, and isUsablePrice is told so. A price it turns down
      // becomes a dash, just as the broker's book writes a missing bid or ask.
      const price = (value: number | undefined) => (isUsablePrice(value, id.includes('&')) ? value : '-');
      return line(
        ...[id, price(quote?.lastPrice), price(quote?.bidPrice1), price(quote?.askPrice1), quote?.volume],
        ...[quote?.openInterest, quote?.updateTime],
      );
    }),
  });
}

/** The terminal has rows of its own for what the broker has not spoken of. */
const isBrokers = ({ isUnconfirmed }: Order) => !isUnconfirmed;

/** Counters differ in what they say of spreads here; their positions stand in a list of their own. */
function outrightPositions({ positions }: TradingState): Position[] {
  // Used for positions and profits alike, so both sections cover the same records. Any id with an
  // ampersand is left out and appears under spreads, from positionCombines.
  return Object.values(positions).filter(({ instrumentId }) => !instrumentId.includes('&'));
}
