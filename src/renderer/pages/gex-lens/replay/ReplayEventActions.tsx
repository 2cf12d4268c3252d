import { Button } from '@/ui/Button';

interface Props {
  eventCount: number;
  isReplay: boolean;
  onOpenEvents: () => void;
  onGoLive: () => void;
}

/** In the chart's footer, above the day that they are about. */
export const ReplayEventActions = ({ eventCount, isReplay, onOpenEvents, onGoLive }: Props) => (
  <>
    {isReplay && (
      <Button size="xs" onClick={onGoLive}>
        回到最新
      </Button>
    )}
    <Button
      variant="outline"
      size="xs"
      title="查看时间轴事件详情"
      disabled={eventCount === 0}
      onClick={onOpenEvents}
    >
      事件详情{eventCount > 0 && <span className="text-muted-foreground tabular-nums">{eventCount}</span>}
    </Button>
  </>
);
