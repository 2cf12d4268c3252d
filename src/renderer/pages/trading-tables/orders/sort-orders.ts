import type { DataTableSorting } from '@/components/data-table/table-model';
import type { Order } from '@/ctp-trading/records/order';
import { findOrderTradeSummary, type OrderTradeSummaries } from '@/ctp-trading/records/trade';
import { secondOfTradingDay, sortedOrders } from '../shared/newest-first';
import { readRecordedPrice } from '../shared/price-decimals';
import type { OrderColumnId } from './column-items';

const byText = new Intl.Collator('zh-CN').compare;

/** On a busy day most pairs are equal, which is far quicker to see. */
const compareText = (a: string, b: string) => (a === b ? 0 : byText(a, b));

/** Exchanges count their orders: 99 comes before 100. */
const compareNumbered = (a: string, b: string) => a.length - b.length || compareText(a, b);

/** What is missing comes last; in a descending order, which turns everything around, it comes first. */
function compareOptional(a: number | null | undefined, b: number | null | undefined): number {
  const [left, right] = [a ?? Number.POSITIVE_INFINITY, b ?? Number.POSITIVE_INFINITY];
  return left === right ? 0 : left - right;
}

const priceOf = ({ price, instrumentId }: Order) => readRecordedPrice(price, instrumentId);

type Compare = (a: Order, b: Order, summaries: OrderTradeSummaries) => number;

/** Codes are compared and not what they are called. */
const COMPARE: Readonly<Record<OrderColumnId, Compare>> = {
  orderSysId: (a, b) => compareNumbered(a.orderSysId, b.orderSysId),
  exchange: (a, b) => compareText(a.exchangeId, b.exchangeId),
  instrument: (a, b) => compareText(a.instrumentId, b.instrumentId),
  direction: (a, b) => compareText(a.direction, b.direction),
  offset: (a, b) => compareText(a.offset, b.offset),
  hedge: (a, b) => compareText(a.hedgeFlag, b.hedgeFlag),
  price: (a, b) => compareOptional(priceOf(a), priceOf(b)),
  volume: (a, b) => a.volume - b.volume,
  volumeTraded: (a, b) => a.volumeTraded - b.volumeTraded,
  avgPrice: (a, b, summaries) =>
    compareOptional(
      findOrderTradeSummary(summaries, a)?.averagePrice,
      findOrderTradeSummary(summaries, b)?.averagePrice,
    ),
  status: (a, b) => compareText(a.status, b.status),
  statusMsg: (a, b) => compareText(a.statusMsg, b.statusMsg),
  time: (a, b) => secondOfTradingDay(a.orderTime) - secondOfTradingDay(b.orderTime),
};

/** The newest first, unless the user sorts by a column; then the newest of equal ones. */
export function sortOrdersRows(
  orders: readonly Order[],
  [sorting]: DataTableSorting,
  summaries: OrderTradeSummaries,
): Order[] {
  const rows = sortedOrders(orders);
  const compare =
    sorting && Object.hasOwn(COMPARE, sorting.id) ? COMPARE[sorting.id as OrderColumnId] : undefined;
  if (!compare) return rows;
  const sign = sorting?.desc ? -1 : 1;
  return rows.sort((a, b) => sign * compare(a, b, summaries));
}
