import { TriangleAlertIcon } from 'lucide-react';
import { use, useEffect, useState } from 'react';
import { formatTime, SECOND_MS } from '@/shared-core/clock';
import { RealtimeContext } from '@/shared-realtime/realtime-context';
import { Tooltip, TooltipContent, TooltipTrigger } from '@/ui/Tooltip';

/** A break that ends by itself within this is not worth a word. */
const PATIENCE_MS = 10 * SECOND_MS;

/** When the live analytics stopped coming, once they have been away for a while. */
function useLostSince(): number | null {
  const realtime = use(RealtimeContext);
  const [lostSince, setLostSince] = useState<number | null>(null);
  useEffect(() => {
    if (!realtime) return;
    let timer: ReturnType<typeof setTimeout> | undefined;
    const end = () => {
      clearTimeout(timer);
      timer = undefined;
      setLostSince(null);
    };
    const undo = [
      realtime.onLinked(end),
      realtime.onLinkLost(() => {
        const since = Date.now();
        timer ??= setTimeout(() => setLostSince(since), PATIENCE_MS);
      }),
      end,
    ];
    return () => {
      for (const release of undo) release();
    };
  }, [realtime]);
  return lostSince;
}

/** Says on every page that the figures of the analytics stand still: they look the same as live ones. */
export function LiveDataNotice() {
  const lostSince = useLostSince();
  if (lostSince === null) return null;
  return (
    <Tooltip>
      <TooltipTrigger asChild>
        <button
          type="button"
          className="flex items-center gap-1.5 rounded-md border border-warning/35 bg-warning-soft px-2 py-1 text-xs whitespace-nowrap text-warning"
        >
          <TriangleAlertIcon aria-hidden="true" className="size-3.5" />
          <span role="status">分析数据中断</span>
        </button>
      </TooltipTrigger>
      <TooltipContent side="bottom">
        实时分析数据停在 {formatTime(lostSince, 'HH:mm:ss')}，正在重连；交易行情和委托不受影响
      </TooltipContent>
    </Tooltip>
  );
}
