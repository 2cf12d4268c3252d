import { RotateCw } from 'lucide-react';
import { useMemo, useState } from 'react';
import { DataTable } from '@/components/data-table/DataTable';
import type { DataTableColumn } from '@/components/data-table/table-model';
import { EmptyDataState } from '@/components/query-state/EmptyDataState';
import type { SiteProbeSite } from '@/ctp-trading/requests/session';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';
import { Dialog, DialogContent, DialogFooter, DialogTitle } from '@/ui/Dialog';
import { fastestTdIndex, formatSiteLatency, siteProbeErrorText } from './site-probe';
import { type ProbeSites, type SiteProbe, useSiteProbe } from './use-site-probe';

interface SiteSpeedDialogProps {
  open: boolean;
  currentSiteId: string;
  /** The same list as long as it names the same sites. */
  siteIds: readonly string[];
  probeSites: ProbeSites;
  onOpenChange: (open: boolean) => void;
  onConfirm: (siteId: string) => void;
}

/** Measures the way to each trading line and lets the user take one. */
export function SiteSpeedDialog(props: SiteSpeedDialogProps) {
  const { open, currentSiteId, siteIds, probeSites, onOpenChange, onConfirm } = props;
  const probe = useSiteProbe(open, siteIds, probeSites);
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent showCloseButton={false} className="max-w-4xl grid-rows-[auto_minmax(0,1fr)_auto]">
        <SiteSpeedContent
          probe={probe}
          currentSiteId={currentSiteId}
          onConfirm={onConfirm}
          onCancel={() => onOpenChange(false)}
        />
      </DialogContent>
    </Dialog>
  );
}

interface SiteSpeedContentProps {
  probe: SiteProbe;
  currentSiteId: string;
  onConfirm: (siteId: string) => void;
  onCancel: () => void;
}

/** Comes anew with every opening, and so with the site that is taken selected. */
function SiteSpeedContent({ probe, currentSiteId, onConfirm, onCancel }: SiteSpeedContentProps) {
  const [selectedId, setSelectedId] = useState(currentSiteId);
  const { rows, isProbing, errorCode, probeAgain } = probe;
  const fastestId = isProbing ? undefined : rows[fastestTdIndex(rows)]?.siteId;
  const columns = useMemo(() => createColumns(isProbing, fastestId), [isProbing, fastestId]);
  const errorText = siteProbeErrorText(errorCode);

  return (
    <>
      <header className="flex items-center justify-between">
        <DialogTitle>站点测速</DialogTitle>
        <Button variant="outline" size="xs" disabled={isProbing} onClick={probeAgain}>
          <RotateCw className={cn('size-3.5', isProbing && 'animate-spin motion-reduce:animate-none')} />
          重新测速
        </Button>
      </header>
      <div className="flex min-h-44 flex-col gap-2 overflow-hidden">
        {rows.length > 0 && errorText && <p className="text-xs text-destructive">{errorText}</p>}
        {rows.length > 0 ? (
          <DataTable
            ariaLabel="站点测速"
            className="min-h-0 rounded-md border"
            data={rows}
            columns={columns}
            getRowId={rowIdOf}
            stickyHeader="container"
            enableColumnResizing
            onRowClick={(row) => setSelectedId(row.original.siteId)}
            getRowClassName={(row) => (row.original.siteId === selectedId ? 'bg-secondary' : undefined)}
          />
        ) : (
          <EmptyDataState
            variant="inline"
            className="my-auto"
            title={isProbing ? '测速中' : errorText || '暂无站点'}
          />
        )}
      </div>
      <DialogFooter>
        <Button variant="outline" size="sm" onClick={onCancel}>
          取消
        </Button>
        <Button size="sm" disabled={!selectedId} onClick={() => onConfirm(selectedId)}>
          确定
        </Button>
      </DialogFooter>
    </>
  );
}

const rowIdOf = ({ siteId, tdAddress }: SiteProbeSite, index: number) => siteId || `${tdAddress}-${index}`;

function createColumns(isProbing: boolean, fastestId?: string): DataTableColumn<SiteProbeSite>[] {
  const latency = (status: string, latencyMs?: number) =>
    isProbing ? '测速中' : formatSiteLatency(status, latencyMs);
  return [
    {
      id: 'site',
      header: '站点',
      size: 220,
      minSize: 96,
      cell: ({ row: { original } }) => (
        <span className="block truncate" title={original.siteName}>
          {original.siteName}
        </span>
      ),
    },
    {
      id: 'td-address',
      header: '交易服务器',
      size: 156,
      minSize: 88,
      cell: ({ row }) => <Address>{row.original.tdAddress}</Address>,
    },
    {
      id: 'td-latency',
      header: '网络状况',
      size: 96,
      minSize: 72,
      cell: ({ row: { original } }) => (
        <span className={cn('tabular-nums', original.siteId === fastestId && 'font-medium text-zent-green')}>
          {latency(original.tdStatus, original.tdLatencyMs)}
        </span>
      ),
    },
    {
      id: 'md-address',
      header: '行情服务器',
      size: 156,
      minSize: 88,
      cell: ({ row }) => <Address>{row.original.mdAddress}</Address>,
    },
    {
      id: 'md-latency',
      header: '网络状况',
      size: 96,
      minSize: 72,
      cell: ({ row: { original } }) => (
        <span className="tabular-nums">{latency(original.mdStatus, original.mdLatencyMs)}</span>
      ),
    },
  ];
}

/** Every front speaks the same protocol: what tells them apart comes after it. */
function Address({ children }: { children: string }) {
  return (
    <span className="block truncate font-mono text-muted-foreground" title={children}>
      {children.replace(/^tcp:\/\//, '')}
    </span>
  );
}
