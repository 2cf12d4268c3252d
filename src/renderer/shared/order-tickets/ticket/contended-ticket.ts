import {
  arePositionsKnown,
  countClosable,
  countHeldByOrders,
  findClosableLots,
  findShortage,
} from '@/ctp-trading/orders/closable-lots';
import type { ConditionalOrder } from '@/ctp-trading/records/conditional-order';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import { hasSplitClose } from '@/ctp-trading/vocabulary/split-close';
import { takeCloseBuckets } from './close-buckets';
import { closableLots } from './close-only';
import {
  awaitsLotsOf,
  type Contract,
  describeOpeningOrders,
  OUTLIVING_STOPS,
  type Stop,
} from './contended-lots';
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
    if (closes && stops.length > 0) return OUTLIVING_STOPS;
    const hungry = closes ? [] : stops.filter((stop) => findShortage(stop, state) !== undefined);
    if (hungry.length === 0) continue;
    const { today, earlier } = findClosableLots(state, instrumentId, other, hedgeFlag);
    const lots = { today: today + ticket.quantity * ratioQuantity, earlier };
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
    const closed = { instrumentId, hedgeFlag, side: stopSideOf(side) };
    if (!closesLots(ticket, closed, state)) return false;
    return state.conditionalOrders.some(
      (stop) =>
        awaitsLotsOf(stop, closed) && leavesTooFew(ticket, ticket.quantity * ratioQuantity, stop, state),
    );
  });
  return isStarved ? STARVED_STOPS : undefined;
}

const STARVED_STOPS = '此委托成交前会占用条件单要平的手数：触发时若未撤单，条件单会被拒绝，持仓不受保护';

function leavesTooFew(
  { openCloseMode, offset }: OrderTicketDraft,
  quantity: number,
  stop: ConditionalOrder,
  state: TradingState,
): boolean {
  const { instrumentId, exchangeId, side, hedgeFlag, volume } = stop;
  const lots = findClosableLots(state, instrumentId, side, hedgeFlag);
  const { today, earlier } = lots;
  const held = { exchangeId, position: today + earlier, todayPosition: today, ydPosition: earlier };
  const taken = takeCloseBuckets(closableLots(held, openCloseMode, offset), quantity)
    .filter(
      (part) =>
        !hasSplitClose(exchangeId) || (part.offset === 'CLOSETODAY') === (stop.offset === 'CLOSETODAY'),
    )
    .reduce((sum, part) => sum + part.volume, 0);
  const closable = countClosable(stop, lots) ?? 0;
  const left = closable - countHeldByOrders(state.orders, stop) - taken;
  // One that asks for more lots than there are is refused without this order, too.
  return taken > 0 && closable >= volume && left < volume;
}

/** For a ticket that closes. */
export function describeTicketOpenings(ticket: OrderTicketDraft, state: TradingState): string | undefined {
  const { hedgeFlag = '' } = ticket;
  const closed = ticket.legs
    .map(({ instrumentId, side }) => ({ instrumentId, hedgeFlag, side: stopSideOf(side) }))
    .filter((held) => closesLots(ticket, held, state));
  return describeOpeningOrders(closed, state);
}

type ClosedSide = Contract & { readonly side: Stop['side'] };

const stopSideOf = (side: OrderTicketDraft['legs'][number]['side']): Stop['side'] =>
  side === 'sell' ? 'SELL_STP' : 'BUY_STP';

/** What an order finds that closes lots of today and earlier ones alike. */
function countLots(closed: ClosedSide, state: TradingState) {
  const { today, earlier } = findClosableLots(state, closed.instrumentId, closed.side, closed.hedgeFlag);
  const all = today + earlier;
  const inOrders = countHeldByOrders(state.orders, { ...closed, exchangeId: '', offset: 'CLOSE' });
  return { all, inOrders, free: Math.max(0, all - inOrders) };
}

/** An order that shall close before it opens finds no lots that another one holds, and opens instead. */
export function describeForcedOpening(ticket: OrderTicketDraft, state: TradingState): string | undefined {
  const { openCloseMode, closeOnlyOffsets, hedgeFlag = '', quantity, legs } = ticket;
  const [leg] = legs;
  if (!leg || !openCloseMode || closeOnlyOffsets) return undefined;
  const closed = { instrumentId: leg.instrumentId, hedgeFlag, side: stopSideOf(leg.side) };
  const { all, inOrders, free } = countLots(closed, state);
  if (inOrders === 0 || free >= Math.min(quantity, all)) return undefined;
  return `未成交的平仓委托占用了 ${inOrders} 手，此委托将开仓 ${quantity - free} 手`;
}

/** A ticket that opens leaves alone what its user may want to get rid of. Whoever holds both sides means it. */
export function describeUntouchedLots(ticket: OrderTicketDraft, state: TradingState): string | undefined {
  const { closeOnlyOffsets, openCloseMode, offset, hedgeFlag = '', replaceCancelInput } = ticket;
  if (closeOnlyOffsets || openCloseMode || offset !== 'OPEN' || replaceCancelInput) return undefined;
  const held = ticket.legs.flatMap(({ instrumentId, side }) => {
    const countClosedBy = (closing: typeof side) =>
      countLots({ instrumentId, hedgeFlag, side: stopSideOf(closing) }, state);
    const { free } = countClosedBy(side);
    const isLocked = countClosedBy(side === 'sell' ? 'buy' : 'sell').all > 0;
    return free > 0 && !isLocked ? [`${instrumentId} ${side === 'sell' ? '买' : '卖'}仓 ${free} 手`] : [];
  });
  return held.length > 0 ? `已有 ${held.join('、')}：此委托是开仓，不会平掉` : undefined;
}

/** The lots left to open once the gateway has closed what is free; undefined where it doesn't part the order. */
export function countOpenedLots(ticket: OrderTicketDraft, state: TradingState): number | undefined {
  const { openCloseMode, closeOnlyOffsets, hedgeFlag = '', quantity, legs } = ticket;
  const [leg, ...others] = legs;
  if (!leg || others.length > 0 || !openCloseMode || closeOnlyOffsets) return undefined;
  const closed = { instrumentId: leg.instrumentId, hedgeFlag, side: stopSideOf(leg.side) };
  return Math.max(0, quantity * leg.ratioQuantity - countLots(closed, state).free);
}

/** An order that the gateway parts closes what is free before it opens. */
function closesLots(
  { closeOnlyOffsets, openCloseMode, offset }: OrderTicketDraft,
  closed: ClosedSide,
  state: TradingState,
): boolean {
  if (closeOnlyOffsets) return true;
  return openCloseMode ? countLots(closed, state).free > 0 : offset !== 'OPEN';
}
