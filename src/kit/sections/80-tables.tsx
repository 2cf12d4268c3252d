import { useMemo, useState } from 'react';
import { createColumnConfigHelpers, listColumnItems } from '@/components/column-config/column-config';
import { WidgetColumnMenuItems } from '@/components/column-config/WidgetColumnMenuItems';
import { DataTable } from '@/components/data-table/DataTable';
import type { DataTableColumn } from '@/components/data-table/table-model';
import { EmptyDataState } from '@/components/query-state/EmptyDataState';
import { Button } from '@/ui/Button';
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from '@/ui/DropdownMenu';
import { Sample } from '../Sample';

type Position = {
  id: string;
  name: string;
  side: '多' | '空';
  volume: number;
  average: number;
  last?: number;
  profit?: number;
  margin: number;
  legs?: Position[];
};

const profitClass = ({ profit = 0 }: Position) => (profit > 0 ? 'text-up' : profit < 0 ? 'text-down' : '');
const money = (value: number | undefined, signDisplay: 'auto' | 'exceptZero' = 'auto') =>
  value?.toLocaleString('zh-CN', { signDisplay, minimumFractionDigits: 2 }) ?? '--';

const right = { align: 'right' } as const;
const COLUMNS: DataTableColumn<Position>[] = [
  {
    id: 'id',
    label: '合约',
    accessorKey: 'id',
    size: 132,
    minSize: 90,
    cell: ({ row }) => <span className="font-semibold">{row.original.id}</span>,
  },
  { id: 'name', label: '名称', accessorKey: 'name', size: 110, minSize: 60 },
  {
    id: 'side',
    label: '方向',
    accessorKey: 'side',
    size: 56,
    minSize: 48,
    meta: { align: 'center', getCellClassName: ({ side }) => (side === '多' ? 'text-up' : 'text-down') },
  },
  { id: 'volume', label: '数量', accessorKey: 'volume', size: 72, minSize: 48, meta: right },
  {
    id: 'average',
    label: '均价',
    accessorKey: 'average',
    size: 90,
    minSize: 60,
    cell: ({ row }) => money(row.original.average),
    meta: { ...right, dividerAfter: true },
  },
  {
    id: 'last',
    label: '最新',
    accessorKey: 'last',
    size: 90,
    minSize: 60,
    cell: ({ row }) => money(row.original.last),
    meta: right,
  },
  {
    id: 'profit',
    label: '浮动盈亏',
    accessorKey: 'profit',
    size: 110,
    minSize: 80,
    cell: ({ row }) => money(row.original.profit, 'exceptZero'),
    meta: { ...right, getCellClassName: profitClass },
  },
  {
    id: 'margin',
    label: '保证金',
    accessorKey: 'margin',
    size: 110,
    minSize: 80,
    cell: ({ row }) => money(row.original.margin),
    meta: right,
  },
  {
    id: 'actions',
    overlay: true,
    cell: ({ row }) =>
      !row.original.legs && (
        <>
          <Button variant="secondary" size="mini">
            平仓
          </Button>
          <Button variant="secondary" size="mini">
            反手
          </Button>
        </>
      ),
  },
];

const POSITIONS: Position[] = [
  {
    id: 'm2605',
    name: '豆粕',
    side: '多',
    volume: 20,
    average: 3905,
    last: 3912,
    profit: 1400,
    margin: 54_768,
  },
  {
    id: 'm2605-C-3950',
    name: '豆粕 购',
    side: '空',
    volume: 15,
    average: 62.5,
    last: 58,
    profit: 675,
    margin: 41_250,
  },
  {
    id: 'cu2603',
    name: '沪铜',
    side: '多',
    volume: 3,
    average: 78_420,
    last: 78_110,
    profit: -4650,
    margin: 140_598,
  },
  {
    id: 'SR605P5700',
    name: '白糖 沽',
    side: '多',
    volume: 40,
    average: 48.5,
    last: 51,
    profit: 1000,
    margin: 0,
  },
  { id: 'IO2601-C-4600', name: '沪深300 购', side: '空', volume: 2, average: 38.2, margin: 68_420 },
  {
    id: 'i2605',
    name: '铁矿石',
    side: '空',
    volume: 12,
    average: 803.5,
    last: 803.5,
    profit: 0,
    margin: 115_704,
  },
];

const GROUPS: Position[] = [
  { ...POSITIONS[0]!, id: '豆粕 2605', legs: POSITIONS.slice(0, 2), volume: 35, profit: 2075 },
  { ...POSITIONS[3]!, id: '白糖 2605', legs: POSITIONS.slice(3, 4) },
  POSITIONS[2]!,
];

const byId = ({ id }: Position) => id;

const columnHelpers = createColumnConfigHelpers({
  defaultOrder: COLUMNS.map(({ id }) => id!),
  defaultHiddenColumnIds: ['name'],
  fixedLeftId: 'id',
  fixedRightId: 'actions',
});

