import type { Direction } from '@/ctp-trading/vocabulary/directions';
import type { Spread } from '../contracts/contract';
import { type Holding, type Lot, splitLots, volumeOf } from './holdings';

/** Two months held against each other: the exchange counts them as one position. */
export interface SpreadPosition {
  readonly spread: Spread;
  /** That of the near month. */
  readonly side: Direction;
  readonly hedgeFlag: string;
  readonly volume: number;
  /** How many of them were opened today. */
  readonly todayVolume: number;
  readonly openPrice: number;
  /** By the last settlement. */
  readonly basis: number;
}

interface NetPosition {
  readonly side: Direction;
  volume: number;
  /** Those that no spread stands for yet. */
  lots: readonly Lot[];
}

/** Pairs what is held of the months of each spread; no lot counts twice. */
export function findSpreadPositions(
  holdings: readonly Holding[],
  spreads: readonly Spread[],
): SpreadPosition[] {
  const flags = new Set(holdings.map(({ hedgeFlag }) => hedgeFlag));
  return [...flags].flatMap((hedgeFlag) => {
    const nets = netPositions(holdings.filter((holding) => holding.hedgeFlag === hedgeFlag));
    return spreads.flatMap((spread) => {
      const [near, far] = [nets.get(spread.near.id), nets.get(spread.far.id)];
      const volume = near && far && near.side !== far.side ? Math.min(near.volume, far.volume) : 0;
      if (!near || !far || volume === 0) return [];
      const nearLots = takeLotsOf(spread, near, volume);
      const farLots = takeLotsOf(spread, far, volume);
      const difference = (of: (lot: Lot) => number) => average(nearLots, of) - average(farLots, of);
      return {
        spread,
        side: near.side,
        hedgeFlag,
        volume,
        todayVolume: Math.min(volumeOf({ lots: nearLots }, 'today'), volumeOf({ lots: farLots }, 'today')),
        openPrice: difference((lot) => lot.openPrice),
        basis: difference((lot) => lot.basis),
      };
    });
  });
}

/** What is left of a contract after its long and short lots have covered each other. */
function netPositions(holdings: readonly Holding[]): Map<string, NetPosition> {
  const nets = new Map<string, NetPosition>();
  for (const holding of holdings) {
    const volume = volumeOf(holding);
    const other = nets.get(holding.contractId);
    if (!other || volume > other.volume) {
      const left = volume - (other?.volume ?? 0);
      nets.set(holding.contractId, { side: holding.side, volume: left, lots: holding.lots });
    } else {
      other.volume -= volume;
    }
  }
  return nets;
}

/** What orders in the spread have opened, then the oldest others, and last those of other spreads. */
function takeLotsOf({ id }: Spread, position: NetPosition, volume: number): readonly Lot[] {
  const rankOf = ({ spreadId }: Lot) => (spreadId === id ? 0 : spreadId ? 2 : 1);
  const sorted = position.lots.toSorted((one, other) => rankOf(one) - rankOf(other));
  const { taken, kept } = splitLots(sorted, volume);
  position.volume -= volume;
  position.lots = kept;
  return taken;
}

function average(lots: readonly Lot[], of: (lot: Lot) => number): number {
  return lots.reduce((sum, lot) => sum + of(lot) * lot.volume, 0) / volumeOf({ lots });
}
