import { useState, useSyncExternalStore } from 'react';
import { createRoot } from 'react-dom/client';
import '@/ui/theme.css';
import { DataTable } from '@/components/data-table/DataTable';
import type { DataTableColumn } from '@/components/data-table/table-model';
import { drawFrames, nextFrame, timeSteps } from '../../frames';
import { counts, readQuote, subscribeQuote, tick } from './quotes';

type Contract = { id: string; volume: number; fixed: number[] };

const CONTRACTS = Array.from(
  { length: 10_000 },
  (_, index): Contract => ({
    id: `m${index}`,
    volume: (index * 7919) % 10_007,
    fixed: Array.from({ length: 8 }, (_, column) => (index * 31 + column * 17) % 997),
  }),
);

function Quote({ quote }: { quote: string }) {
  const value = useSyncExternalStore(
    (listener) => subscribeQuote(quote, listener),
    () => readQuote(quote),
  );
  counts.cellRenders++;
  return value.toFixed(1);
}

const right = { align: 'right' } as const;
const columns: DataTableColumn<Contract>[] = [
  {
    id: 'id',
    header: '合约',
    accessorKey: 'id',
    size: 90,
    cell: ({ row }) => {
      counts.rowRenders++;
      return row.original.id;
    },
  },
  { id: 'volume', header: '成交量', accessorKey: 'volume', size: 80, meta: right },
  ...Array.from(
    { length: 10 },
    (_, index): DataTableColumn<Contract> => ({
      id: `quote${index}`,
      header: `报价 ${index}`,
      size: 76,
      meta: right,
      cell: ({ row }) => <Quote quote={`${row.original.id}/${index}`} />,
    }),
  ),
  ...Array.from(
    { length: 8 },
    (_, index): DataTableColumn<Contract> => ({
      id: `fixed${index}`,
      header: `数据 ${index}`,
      accessorFn: (contract) => contract.fixed[index],
      size: 76,
      meta: right,
    }),
  ),
];

function Bench() {
  const [sorting, setSorting] = useState([{ id: 'volume', desc: true }]);
  return (
    <DataTable
      data={CONTRACTS}
      columns={columns}
      getRowId={(contract) => contract.id}
      stickyHeader="container"
      enableSorting
      sorting={sorting}
      onSortingChange={setSorting}
      enableColumnResizing
      enableColumnDnD
      initialPinning={{ left: ['id'], right: ['fixed7'] }}
      virtualization={{ enabled: true, estimateRowHeight: 28, overscan: 8 }}
      onRowClick={() => {}}
    />
  );
}

const bench = {
  idle: () => drawFrames(1000, () => {}),

  /** Scrolls by `speed` pixels a frame while the cells on the screen go on changing. */
  async scroll(milliseconds: number, speed: number) {
    const container = document.querySelector('[data-slot="data-table-scroll"]')!;
    const market = setInterval(tick, 100, 200);
    const frames = await drawFrames(milliseconds, () => container.scrollBy(0, speed));
    clearInterval(market);
    return frames;
  },

  /** Lets cells change in a table that stands still. */
  async change(times: number) {
    Object.assign(counts, { changes: 0, cellRenders: 0, rowRenders: 0 });
    for (let round = 0; round < times; round++) {
      tick(200);
      await nextFrame();
    }
    return counts;
  },

  /** From the click on a header to the sorted rows on the screen. */
  sort(times: number) {
    const header = document.querySelector<HTMLElement>('th[data-column-id="volume"]')!;
    return timeSteps(times, () => header.click());
  },

  /** From a key that widens a column to its new width on the screen. */
  resize(times: number) {
    const header = document.querySelector('th[data-column-id="volume"]')!;
    return timeSteps(times, (round) => {
      const key = round % 2 ? 'ArrowLeft' : 'ArrowRight';
      header.dispatchEvent(new KeyboardEvent('keydown', { key, shiftKey: true, bubbles: true }));
    });
  },
};
export type TableBench = typeof bench;
Object.assign(window, { bench });

createRoot(document.getElementById('root')!).render(<Bench />);
