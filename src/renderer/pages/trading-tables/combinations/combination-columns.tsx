import type { DataTableColumn } from '@/components/data-table/table-model';
import { HEDGE_FLAG_OPTIONS, labelOf } from '../../../shared/order-tickets/ticket/order-options';
import type { CombinationDisplayRow } from '../../../shared/trading/positions/combination-positions';
import { AmountCell } from '../shared/AmountCell';
import { ContractCell } from '../shared/ContractCell';
import { SideCell } from '../shared/SideCell';
import { ComboAverage, ComboLastPrice, ComboPnlCell } from './combination-cells';
import { openAverageOf, positionAverageOf } from './combination-row';

const right = { align: 'right' } as const;

/** All of them fit into half of a laptop's desk: the profit stands last. */
export const combinationColumns: readonly DataTableColumn<CombinationDisplayRow>[] = [
  {
    id: 'instrument',
    label: '合约',
    minSize: 120,
    cell: ({ row }) => <ContractCell instrumentId={row.original.instrumentId} />,
  },
  {
    id: 'direction',
    label: '买卖',
    size: 40,
    minSize: 36,
    meta: { align: 'center' },
    cell: ({ row }) => <SideCell direction={row.original.posDirection} />,
  },
  {
    id: 'position',
    label: '持仓',
    minSize: 44,
    meta: right,
    cell: ({ row }) => row.original.position,
  },
  {
    id: 'openAvg',
    label: '开仓均价',
    minSize: 72,
    meta: right,
    cell: ({ row }) => <ComboAverage row={row.original} read={openAverageOf} />,
  },
  {
    id: 'positionAvg',
    label: '持仓均价',
    minSize: 72,
    meta: right,
    cell: ({ row }) => <ComboAverage row={row.original} read={positionAverageOf} />,
  },
  {
    id: 'useMargin',
    label: '占用保证金',
    minSize: 84,
    meta: right,
    cell: ({ row }) => <AmountCell value={row.original.useMargin} />,
  },
  {
    id: 'hedgeFlag',
    label: '投保',
    minSize: 44,
    cell: ({ row }) => labelOf(HEDGE_FLAG_OPTIONS, row.original.hedgeFlag),
  },
  { id: 'exchangeId', label: '交易所', minSize: 56, cell: ({ row }) => row.original.exchangeId },
  {
    id: 'lastPrice',
    label: '最新价',
    minSize: 68,
    meta: right,
    cell: ({ row }) => <ComboLastPrice instrumentId={row.original.instrumentId} />,
  },
  {
    id: 'positionProfit',
    label: '组合盈亏',
    minSize: 80,
    meta: right,
    cell: ({ row }) => <ComboPnlCell row={row.original} />,
  },
];
