import type { Direction } from '../vocabulary/directions';
import type { Offset } from '../vocabulary/offsets';

export interface ReversePositionPlanLeg {
  readonly direction: Direction;
  readonly offset: Offset;
  readonly volume: number;
}

/** How one side of a position is closed and the same volume opened on the other. */
export interface ReversePositionPlan {
  readonly instrumentId: string;
  readonly exchangeId: string;
  readonly hedgeFlag: string;
  readonly sourceDirection: Direction;
  readonly reverseDirection: Direction;
  readonly volume: number;
  readonly initialLongPosition: number;
  readonly initialShortPosition: number;
  readonly expectedPostCloseLongPosition: number;
  readonly expectedPostCloseShortPosition: number;
  readonly closeLegs: readonly ReversePositionPlanLeg[];
  readonly openLegs: readonly ReversePositionPlanLeg[];
}

export interface StartReversePositionInput {
  readonly instrumentId: string;
  readonly exchangeId: string;
  readonly hedgeFlag: string;
  readonly sourceDirection: Direction;
  readonly priceMode: string;
  /** What the user saw and confirmed. */
  readonly expectedPlan: ReversePositionPlan;
}
