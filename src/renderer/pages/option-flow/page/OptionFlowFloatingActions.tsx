/*
 * Draws up to two buttons over the list, one to show the waiting alerts and one to go back to the
 * top. It holds no state: the parent decides through the props which of them appears and what a
 * click does.
 */
import { ArrowUpIcon, RefreshCwIcon } from 'lucide-react';
import { Badge } from '@/components/Badge';
import { Button } from '@/ui/Button';

interface Props {
  /** Alerts that wait to be shown. */
  pendingCount: number;
  showBackToTop: boolean;
  onFlush: () => void;
  onBackToTop: () => void;
}

/** Over the lower corner of a list that is read further down. */
export function OptionFlowFloatingActions({ pendingCount, showBackToTop, onFlush, onBackToTop }: Props) {
  // Without a button the wrapper goes too. When it is there, it lets the pointer through to the
  // rows, and only its direct children take clicks.
  if (pendingCount === 0 && !showBackToTop) return null;
  return (
    <div className="pointer-events-none absolute right-4 bottom-4 z-30 flex flex-col items-end gap-2 *:pointer-events-auto">
      {pendingCount > 0 && (
        <Button size="sm" className="rounded-full shadow-float" onClick={onFlush}>
          <Badge variant="secondary">{pendingCount}</Badge>
          条新异动，点击刷新
          <RefreshCwIcon />
        </Button>
      )}
      {showBackToTop && (
        <Button
          variant="outline"
          size="icon-sm"
          title="回到顶部"
          aria-label="回到顶部"
          className="rounded-full bg-popover shadow-float"
          onClick={onBackToTop}
        >
          <ArrowUpIcon />
        </Button>
      )}
    </div>
  );
}
