import type { ReactNode } from 'react';
import type { DataTableColumn } from '@/components/data-table/table-model';
import { type ExecOrder, isPendingExecOrder } from '@/ctp-trading/records/exec-order';
import { formatOffset } from '@/strategy-core/trades/order-offset';
import { Button } from '@/ui/Button';
import { HEDGE_FLAG_OPTIONS, labelOf } from '../../../shared/order-tickets/ticket/order-options';
import { EXEC_ORDER_CUSTOMIZE_COLUMN_ITEMS } from '../orders/column-items';
import { ORDER_COLUMN_SETS } from '../orders/column-sets';
import { ContractCell } from '../shared/ContractCell';
import { TextCell } from '../shared/TextCell';
import {
  ACTION_TYPE_LABELS,
  CLOSE_FLAG_LABELS,
  describeExecResult,
  POSITION_DIRECTION_LABELS,
  RESERVE_FLAG_LABELS,
} from './exec-order-labels';

type Column = DataTableColumn<ExecOrder>;
type ColumnId = (typeof EXEC_ORDER_CUSTOMIZE_COLUMN_ITEMS)[number]['id'];
type Look = Pick<Column, 'size' | 'minSize' | 'meta'> & { show?: (order: ExecOrder) => ReactNode };

const center = { align: 'center' } as const;
const right = { align: 'right' } as const;

function Result({ code }: { code: string }) {
  const { label, color } = describeExecResult(code);
  return <span className={color}>{label}</span>;
}

/** A column without a text of its own shows what stands in the record. */
const LOOKS: Readonly<Record<ColumnId, Look>> = {
  execOrderSysId: { size: 100 },
  exchangeId: { size: 64 },
  instrumentId: {
    size: 120,
    meta: center,
    show: (order) => <ContractCell instrumentId={order.instrumentId} />,
  },
  actionType: { size: 72, meta: center, show: (order) => ACTION_TYPE_LABELS[order.actionType] },
  reservePositionFlag: {
    size: 96,
    meta: center,
    show: (order) => RESERVE_FLAG_LABELS[order.reservePositionFlag],
  },
  posiDirection: {
    size: 144,
    meta: center,
    show: (order) => POSITION_DIRECTION_LABELS[order.posiDirection],
  },
  offset: { size: 56, meta: center, show: (order) => formatOffset(order.offset) },
  hedgeFlag: { size: 56, meta: center, show: (order) => labelOf(HEDGE_FLAG_OPTIONS, order.hedgeFlag) },
  closeFlag: { size: 104, meta: center, show: (order) => CLOSE_FLAG_LABELS[order.closeFlag] },
  execResult: { size: 88, meta: center, show: (order) => <Result code={order.execResult} /> },
  statusMsg: { size: 160, minSize: 96, show: (order) => <TextCell value={order.statusMsg} /> },
  volume: { size: 72, meta: right },
  insertDate: { size: 88, meta: right },
  insertTime: { size: 80, meta: right },
  cancelTime: { size: 80, meta: right },
};

const execOrderColumns: readonly Column[] = EXEC_ORDER_CUSTOMIZE_COLUMN_ITEMS.map(({ id, label }) => {
  const { show = (order: ExecOrder) => order[id] || '-', size, minSize = size, meta } = LOOKS[id];
  return { id, label, accessorKey: id, size, minSize, meta, cell: ({ row }) => show(row.original) };
});

export const createExecOrderColumns = (onCancel: (order: ExecOrder) => void): readonly Column[] => [
  ...execOrderColumns,
  {
    id: ORDER_COLUMN_SETS.exec.fixedRightId,
    overlay: true,
    cell: ({ row: { original: order } }) =>
      isPendingExecOrder(order) && (
        <Button variant="destructive" size="mini" onClick={() => onCancel(order)}>
          撤单
        </Button>
      ),
  },
];
