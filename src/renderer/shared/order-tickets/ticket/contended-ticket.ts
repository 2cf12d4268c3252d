import { arePositionsKnown } from '@/ctp-trading/orders/closable-lots';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import { closesLots, countLots, stopSideOf } from './closed-lots';
import { describeOpeningOrders } from './contended-lots';
import type { OrderTicketDraft } from './ticket-draft';

/** For a ticket that closes. */
export function describeTicketOpenings(ticket: OrderTicketDraft, state: TradingState): string | undefined {
  const { hedgeFlag = '' } = ticket;
  const closed = ticket.legs
    .map(({ instrumentId, side }) => ({ instrumentId, hedgeFlag, side: stopSideOf(side) }))
    .filter((held) => closesLots(ticket, held, state));
  return describeOpeningOrders(closed, state);
}

/**
 * An order that shall close before it opens finds no lots that another one holds, nor those that have been closed since
 * its ticket was opened, and opens instead.
 */
export function describeForcedOpening(ticket: OrderTicketDraft, state: TradingState): string | undefined {
  const { openCloseMode, closeOnlyOffsets, hedgeFlag = '', quantity, legs, opened } = ticket;
  const [leg] = legs;
  if (!leg || !openCloseMode || closeOnlyOffsets) return undefined;
  const closed = { instrumentId: leg.instrumentId, hedgeFlag, side: stopSideOf(leg.side) };
  const { all, inOrders, free } = countLots(closed, state);
  const { positions } = (arePositionsKnown(state) && opened) || state;
  const before = countLots(closed, { ...state, positions }).all;
  if (free >= Math.min(quantity, Math.max(all, before))) return undefined;
  const reason = inOrders > 0 ? `未成交的平仓委托占用了 ${inOrders} 手` : '可平持仓已减少';
  return `${reason}，此委托将开仓 ${quantity - free} 手`;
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
