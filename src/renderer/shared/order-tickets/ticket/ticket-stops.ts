import {
  arePositionsKnown,
  countClosable,
  countHeldByOrders,
  directionOn,
  findClosableLots,
  findShortage,
} from '@/ctp-trading/orders/closable-lots';
import { type ConditionalOrder, directionOfStop } from '@/ctp-trading/records/conditional-order';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import { takeCloseBuckets } from './close-buckets';
import { closableLots } from './close-only';
import { closesLots, stopSideOf } from './closed-lots';
import { awaitsLotsOf, countLotsLeft, OUTLIVING_STOPS, takesLotsOf } from './contended-lots';
import type { OrderTicketDraft } from './ticket-draft';

const HUNGRY_STOPS = '该合约有等待中的条件单，目前可平不足：开仓后它会平掉新开的手数';
const UNPROTECTED_OPENING = '该合约有等待中的条件单，开仓后可平仍不足：触发时会被拒绝，新开的手数不受保护';

/**
 * For a ticket. A stop outlives the position that it was for: it stays when that is closed by hand, and then closes the
 * next lots of the contract.
 */
export function describeTicketStops(ticket: OrderTicketDraft, state: TradingState): string | undefined {
  const { hedgeFlag = '' } = ticket;
  for (const { instrumentId, side, ratioQuantity } of ticket.legs) {
    const [own, other] =
      side === 'sell' ? (['SELL_STP', 'BUY_STP'] as const) : (['BUY_STP', 'SELL_STP'] as const);
    const closes = closesLots(ticket, { instrumentId, hedgeFlag, side: own }, state);
    // What an order to buy opens, a stop to sell closes.
    const held = { instrumentId, hedgeFlag, side: closes ? own : other };
    const stops = state.conditionalOrders.filter((stop) => awaitsLotsOf(stop, held));
    const quantity = ticket.quantity * ratioQuantity;
    if (closes && stops.some((stop) => leavesTooFew(ticket, quantity, stop, state))) return OUTLIVING_STOPS;
    const hungry = closes ? [] : stops.filter((stop) => findShortage(stop, state) !== undefined);
    if (hungry.length === 0) continue;
    const { today, earlier } = findClosableLots(state, instrumentId, other, hedgeFlag);
    const lots = { today: today + quantity, earlier };
    return hungry.some((stop) => (countClosable(stop, lots) ?? 0) >= stop.volume)
      ? HUNGRY_STOPS
      : UNPROTECTED_OPENING;
  }
  return undefined;
}

/**
 * A take-profit beside a stop-loss: as long as it works, the stop finds no free lots. An order at the other side's
 * price is not expected to wait, and one that ends at once never does.
 */
export function describeStarvedStops(ticket: OrderTicketDraft, state: TradingState): string | undefined {
  const { hedgeFlag = '', priceMode, timeInForce = 'GFD', replaceCancelInput } = ticket;
  if (priceMode === 'opponent' || timeInForce !== 'GFD') return undefined;
  // What an amendment replaces holds its lots already.
  if (replaceCancelInput || !arePositionsKnown(state)) return undefined;
  const isStarved = ticket.legs.some(({ instrumentId, side, ratioQuantity }) => {
    if (!closesLots(ticket, { instrumentId, hedgeFlag, side: stopSideOf(side) }, state)) return false;
    const order = { instrumentId, direction: side === 'sell' ? 'SHORT' : 'LONG' } as const;
    return state.conditionalOrders.some(
      (stop) =>
        directionOn(stop.instrumentId, order) === directionOfStop(stop.side) &&
        awaitsLotsOf(stop, { ...stop, hedgeFlag }) &&
        // One that asks for more lots than there are is refused without this order, too.
        findShortage(stop, state) === undefined &&
        leavesTooFew(ticket, ticket.quantity * ratioQuantity, stop, state),
    );
  });
  return isStarved ? STARVED_STOPS : undefined;
}

const STARVED_STOPS = '此委托成交前会占用条件单要平的手数：触发时若未撤单，条件单会被拒绝，持仓不受保护';

function leavesTooFew(
  { openCloseMode, closeOnlyOffsets, offset }: OrderTicketDraft,
  quantity: number,
  stop: ConditionalOrder,
  state: TradingState,
): boolean {
  const { instrumentId, exchangeId, side, hedgeFlag } = stop;
  const { today, earlier } = findClosableLots(state, instrumentId, side, hedgeFlag);
  const held = { exchangeId, position: today + earlier, todayPosition: today, ydPosition: earlier };
  // Where the gateway parts the order, it passes over what others hold.
  const passesOver = openCloseMode !== undefined && !closeOnlyOffsets;
  const found = closableLots(held, openCloseMode, offset).map((part) => {
    const inOrders = passesOver ? countHeldByOrders(state.orders, { ...stop, offset: part.offset }) : 0;
    return { ...part, volume: Math.max(0, part.volume - inOrders) };
  });
  const taken = takeCloseBuckets(found, quantity)
    .filter((part) => takesLotsOf(stop, part.offset))
    .reduce((sum, part) => sum + part.volume, 0);
  return taken > 0 && countLotsLeft(stop, taken, state) < stop.volume;
}
