import type { Account } from '@/local-market/gateway/account/account';
import { line } from '../books/book';
import type { Answer } from './order-wish';

/** What the trader wants a record to be that the gateway keeps under an id of the client's. */
export interface RecordWish {
  /** What kind of record it is, and its id. */
  readonly key: string;
  /** Nothing: there shall be no such record any more. */
  readonly terms: string | undefined;
  answer?: Answer;
  words?: string;
}

/** The broker's records, in the words of the wishes. */
export function readRecords({
  conditionalOrders,
  execOrders,
  transfers,
}: Account): ReadonlyMap<string, string> {
  return new Map([
    ...conditionalOrders.map((order): [string, string] => [
      `stop order ${order.clientId || order.id}`,
      line(
        ...[
          order.contractId,
          order.exchange,
          order.side,
          order.triggerPrice,
          order.priceMode ?? order.limitPrice,
        ],
        ...[order.volume, order.offset, order.hedgeFlag, order.timeInForce],
      ),
    ]),
    ...execOrders.map((order): [string, string] => [
      `exercise ${order.clientExecOrderId}`,
      line(
        ...[order.contractId, order.exchange, order.volume, order.offset, order.hedgeFlag, order.action],
        ...[order.side, order.reservePositionFlag, order.closeFlag],
      ),
    ]),
    ...transfers.map((transfer): [string, string] => [
      `transfer ${transfer.amount}`,
      line(transfer.direction, transfer.bankId, transfer.bankAccount, transfer.amount),
    ]),
  ]);
}

/** The last wish that was called done holds, unless one after it may have been done, too. */
export function findBrokenWish(
  wishes: readonly RecordWish[],
  records: ReadonlyMap<string, string>,
): string[] {
  return [...new Set(wishes.map(({ key }) => key))].flatMap((key) => {
    const ofRecord = wishes.filter((wish) => wish.key === key);
    const last = ofRecord.findLastIndex(({ answer }) => answer === 'sent');
    const possible = ofRecord.filter(({ answer }, index) => index >= last && answer !== 'refused');
    const allowed = [...possible.map(({ terms }) => terms), ...(last < 0 ? [undefined] : [])];
    const found = records.get(key);
    return allowed.includes(found) ? [] : `${key} is ${found}: ${JSON.stringify(ofRecord)}`;
  });
}
