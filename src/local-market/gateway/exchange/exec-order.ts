import type { Direction } from '@/ctp-trading/vocabulary/directions';
import type { Offset } from '@/ctp-trading/vocabulary/offsets';
import type { Option } from '../contracts/contract';

/** What the holder of options declares: to exercise them, or to let them lapse on their last day. */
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

/** What one unit of an option brings its holder at a price of the underlying; out of the money it costs him. */
export const exerciseValue = ({ right, strike }: Pick<Option, 'right' | 'strike'>, price: number): number =>
  right === 'C' ? price - strike : strike - price;
