import type { ReactNode } from 'react';
import type { DataTableColumn } from '@/components/data-table/table-model';
import { type ConditionalOrder, directionOfStop } from '@/ctp-trading/records/conditional-order';
import { formatOffset } from '@/strategy-core/trades/order-offset';
import { PRICE_MODE_OPTIONS } from '../../../shared/order-tickets/prices/price-modes';
import { HEDGE_FLAG_OPTIONS, labelOf } from '../../../shared/order-tickets/ticket/order-options';
import { CONDITIONAL_ORDER_CUSTOMIZE_COLUMN_ITEMS } from '../orders/column-items';
import { ORDER_COLUMN_SETS } from '../orders/column-sets';
import { ContractCell } from '../shared/ContractCell';
import { CONTRACT_WIDTH } from '../shared/contract-width';
import { LastPriceCell } from '../shared/LastPriceCell';
import { PriceCell } from '../shared/PriceCell';
import { SideCell } from '../shared/SideCell';
import { TextCell } from '../shared/TextCell';
import { ConditionalOrderActions, type ConditionalOrderDeeds } from './ConditionalOrderActions';
import {
  compareConditionalOrderPrice,
  formatConditionalOrderStatus,
  formatConditionalOrderTime,
} from './conditional-order-state';
import { StopOrderStatus } from './StopOrderStatus';

type Column = DataTableColumn<ConditionalOrder>;
type Look = Pick<Column, 'size' | 'minSize' | 'meta' | 'accessorFn' | 'sortFn'> & {
  show: (order: ConditionalOrder) => ReactNode;
};

const center = { align: 'center' } as const;
const right = { align: 'right' } as const;

const signOf = ({ side }: ConditionalOrder) => (side === 'BUY_STP' ? '>=' : '<=');
const stateOf = formatConditionalOrderStatus;

const LOOKS: Readonly<Record<(typeof CONDITIONAL_ORDER_CUSTOMIZE_COLUMN_ITEMS)[number]['id'], Look>> = {
  instrument: {
    ...CONTRACT_WIDTH,
    accessorFn: (order) => order.instrumentId,
    show: (order) => <ContractCell instrumentId={order.instrumentId} />,
  },
  type: {
    size: 96,
    minSize: 80,
    accessorFn: () => '条件单(本地)',
    show: (order) => <span className={stateOf(order).color}>条件单(本地)</span>,
  },
  trigger: {
    size: 140,
    minSize: 112,
    accessorFn: (order) => `${signOf(order)} ${order.triggerPrice}`,
    show: (order) => (
      <span className={stateOf(order).color}>
        最新价 {signOf(order)} <PriceCell instrumentId={order.instrumentId} price={order.triggerPrice} />
      </span>
    ),
  },
  lastPrice: {
    size: 72,
    minSize: 60,
    meta: right,
    show: (order) => <LastPriceCell instrumentId={order.instrumentId} />,
  },
  direction: {
    size: 48,
    minSize: 40,
    meta: center,
    accessorFn: (order) => order.side,
    show: (order) => <SideCell direction={directionOfStop(order.side)} />,
  },
  offset: {
    size: 56,
    minSize: 48,
    accessorFn: (order) => formatOffset(order.offset),
    show: (order) => formatOffset(order.offset),
  },
  hedge: {
    size: 56,
    minSize: 48,
    accessorFn: (order) => labelOf(HEDGE_FLAG_OPTIONS, order.hedgeFlag),
    show: (order) => labelOf(HEDGE_FLAG_OPTIONS, order.hedgeFlag),
  },
  price: {
    size: 72,
    minSize: 60,
    meta: right,
    accessorFn: (order) => order.limitPrice,
    sortFn: (one, other) => compareConditionalOrderPrice(one.original, other.original),
    show: ({ priceMode, instrumentId, limitPrice }) =>
      priceMode ? (
        labelOf(PRICE_MODE_OPTIONS, priceMode)
      ) : (
        <PriceCell instrumentId={instrumentId} price={limitPrice} />
      ),
  },
  volume: {
    size: 48,
    minSize: 40,
    meta: right,
    accessorFn: (order) => order.volume,
    show: (order) => order.volume,
  },
  timeInForce: {
    size: 108,
    minSize: 96,
    meta: center,
    accessorFn: (order) => order.timeInForce,
    show: (order) => order.timeInForce,
  },
  createdAt: {
    size: 140,
    minSize: 120,
    accessorFn: (order) => order.createdAt,
    show: (order) => formatConditionalOrderTime(order.createdAt),
  },
  orderSysId: {
    size: 120,
    minSize: 96,
    accessorFn: (order) => order.orderSysId,
    show: (order) => <TextCell value={order.orderSysId ?? ''} />,
  },
  status: {
    size: 88,
    minSize: 72,
    accessorFn: (order) => stateOf(order).label,
    show: (order) => <StopOrderStatus order={order} />,
  },
  statusMsg: {
    size: 180,
    minSize: 120,
    accessorFn: (order) => stateOf(order).detail,
    show: (order) => <TextCell value={stateOf(order).detail} />,
  },
};

const conditionalOrderColumns: readonly Column[] = CONDITIONAL_ORDER_CUSTOMIZE_COLUMN_ITEMS.map(
  ({ id, label }) => {
    const { show, ...look } = LOOKS[id];
    return { id, label, ...look, cell: ({ row }) => show(row.original) };
  },
);

export const createConditionalOrderColumns = (deeds: ConditionalOrderDeeds): readonly Column[] => [
  ...conditionalOrderColumns,
  {
    id: ORDER_COLUMN_SETS.conditional.fixedRightId,
    overlay: true,
    cell: ({ row }) => <ConditionalOrderActions order={row.original} {...deeds} />,
  },
];
