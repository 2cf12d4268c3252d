import type { Direction } from '@/ctp-trading/vocabulary/directions';
import type { Spread } from '../contracts/contract';
import { type Holding, type Lot, volumeOf } from './holdings';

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
  readonly holding: Holding;
  volume: number;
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
      near.volume -= volume;
      far.volume -= volume;
      const difference = (of: (lot: Lot) => number) => average(near.holding, of) - average(far.holding, of);
      return {
        spread,
        side: near.side,
        hedgeFlag,
        volume,
        todayVolume: Math.min(volume, volumeOf(near.holding, 'today'), volumeOf(far.holding, 'today')),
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
      nets.set(holding.contractId, { side: holding.side, holding, volume: left });
    } else {
      other.volume -= volume;
    }
  }
  return nets;
}

function average(holding: Holding, of: (lot: Lot) => number): number {
  return holding.lots.reduce((sum, lot) => sum + of(lot) * lot.volume, 0) / volumeOf(holding);
}
