/*
 * Finds a contract in the window's state and picks a price for it. The price is borrowed from a
 * one-lot opening order that `trader.order` makes up, is not sent here, and is rounded to the
 * contract's tick.
 */
import { roundPriceToTick } from '@/shared-core/format/prices';
import { indexInstruments } from '@/shared-core/instruments/catalogue-index';
import type { DeskWindow } from '../desk-window';
import type { Trader } from '../trader';

export const instrumentOf = ({ state }: DeskWindow, instrumentId: string) =>
  indexInstruments(state.instruments).get(instrumentId);

/** A price that no other order has. */
export function pickPrice(trader: Trader, window: DeskWindow, instrumentId: string): number | undefined {
  const direction = trader.chance(0.5) ? 'LONG' : 'SHORT';
  const order = trader.order(window, { instrumentId, direction, offset: 'OPEN', volume: 1 });
  return order && roundPriceToTick(order.price, instrumentOf(window, instrumentId)?.priceTick);
}
