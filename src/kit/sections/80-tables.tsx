/*
 * Shows the data table in its different modes: configurable columns with row reordering, a tree,
 * grouped headers, pages, empty, loading and a long virtualized list. Most samples share the
 * position columns and differ in the rows and switches they pass. Positions, Paged and the option
 * chain add their own state or data, and the generated rows of MANY serve both the paged and the
 * virtualized sample.
 */
import { useMemo, useState } from 'react';
import { createColumnConfigHelpers, listColumnItems } from '@/components/column-config/column-config';
import { WidgetColumnMenuItems } from '@/components/column-config/WidgetColumnMenuItems';
import { DataTable } from '@/components/data-table/DataTable';
import type { DataTableColumn } from '@/components/data-table/table-model';
import { EmptyDataState } from '@/components/query-state/EmptyDataState';
import { Button } from '@/ui/Button';
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from '@/ui/DropdownMenu';
import { Sample } from '../Sample';
import { COLUMNS, GROUPS, POSITIONS, type Position } from '../sample-positions';

const byId = ({ id }: Position) => id;

/**
 * Every column needs an id, as the non-null assertion takes that for granted. The two fixed ids
 * must match the ones given to the column menu below, or the menu and the table would disagree
 * about which columns stay in place.
 */
const columnHelpers = createColumnConfigHelpers({
  defaultOrder: COLUMNS.map(({ id }) => id!),
  defaultHiddenColumnIds: ['name'],
  fixedLeftId: 'id',
  fixedRightId: 'actions',
});

function Positions() {
  // One object holds the column order, the widths and whatever the menu changes. The table's
  // handlers spread the old config before setting their own key; without that, resizing a column
  // would discard a changed order.
  const [config, setConfig] = useState({});
  const columnOrder = columnHelpers.getColumnOrder(config);
  const hidden = columnHelpers.getHiddenColumnIds(config);
  // Holds the id of the highlighted row rather than its index, so the highlight stays with its
  // position when rows are sorted or dragged.
  const [chosen, setChosen] = useState('cu2603');
  // Reordering builds a new array with toSpliced and leaves POSITIONS untouched. The target index
  // counts in the list after the row has been taken out: moving index 0 to 2 in a, b, c first
  // gives b, c and then b, c, a.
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

/**
 * Child rows come from the legs of each position and use the same columns and the same id function
 * as their parents. Sorting starts on profit in descending order.
 */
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

/**
 * Both arrays hold bid, ask and IV in that order. sideColumns reads them by index, so a change of
 * order here must be made there too.
 */
type Quote = { strike: number; call: number[]; put: number[] };
/**
 * Calls get cheaper and puts dearer as the strike rises. Strike 3900 has index 1, so its call is
 * 87.2 / 88.4 and its put 70.4 / 71.6; the IV is the same in every row.
 */
const QUOTES: Quote[] = [3850, 3900, 3950, 4000].map((strike, index) => ({
  strike,
  call: [103.2 - index * 16, 104.4 - index * 16, 17.45],
  put: [51.4 + index * 19, 52.6 + index * 19, 17.37],
}));
/**
 * Builds the three columns of one side. The side is part of the id because the headers repeat
 * under calls and puts, and ids such as 'call-0' and 'put-0' keep them apart.
 */
const sideColumns = (side: 'call' | 'put'): DataTableColumn<Quote>[] =>
  ['买价', '卖价', 'IV'].map((header, index) => ({
    id: `${side}-${index}`,
    header,
    // The accessor gives the raw number, so sorting compares numbers and not the formatted text of
    // the cell.
    accessorFn: (quote) => quote[side][index],
    // Prices get one decimal and the IV at index 2 gets two. Rounding also hides floating-point
    // remainders from the subtraction in QUOTES.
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

/**
 * Repeats the sample positions in turn and appends the index to each id, since the copies would
 * otherwise share ids. The volume looks scattered but is the same on every load: indexes 0, 1 and
 * 2 give 0, 919 and 838.
 */
const MANY = Array.from({ length: 10_000 }, (_, index): Position => {
  const position = POSITIONS[index % POSITIONS.length]!;
  return { ...position, id: `${position.id}.${index}`, volume: (index * 7919) % 1000 };
});

function Paged() {
  const [page, setPage] = useState(3);
  // Pages count from 1, so page 3 takes indexes 10 to 14. The memo hands the table the same array
  // until the page changes.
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

/**
 * The empty and the loading sample both pass no rows; the loading flag and the emptyState element
 * are what set them apart.
 */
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
