import type { Positions } from '@/ctp-trading/records/position';
import type { OrderSide } from '@/strategy-core/legs/leg-types';
import type { OptionType } from './chain-model';

interface LegOfChain {
  readonly expiration?: string | null;
  readonly optionType: OptionType;
  readonly orderSide: OrderSide;
  readonly productUnd?: string | null;
  readonly strike: number;
}

/** Marks the cell in which a leg was picked. */
export const buildOptionLegSelectionKey = (leg: LegOfChain): string =>
  [leg.strike, leg.optionType, leg.orderSide, leg.expiration ?? '', leg.productUnd ?? ''].join(':');

/** Where the underlying stands among the strikes, which come in the order of the screen. */
export function findOptionChainUnderlyingInsertIndex(
  strikes: readonly number[],
  price: number,
  isDescending: boolean,
): number {
  const isBehind = (strike: number) => (isDescending ? strike <= price : strike >= price);
  let [low, high] = [0, strikes.length];
  while (low < high) {
    const middle = Math.floor((low + high) / 2);
    if (isBehind(strikes[middle] as number)) high = middle;
    else low = middle + 1;
  }
  return low;
}

export type NetPositions = ReadonlyMap<string, number>;

/** Bought lots less sold ones; 0 for a contract that is locked. */
export function buildNetPositionsByInstrumentId(positions: Positions): NetPositions {
  const net = new Map<string, number>();
  for (const { instrumentId, posDirection, position } of Object.values(positions)) {
    if (position <= 0) continue;
    const signed = posDirection === 'SHORT' ? -position : position;
    net.set(instrumentId, (net.get(instrumentId) ?? 0) + signed);
  }
  return net;
}

export const formatNetPosition = (net: number | null | undefined): string =>
  net === null || net === undefined ? '' : `${net > 0 ? '+' : ''}${net}`;
