import type { Direction } from '../vocabulary/directions';
import type { PlaceOrderInput } from './place-order';

const TERMINAL_STATUSES = ['completed', 'failed_close', 'failed_open', 'interrupted'] as const;

export type ReversePositionStatus =
  | 'submitting_close_batch'
  | 'waiting_close_fills'
  | 'validating_post_close_position'
  | 'submitting_open_batch'
  | 'waiting_open_updates'
  | 'waiting_open_fills'
  | (typeof TERMINAL_STATUSES)[number];

export interface ReversePositionLeg {
  readonly legId: string;
  readonly clientOrderId: string;
  readonly input: PlaceOrderInput;
}

/** The closing of one side of a position and the opening of the other, as one task. */
export interface ReversePositionTask {
  readonly taskId: string;
  readonly accountId: string;
  readonly tradingDay: string;
  readonly instrumentId: string;
  readonly exchangeId: string;
  readonly hedgeFlag: string;
  readonly sourceDirection: Direction;
  readonly reverseDirection: Direction;
  readonly volume: number;
  readonly priceMode: string;
  readonly status: ReversePositionStatus;
  readonly statusMessage: string;
  readonly initialLongPosition: number;
  readonly initialShortPosition: number;
  readonly expectedPostCloseLongPosition: number;
  readonly expectedPostCloseShortPosition: number;
  readonly closeFilledVolume: number;
  readonly openFilledVolume: number;
  readonly closeLegs: readonly ReversePositionLeg[];
  readonly openLegs: readonly ReversePositionLeg[];
  /** The terminal was not running when it ended: the user still has to hear of it. */
  readonly isUntold?: boolean;
  /** Milliseconds since the epoch. */
  readonly createdAt: number;
  readonly updatedAt: number;
}

export function isTerminalReversePositionStatus(status: ReversePositionStatus): boolean {
  return (TERMINAL_STATUSES as readonly string[]).includes(status);
}
