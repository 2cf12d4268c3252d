import type { Direction } from '@/ctp-trading/vocabulary/directions';
import type { Offset } from '@/ctp-trading/vocabulary/offsets';

/** What the holder of options declares: to exercise them before their last day, or to let them lapse on it. */
export interface ExecOrder {
  readonly sysId: string;
  readonly clientExecOrderId: string;
  readonly execOrderRef: string;
  readonly frontId: number;
  readonly sessionId: number;
  readonly contractId: string;
  readonly exchange: string;
  readonly volume: number;
  readonly offset: Offset;
  readonly hedgeFlag: string;
  readonly action: 'EXEC' | 'ABANDON';
  readonly side: Direction;
  readonly reservePositionFlag: string;
  readonly closeFlag: string;
  readonly status: 'DECLARED' | 'CANCELED';
  /** CTP's word for what has become of it, once the exchange has worked on it after the close. */
  readonly result?: string;
  readonly tradingDay: string;
  readonly insertedAt: number;
  readonly canceledAt?: number;
}

export const isDeclared = ({ status }: ExecOrder) => status === 'DECLARED';

/** What the settlement still has to carry out. */
export const isDue = (order: ExecOrder) => isDeclared(order) && (order.result ?? 'OK') === 'OK';
