import type { Future, Option, Outright } from '../contracts/contract';
import type { ExecOrder } from '../exchange/exec-order';

/** What has to be known of a trading day to settle it. */
export interface DayEnd {
  /** YYYYMMDD */
  readonly day: string;
  readonly contractOf: (id: string) => Outright;
  readonly futureOf: (option: Option) => Future;
  readonly settlementOf: (contract: Outright) => number;
  readonly declarations: readonly Declaration[];
}

export type Declaration = Pick<ExecOrder, 'contractId' | 'hedgeFlag' | 'volume' | 'action' | 'closeFlag'>;
