import type { Direction } from '../vocabulary/directions';
import type { Offset } from '../vocabulary/offsets';
import type { RequestOutcome } from './request-outcome';

export interface PlaceExecOrderInput {
  /** Made when absent. */
  readonly clientExecOrderId?: string;
  readonly instrumentId: string;
  readonly exchangeId: string;
  readonly volume: number;
  readonly offset: Offset;
  readonly hedgeFlag?: string;
  readonly actionType: 'EXEC' | 'ABANDON';
  readonly posiDirection: Direction;
  readonly reservePositionFlag: 'RESERVE' | 'UNRESERVE';
  readonly closeFlag: 'AUTO_CLOSE' | 'NOT_TO_CLOSE';
}

export interface CancelExecOrderInput {
  readonly execOrderSysId: string;
  readonly execOrderRef?: string;
  readonly clientExecOrderId?: string;
  readonly frontId?: number;
  readonly sessionId?: number;
  readonly instrumentId?: string;
  readonly exchangeId?: string;
}

/** How a request, or its withdrawal, ended. Without a reason the counter's own words have been shown already. */
export type ExecOrderOutcome = RequestOutcome;

/** The exercise request that a refusal is about; codes as the gateway sent them. */
export interface ExecOrderErrorDetail {
  readonly clientExecOrderId: string;
  readonly execOrderRef: string;
  readonly execOrderSysId: string;
  readonly instrumentId: string;
  readonly exchangeId: string;
  readonly volume: number;
  readonly offset: string;
  readonly hedgeFlag: string;
  readonly actionType: string;
  readonly posiDirection: string;
  readonly reservePositionFlag: string;
  readonly closeFlag: string;
  readonly frontId: number;
  readonly sessionId: number;
}
