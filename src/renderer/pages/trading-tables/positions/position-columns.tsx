import type { ReactNode } from 'react';
import type { DataTableColumn } from '@/components/data-table/table-model';
import { HEDGE_FLAG_OPTIONS, labelOf } from '../../../shared/order-tickets/ticket/order-options';
import { ContractCell } from '../shared/ContractCell';
import { PriceCell } from '../shared/PriceCell';
import { SideCell } from '../shared/SideCell';
import { TextCell } from '../shared/TextCell';
import { CapitalRatioCell } from './CapitalRatioCell';
import type { LiveField } from './model/live-figures';
import type { PositionTableRow } from './model/position-groups';
import type { PositionRow } from './model/position-row';
import { PositionRealtimeCell } from './PositionFigure';
import { PositionRowActions } from './PositionRowActions';
import {
  POSITION_COLUMN_ITEMS,
  POSITION_FIXED_RIGHT_ID,
  type PositionColumnId,
} from './position-column-config';

type Column = DataTableColumn<PositionTableRow>;

const center = { align: 'center' } as const;
const right = { align: 'right' } as const;
const NONE = <span className="text-muted-foreground">-</span>;

type Look = Pick<Column, 'size' | 'minSize' | 'meta'> & { show: (row: PositionTableRow) => ReactNode };

/** For what only a single position has. */
const single = (show: (row: PositionRow) => ReactNode) => (row: PositionTableRow) =>
  row.kind === 'group' ? NONE : show(row);

const live = (field: LiveField, size: number, minSize: number): Look => ({
  size,
  minSize,
  meta: right,
  show: (row) => <PositionRealtimeCell field={field} row={row} />,
});

const average = (field: 'positionAvgPrice' | 'openAvgPrice'): Look => ({
  size: 72,
  minSize: 60,
  meta: right,
  show: single((row) =>
    row[field] === null ? NONE : <PriceCell instrumentId={row.instrumentId} price={row[field]} />,
  ),
});

/** The first four fit into the narrowest widgets of the presets. */
const LOOKS: Readonly<Record<PositionColumnId, Look>> = {
  instrument: {
    size: 104,
    minSize: 100,
    meta: center,
    show: (row) =>
      row.kind === 'group' ? (
        // As wide for all products, so that their arrows stand below each other.
        <div className="w-14 truncate text-left font-semibold">{row.underlyingLabel}</div>
      ) : (
        <ContractCell instrumentId={row.instrumentId} />
      ),
  },
  direction: {
    size: 36,
    minSize: 36,
    meta: center,
    show: single((row) => <SideCell direction={row.posDirection} />),
  },
  hedge: {
    size: 44,
    minSize: 40,
    meta: center,
    show: single((row) => labelOf(HEDGE_FLAG_OPTIONS, row.hedgeFlag)),
  },
  position: { size: 46, minSize: 44, meta: right, show: (row) => row.position },
  ydPosition: { size: 44, minSize: 36, meta: right, show: (row) => row.ydPosition },
  todayPosition: { size: 44, minSize: 36, meta: right, show: (row) => row.todayPosition },
  positionAvgPrice: average('positionAvgPrice'),
  positionProfit: live('positionProfit', 88, 72),
  openAvgPrice: average('openAvgPrice'),
  floatingProfit: live('floatingProfit', 80, 72),
  floatingRatio: live('floatingRatio', 72, 60),
  counterProfit: live('counterProfit', 88, 72),
  marketValue: live('marketValue', 96, 80),
  useMargin: { size: 96, minSize: 80, meta: right, show: (row) => row.useMargin.toFixed(2) },
  capitalRatio: {
    size: 72,
    minSize: 60,
    meta: right,
    show: (row) => <CapitalRatioCell useMargin={row.useMargin} />,
  },
  exchange: { size: 56, minSize: 48, meta: center, show: (row) => <TextCell value={row.exchangeId} /> },
};

/** The table is given its rows sorted: what a column reads only lets it be sorted by. */
export const positionsColumns: readonly Column[] = [
  ...POSITION_COLUMN_ITEMS.map(({ id, label }) => {
    const { show, ...look } = LOOKS[id];
    return {
      id,
      label,
      ...look,
      accessorFn: () => '',
      cell: ({ row }) => show(row.original),
    } satisfies Column;
  }),
  {
    id: POSITION_FIXED_RIGHT_ID,
    overlay: true,
    cell: ({ row: { original: row } }) => row.kind === 'position' && <PositionRowActions row={row} />,
  },
];
