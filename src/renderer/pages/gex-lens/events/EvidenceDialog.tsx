/*
 * Shows the evidence list in a dialog, or a failure notice or placeholders while the session has
 * no structure to show. The caller mounts it to open it, and any request to close goes to onClose.
 */
import { useMemo } from 'react';
import { FailedRefreshNotice } from '@/components/query-state/FailedRefreshNotice';
import { LoadFailed } from '@/components/query-state/LoadFailed';
import { Dialog, DialogContent, DialogDescription, DialogHeader, DialogTitle } from '@/ui/Dialog';
import { Skeleton } from '@/ui/Skeleton';
import { sortEventsNewestFirst } from '../records/gex-event';
import type { GexStructureSession } from '../structure/use-structure-session';
import { BottomStrip, type EvidenceProps } from './BottomStrip';

interface Props extends EvidenceProps {
  session: GexStructureSession;
  onClose: () => void;
}

const TILES = ['w-36', 'w-36', 'w-36', 'w-36'];

function Content({ session: { state, reload }, events, ...evidence }: Omit<Props, 'onClose'>) {
  // BottomStrip expects the newest first, so the order is made here. The memo keeps the same array
  // until the events change.
  const newestFirst = useMemo(() => sortEventsNewestFirst(events), [events]);
  // The rejection is swallowed so that a failed retry doesn't end as an unhandled one; what the
  // user sees follows from the session's state.
  const retry = () => reload().catch(() => undefined);
  if (state.kind === 'error') {
    return <LoadFailed title="当前品种 GEX 结构暂不可用" error={state.error} onRetry={retry} />;
  }
  if (state.kind === 'loading') {
    return (
      <div className="flex gap-3 overflow-hidden rounded-md border p-3">
        {TILES.map((width, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: they never change
          <Skeleton key={index} className={`h-20 shrink-0 ${width}`} />
        ))}
      </div>
    );
  }
  // A failed refresh only adds a notice above the list. Going back to loading or error, however,
  // unmounts BottomStrip, which loses its arrival stamps and chosen range.
  return (
    <>
      {state.failedSince !== null && (
        <FailedRefreshNotice className="mx-0 mt-0 mb-3" since={state.failedSince} onRetry={retry} />
      )}
      <BottomStrip {...evidence} events={newestFirst} />
    </>
  );
}

/** The trading day's events in full. It is there as long as it is open. */
export const EvidenceDialog = ({ onClose, ...content }: Props) => (
  <Dialog open onOpenChange={(open) => !open && onClose()}>
    <DialogContent className="flex max-h-[min(80%,720px)] max-w-2xl flex-col gap-3">
      <DialogHeader>
        <DialogTitle>变化与验证</DialogTitle>
        <DialogDescription>时间轴事件的详细证据与定位</DialogDescription>
      </DialogHeader>
      <div className="min-h-0 overflow-y-auto">
        <Content {...content} />
      </div>
    </DialogContent>
  </Dialog>
);
