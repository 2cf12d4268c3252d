import { reversePositionTaskKey } from '@/ctp-trading/orders/reverse-position-plan';
import type { Position } from '@/ctp-trading/records/position';
import { type Direction, oppositeDirection } from '@/ctp-trading/vocabulary/directions';

type Scope = Pick<Position, 'instrumentId' | 'exchangeId' | 'hedgeFlag'>;

/** Opens against a position, so that price changes no longer matter. */
interface LockPlan {
  readonly direction: Direction;
  readonly protectedPositionSide: Direction;
  readonly volume: number;
}

export type LockPlanResult =
  | { readonly ok: true; readonly plan: LockPlan }
  | { readonly ok: false; readonly reason: 'INVALID_POSITION' | 'LOCK_NOT_NEEDED' };

/** The same for both sides of a contract under one hedge flag. */
export const lockGroupKey = (scope: Scope): string => reversePositionTaskKey(scope);

const inGroup = (positions: readonly Position[], scope: Scope, side: Direction) =>
  positions.filter(
    (position) => position.posDirection === side && lockGroupKey(position) === lockGroupKey(scope),
  );

export function resolvePositionLockPlan({
  row,
  positions,
  unsettledLockCoverage = 0,
}: {
  row: Scope;
  positions: readonly Position[];
  /** Lots of locks that are still on their way. */
  unsettledLockCoverage?: number;
}): LockPlanResult {
  const isKnown = [row.instrumentId, row.exchangeId, row.hedgeFlag].every((text) => text.trim() !== '');
  if (!isKnown) return { ok: false, reason: 'INVALID_POSITION' };
  const held = (side: Direction) =>
    inGroup(positions, row, side).reduce((sum, { position }) => sum + Math.max(position, 0), 0);
  const [long, short] = [held('LONG'), held('SHORT')];
  const protectedPositionSide = long >= short ? 'LONG' : 'SHORT';
  const covered = Math.max(Math.trunc(unsettledLockCoverage), 0);
  const volume = Math.trunc(Math.abs(long - short)) - covered;
  if (volume <= 0) return { ok: false, reason: 'LOCK_NOT_NEEDED' };
  const direction = oppositeDirection(protectedPositionSide);
  return { ok: true, plan: { direction, protectedPositionSide, volume } };
}

/** By these the gateway sees whether the positions are still those that the plan was made from. */
export function resolvePositionLockRevisions(positions: readonly Position[], row: Scope) {
  const [long, short] = [inGroup(positions, row, 'LONG')[0], inGroup(positions, row, 'SHORT')[0]];
  return {
    longPositionRevision: long?.positionRevision ?? 0,
    shortPositionRevision: short?.positionRevision ?? 0,
    loginGeneration: long?.loginGeneration || short?.loginGeneration || 0,
  };
}
