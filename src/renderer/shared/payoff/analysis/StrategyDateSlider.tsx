import { wallClock } from '@/shared-core/clock';
import { clamp } from '@/shared-core/format/numbers';
import { cn } from '@/ui/cn';
import { Slider } from '@/ui/Slider';
import { SliderCaption } from './SliderCaption';
import { formatRemainingTime, resolveTimelinePoint, type StrategyTimelinePoint } from './timeline-point';

type StrategyDateSliderProps = {
  /** From now to the earliest expiry. */
  points: readonly StrategyTimelinePoint[];
  timelineIndex: number;
  onTimelineIndexChange: (index: number) => void;
  className?: string;
  remainingTimePlacement?: 'bottom' | 'inline';
};

/** 3/7 09:05 */
function formatMoment(timestamp: number): string {
  const { month, day, hour, minute } = wallClock(timestamp);
  if (Number.isNaN(month)) return '';
  return `${month}/${day} ${[hour, minute].map((part) => String(part).padStart(2, '0')).join(':')}`;
}

/** The moment at which the strategy is valued. */
export function StrategyDateSlider({
  points,
  timelineIndex,
  onTimelineIndexChange,
  className,
  remainingTimePlacement = 'bottom',
}: StrategyDateSliderProps) {
  const point = resolveTimelinePoint(points, timelineIndex);
  if (!point) return null;
  const moment = formatMoment(point.timestamp);
  const remaining = (
    <span className="rounded-full bg-secondary px-1.5 text-2xs leading-4 whitespace-nowrap text-secondary-foreground">
      还有{formatRemainingTime(point.dte)}到期
    </span>
  );
  return (
    <div className={cn('min-w-0', className)}>
      <SliderCaption name="日期">
        <b className="tabular-nums">{moment}</b>
        {remainingTimePlacement === 'inline' && remaining}
      </SliderCaption>
      <Slider
        aria-label="日期"
        thumbLabels={[`日期 ${moment}`]}
        value={[clamp(timelineIndex, 0, points.length - 1)]}
        min={0}
        max={Math.max(1, points.length - 1)}
        step={1}
        disabled={points.length <= 1}
        onValueChange={([index]) => index !== undefined && onTimelineIndexChange(index)}
      />
      {remainingTimePlacement === 'bottom' && remaining}
    </div>
  );
}
