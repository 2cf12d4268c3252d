import type { ReactNode } from 'react';
import type { DataTableColumn } from '@/components/data-table/table-model';
import type { Order } from '@/ctp-trading/records/order';
import { formatOffset } from '@/strategy-core/trades/order-offset';
import { HEDGE_FLAG_OPTIONS, labelOf } from '../../../shared/order-tickets/ticket/order-options';
import { ContractCell } from '../shared/ContractCell';
import { CONTRACT_WIDTH } from '../shared/contract-width';
import { PriceCell } from '../shared/PriceCell';
import { readRecordedPrice } from '../shared/price-decimals';
import { SideCell } from '../shared/SideCell';
import { TextCell } from '../shared/TextCell';
import { ORDERS_CUSTOMIZE_COLUMN_ITEMS, type OrderColumnId } from './column-items';
import { ORDER_COLUMN_SETS } from './column-sets';
import { AverageTradePriceCell, OrderActions } from './order-cells';
import { ORDER_STATUS_LABELS, STATUS_COLORS } from './order-labels';

type Column = DataTableColumn<Order>;

const center = { align: 'center' } as const;
const right = { align: 'right' } as const;

type Look = Pick<Column, 'size' | 'minSize' | 'meta'> & {
  show: (order: Order) => ReactNode;
};

const LOOKS: Readonly<Record<OrderColumnId, Look>> = {
  orderSysId: { size: 88, minSize: 80, show: (order) => <TextCell value={order.orderSysId} /> },
  exchange: { size: 56, minSize: 48, show: (order) => order.exchangeId },
  instrument: {
    ...CONTRACT_WIDTH,
    meta: center,
    show: (order) => <ContractCell instrumentId={order.instrumentId} />,
  },
  direction: {
    size: 40,
    minSize: 36,
    meta: center,
    show: (order) => <SideCell direction={order.direction} />,
  },
  offset: { size: 56, minSize: 48, meta: center, show: (order) => formatOffset(order.offset) },
  hedge: {
    size: 44,
    minSize: 40,
    meta: center,
    show: (order) => labelOf(HEDGE_FLAG_OPTIONS, order.hedgeFlag),
  },
  price: {
    size: 72,
    minSize: 60,
    meta: right,
    show: ({ instrumentId, price }) => (
      <PriceCell instrumentId={instrumentId} price={readRecordedPrice(price, instrumentId)} />
    ),
  },
  volume: { size: 44, minSize: 36, meta: right, show: (order) => order.volume },
  volumeTraded: { size: 52, minSize: 44, meta: right, show: (order) => order.volumeTraded || '-' },
  avgPrice: {
    size: 72,
    minSize: 60,
    meta: right,
    show: ({ exchangeId, orderSysId, instrumentId }) => (
      <AverageTradePriceCell exchangeId={exchangeId} orderSysId={orderSysId} instrumentId={instrumentId} />
    ),
  },
  status: {
    size: 64,
    minSize: 52,
    meta: center,
    show: ({ status }) => <span className={STATUS_COLORS[status]}>{ORDER_STATUS_LABELS[status]}</span>,
  },
  statusMsg: { size: 120, minSize: 80, show: (order) => <TextCell value={order.statusMsg} /> },
  time: { size: 68, minSize: 56, meta: right, show: (order) => order.orderTime },
};

/** The table is given its rows sorted: what a column reads only lets it be sorted by. */
const ordersColumns: readonly Column[] = ORDERS_CUSTOMIZE_COLUMN_ITEMS.map(({ id, label }) => {
  const { show, ...look } = LOOKS[id];
  return { id, label, ...look, accessorFn: () => '', cell: ({ row }) => show(row.original) };
});

export const createOrdersColumns = (
  onCancelRow: (order: Order) => void,
  onAmendRow: (order: Order) => void,
): readonly Column[] => [
  ...ordersColumns,
  {
    id: ORDER_COLUMN_SETS.all.fixedRightId,
    overlay: true,
    cell: ({ row }) => <OrderActions order={row.original} onCancel={onCancelRow} onAmend={onAmendRow} />,
  },
];
