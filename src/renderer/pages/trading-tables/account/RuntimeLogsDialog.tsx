/*
 * Shows the runtime log of the trading window as a two-column table inside a dialog. The dialog
 * part is only a frame with a title. The table part calls the log hook itself, so the subscription
 * starts when the dialog content mounts and ends when it unmounts. Each entry's numeric or string
 * id is turned into a string row id, and its tone picks the colour of the dot before the event.
 */
import { DataTable } from '@/components/data-table/DataTable';
import type { DataTableColumn } from '@/components/data-table/table-model';
import { EmptyDataState } from '@/components/query-state/EmptyDataState';
import { formatTime } from '@/shared-core/clock';
import { cn } from '@/ui/cn';
import { DialogContent, DialogHeader, DialogTitle } from '@/ui/Dialog';
import {
  type RuntimeLogEntry,
  type RuntimeLogTone,
  useRuntimeLogs,
} from '../../../shared/trading/state/runtime-log';
import { TRADING_TABLE_VIRTUALIZATION } from '../shared/virtualization';

/**
 * Keyed by the full tone type, so a new tone fails the type check until it gets a colour here.
 */
const DOTS: Readonly<Record<RuntimeLogTone, string>> = {
  info: 'bg-muted-foreground',
  success: 'bg-zent-green',
  warning: 'bg-warning',
  error: 'bg-destructive',
};

/**
 * Kept at module level so that the table receives the same array on every render.
 */
const COLUMNS: readonly DataTableColumn<RuntimeLogEntry>[] = [
  {
    id: 'time',
    label: '时间',
    size: 132,
    cell: ({ row }) => <span className="tabular-nums">{formatTime(row.original.occurredAt)}</span>,
  },
  {
    id: 'event',
    label: '事件',
    size: 380,
    // The dot is hidden from screen readers. Dot and event name keep their width, so only the
    // detail is cut off when space runs out; its title attribute still holds the full text.
    cell: ({ row: { original: entry } }) => (
      <span className="flex items-center gap-2">
        <span aria-hidden="true" className={cn('size-1.5 shrink-0 rounded-full', DOTS[entry.tone])} />
        <span className="shrink-0">{entry.event}</span>
        <span className="truncate text-muted-foreground" title={entry.detail}>
          {entry.detail}
        </span>
      </span>
    ),
  },
];

/** What has happened to the session and to the orders of this window, the latest first. */
export const RuntimeLogsDialog = () => (
  <DialogContent
    className="h-[min(70%,560px)] max-w-xl grid-rows-[auto_minmax(0,1fr)]"
    aria-describedby={undefined}
  >
    <DialogHeader>
      <DialogTitle>运行日志</DialogTitle>
    </DialogHeader>
    <RuntimeLogsTable />
  </DialogContent>
);

/** A component of its own: while the dialog is closed nothing follows the log. */
const RuntimeLogsTable = () => (
  <DataTable
    ariaLabel="运行日志"
    className="h-full"
    data={useRuntimeLogs()}
    columns={COLUMNS}
    getRowId={({ id }) => String(id)}
    stickyHeader="container"
    virtualization={TRADING_TABLE_VIRTUALIZATION}
    emptyState={<EmptyDataState variant="inline" title="暂无运行日志" />}
  />
);
