import type { Offset } from '../vocabulary/offsets';
import { findRoutedRecord, type RouteReaders } from './order-route';
import { commitRecord, type MergedList, type RecordCommit } from './record-commit';
import { fieldsOf, sameFields } from './same-fields';

/** A request to exercise an option position, or to abandon it. */
export interface ExecOrder {
  /** The exchange's system id when known, else the route. */
  readonly execOrderId: string;
  readonly clientExecOrderId: string;
  readonly execOrderRef: string;
  readonly execOrderSysId: string;
  readonly execOrderSysIdRaw: string;
  readonly frontId: number;
  readonly sessionId: number;
  readonly instrumentId: string;
  readonly exchangeId: string;
  readonly volume: number;
  readonly offset: Offset;
  readonly hedgeFlag: string;
  readonly actionType: 'EXEC' | 'ABANDON' | 'UNKNOWN';
  readonly posiDirection: 'LONG' | 'SHORT' | 'UNKNOWN';
  readonly reservePositionFlag: 'RESERVE' | 'UNRESERVE' | 'UNKNOWN';
  readonly closeFlag: 'AUTO_CLOSE' | 'NOT_TO_CLOSE' | 'UNKNOWN';
  readonly execResult: string;
  readonly submitStatus: string;
  readonly statusMsg: string;
  readonly insertDate: string;
  readonly insertTime: string;
  readonly cancelTime: string;
}

export type ExecOrderCommit = RecordCommit<ExecOrder>;

export const execOrdersEqual = sameFields<ExecOrder>(
  fieldsOf<ExecOrder>({
    execOrderId: true,
    clientExecOrderId: true,
    execOrderRef: true,
    execOrderSysId: true,
    execOrderSysIdRaw: true,
    frontId: true,
    sessionId: true,
    instrumentId: true,
    exchangeId: true,
    volume: true,
    offset: true,
    hedgeFlag: true,
    actionType: true,
    posiDirection: true,
    reservePositionFlag: true,
    closeFlag: true,
    execResult: true,
    submitStatus: true,
    statusMsg: true,
    insertDate: true,
    insertTime: true,
    cancelTime: true,
  }),
);

const EXEC_ORDER_ROUTE: RouteReaders<ExecOrder> = {
  sysId: (order) => order.execOrderSysId,
  reference: (order) => order.execOrderRef || order.clientExecOrderId,
};

const UNDECIDED: readonly string[] = ['NO_EXEC', 'UNKNOWN'];
const isDecided = ({ execResult }: ExecOrder) => !UNDECIDED.includes(execResult);

/** It can be withdrawn, and its lots can be declared no second time. Some counters give a refused one no other result. */
export const isPendingExecOrder = ({
  execResult,
  submitStatus,
}: Pick<ExecOrder, 'execResult' | 'submitStatus'>): boolean =>
  execResult === 'NO_EXEC' && submitStatus !== 'INSERT_REJECTED';

/** The record as it is now: the exchange may have numbered it since. */
export const findExecOrder = (orders: readonly ExecOrder[], known: ExecOrder): ExecOrder | undefined =>
  orders[findRoutedRecord(orders, known, EXEC_ORDER_ROUTE)];

/** Rows of a query can come after news that were sent later: what has been carried out or cancelled stays so. */
export function mergeExecOrder(orders: readonly ExecOrder[], incoming: ExecOrder): MergedList<ExecOrder> {
  const index = findRoutedRecord(orders, incoming, EXEC_ORDER_ROUTE);
  const stored = orders[index];
  const isOutdated = stored && isDecided(stored) && !isDecided(incoming);
  return commitRecord(orders, index, isOutdated ? stored : incoming, execOrdersEqual);
}