function Positions() {
  const [config, setConfig] = useState({});
  const columnOrder = columnHelpers.getColumnOrder(config);
  const hidden = columnHelpers.getHiddenColumnIds(config);
  const [chosen, setChosen] = useState('cu2603');
  const [rows, setRows] = useState(POSITIONS);
  return (
    <>
      <DropdownMenu>
        <DropdownMenuTrigger asChild>
          <Button variant="outline" size="xs" className="mb-2">
            更多
          </Button>
        </DropdownMenuTrigger>
        <DropdownMenuContent align="start">
          <WidgetColumnMenuItems
            items={listColumnItems(COLUMNS)}
            fixedLeftId="id"
            fixedRightId="actions"
            columnOrder={columnOrder}
            hiddenColumnIds={hidden}
            config={config}
            onConfigChange={setConfig}
          />
        </DropdownMenuContent>
      </DropdownMenu>
      <DataTable
        ariaLabel="持仓"
        columnOrder={columnOrder}
        onColumnOrderChange={(order) => setConfig({ ...config, columnOrder: order })}
        columnVisibility={Object.fromEntries(hidden.map((id) => [id, false]))}
        columnSizing={columnHelpers.getColumnSizing(config)}
        onColumnSizingChange={(sizing) => setConfig({ ...config, columnSizing: sizing })}
        className="h-64 rounded-md border"
        data={rows}
        columns={COLUMNS}
        getRowId={byId}
        stickyHeader="container"
        enableSorting
        allowSortingRemoval
        enableColumnResizing
        enableColumnDnD
        enableRowDnD
        onRowReorder={(from, to) => setRows(rows.toSpliced(from, 1).toSpliced(to, 0, rows[from]!))}
        initialPinning={{ left: ['id'] }}
        rowClickEffect="sweep"
        onRowClick={(row) => setChosen(row.id)}
        getRowClassName={(row) => (row.id === chosen ? 'bg-primary-soft hover:bg-primary-soft' : undefined)}
        footerPlacement="container-bottom"
        footerRow={{
          values: { id: '合计', profit: '-1,575.00', margin: '420,740.00' },
          cellClassNames: { profit: 'text-down' },
        }}
      />
    </>
  );
}

function Tree() {
  return (
    <DataTable
      ariaLabel="组合持仓"
      className="h-52 rounded-md border"
      data={GROUPS}
      columns={COLUMNS}
      getRowId={byId}
      stickyHeader="container"
      enableExpanding
      getSubRows={(position) => position.legs}
      indentSubRows={false}
      enableColumnResizing
      enableSorting
      initialSorting={[{ id: 'profit', desc: true }]}
    />
  );
}

type Quote = { strike: number; call: number[]; put: number[] };
const QUOTES: Quote[] = [3850, 3900, 3950, 4000].map((strike, index) => ({
  strike,
  call: [103.2 - index * 16, 104.4 - index * 16, 17.45],
  put: [51.4 + index * 19, 52.6 + index * 19, 17.37],
}));
const sideColumns = (side: 'call' | 'put'): DataTableColumn<Quote>[] =>
  ['买价', '卖价', 'IV'].map((header, index) => ({
    id: `${side}-${index}`,
    header,
    accessorFn: (quote) => quote[side][index],
    cell: ({ row }) => row.original[side][index]?.toFixed(index === 2 ? 2 : 1),
    meta: { align: 'right', getCellClassName: () => ['text-down', 'text-up', 'text-iv'][index] },
  }));
const CHAIN: DataTableColumn<Quote>[] = [
  {
    id: 'calls',
    header: '认购',
    columns: sideColumns('call'),
    meta: { align: 'center', dividerAfter: true },
  },
  {
    id: 'strike',
    header: '行权价',
    accessorKey: 'strike',
    meta: { align: 'center', dividerAfter: true, getCellClassName: () => 'bg-accent font-semibold' },
  },
  { id: 'puts', header: '认沽', columns: sideColumns('put'), meta: { align: 'center' } },
];

const MANY = Array.from({ length: 10_000 }, (_, index): Position => {
  const position = POSITIONS[index % POSITIONS.length]!;
  return { ...position, id: `${position.id}.${index}`, volume: (index * 7919) % 1000 };
});

function Paged() {
  const [page, setPage] = useState(3);
  const rows = useMemo(() => MANY.slice((page - 1) * 5, page * 5), [page]);
  return (
    <DataTable
      ariaLabel="分页"
      className="h-auto rounded-md border"
      data={rows}
      columns={COLUMNS.slice(0, 5)}
      getRowId={byId}
      pagination={{ currentPage: page, pageSize: 5, totalCount: 23, onPageChange: setPage }}
    />
  );
}

function Content() {
  return (
    <>
      <Sample label="Sorted, resized, pinned, reordered; with totals" className="block">
        <Positions />
      </Sample>
      <Sample label="Tree" className="block">
        <Tree />
      </Sample>
      <div className="grid grid-cols-2 gap-4">
        <Sample label="Header groups" className="block">
          <DataTable
            ariaLabel="期权链"
            className="h-auto rounded-md border"
            data={QUOTES}
            columns={CHAIN}
            enableSorting
          />
        </Sample>
        <Sample label="Pages" className="block">
          <Paged />
        </Sample>
        <Sample label="Empty" className="block">
          <DataTable
            className="h-32 rounded-md border"
            data={[]}
            columns={COLUMNS.slice(0, 5)}
            emptyState={<EmptyDataState variant="inline" title="暂无持仓" />}
          />
        </Sample>
        <Sample label="Loading" className="block">
          <DataTable className="h-32 rounded-md border" data={[]} columns={COLUMNS.slice(0, 5)} loading />
        </Sample>
      </div>
      <Sample label="10,000 rows" className="block">
        <DataTable
          ariaLabel="一万行"
          className="h-60 rounded-md border"
          data={MANY}
          columns={COLUMNS}
          getRowId={byId}
          stickyHeader="container"
          enableSorting
          enableColumnResizing
          virtualization={{ enabled: true, estimateRowHeight: 28, overscan: 8 }}
          initialPinning={{ left: ['id'] }}
          onRowClick={() => {}}
        />
      </Sample>
    </>
  );
}

export const section = { title: 'Tables', Content };
