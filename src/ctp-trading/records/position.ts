import type { Direction } from '../vocabulary/directions';
import { fieldsOf, sameFields } from './same-fields';

export const DEFAULT_HEDGE_FLAG = 'SPECULATION';

export interface Position {
  readonly instrumentId: string;
  readonly exchangeId: string;
  readonly posDirection: Direction;
  readonly hedgeFlag: string;
  readonly position: number;
  readonly todayPosition: number;
  readonly ydPosition: number;
  /** Volume frozen by pending buy orders: of a short position, by those that close it. */
  readonly longFrozen: number;
  /** Volume frozen by pending sell orders: of a long position, by those that close it. */
  readonly shortFrozen: number;
  readonly useMargin: number;
  readonly positionProfit: number;
  readonly positionCost: number;
  readonly openCost: number;
  readonly openVolume: number;
  readonly positionRevision?: number;
  readonly loginGeneration?: number;
}

export type Positions = Readonly<Record<string, Position>>;

export function positionKey(instrumentId: string, direction: string, hedgeFlag: string): string {
  return `${instrumentId}-${direction}-${hedgeFlag || DEFAULT_HEDGE_FLAG}`;
}

/** A long position is closed by selling, so its frozen volume stands on the short side. */
export function closeFrozenVolume(
  position: Pick<Position, 'posDirection' | 'longFrozen' | 'shortFrozen'>,
): number {
  return position.posDirection === 'LONG' ? position.shortFrozen : position.longFrozen;
}

export const positionsEqual = sameFields<Position>(
  fieldsOf<Position>({
    instrumentId: true,
    exchangeId: true,
    posDirection: true,
    hedgeFlag: true,
    position: true,
    todayPosition: true,
    ydPosition: true,
    longFrozen: true,
    shortFrozen: true,
    useMargin: true,
    positionProfit: true,
    positionCost: true,
    openCost: true,
    openVolume: true,
    positionRevision: true,
    loginGeneration: true,
  }),
);

/** The snapshot's records, with the stored one kept wherever it is equal; the stored map if nothing changed. */
export function mergePositionsSnapshot(stored: Positions, snapshot: Positions): Positions {
  const merged: Record<string, Position> = {};
  const keys = Object.keys(snapshot);
  let changed = keys.length !== Object.keys(stored).length;
  for (const key of keys) {
    const incoming = snapshot[key]!;
    const known = stored[key];
    const keep = known !== undefined && positionsEqual(known, incoming);
    merged[key] = keep ? known : incoming;
    changed ||= !keep;
  }
  return changed ? merged : stored;
}

/** One row of a combination (spread) position. */
export interface PositionCombine {
  readonly combInstrumentId: string;
  readonly exchangeId: string;
  readonly direction: Direction;
  readonly hedgeFlag: string;
  readonly position: number;
  readonly useMargin: number;
  readonly openPrice: number | null;
  readonly positionPrice: number | null;
  /** 0 when unknown. */
  readonly legVolumeMultiple: number;
}
