import { Button } from '@/ui/Button';

interface Props {
  eventCount: number;
  /** An earlier moment is shown, or an event is marked on the chart. */
  isLookingBack: boolean;
  onOpenEvents: () => void;
  onGoLive: () => void;
}

/** In the chart's footer, above the day that they are about. */
export const ReplayEventActions = ({ eventCount, isLookingBack, onOpenEvents, onGoLive }: Props) => (
  <>
    {isLookingBack && (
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
