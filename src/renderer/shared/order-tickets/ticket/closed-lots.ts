import { countHeldByOrders, findClosableLots } from '@/ctp-trading/orders/closable-lots';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import type { Contract, Stop } from './contended-lots';
import type { OrderTicketDraft } from './ticket-draft';

export type ClosedSide = Contract & { readonly side: Stop['side'] };

export const stopSideOf = (side: OrderTicketDraft['legs'][number]['side']): Stop['side'] =>
  side === 'sell' ? 'SELL_STP' : 'BUY_STP';

/** What an order finds that closes lots of today and earlier ones alike. */
export function countLots(closed: ClosedSide, state: TradingState) {
  const { today, earlier } = findClosableLots(state, closed.instrumentId, closed.side, closed.hedgeFlag);
  const all = today + earlier;
  const inOrders = countHeldByOrders(state.orders, { ...closed, exchangeId: '', offset: 'CLOSE' });
  return { all, inOrders, free: Math.max(0, all - inOrders) };
}

/** An order that the gateway parts closes what is free before it opens. */
export function closesLots(
  { closeOnlyOffsets, openCloseMode, offset }: OrderTicketDraft,
  closed: ClosedSide,
  state: TradingState,
): boolean {
  if (closeOnlyOffsets) return true;
  return openCloseMode ? countLots(closed, state).free > 0 : offset !== 'OPEN';
}
