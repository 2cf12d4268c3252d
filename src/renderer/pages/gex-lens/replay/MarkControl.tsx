import { cn } from '@/ui/cn';
import { Tooltip, TooltipContent, TooltipTrigger } from '@/ui/Tooltip';
import { EventTipBody } from '../events/EventTipBody';
import { eventHm } from '../records/gex-event';
import { alignCenterLeft, type RailMark } from './rail';

interface Props {
  mark: RailMark;
  isActive: boolean;
  onFocus: (mark: RailMark) => void;
}

/** An event on the rail: a dot over the moment in which it happened, with its tag where there is room. */
export function MarkControl({ mark, isActive, onFocus }: Props) {
  const { ts, pct, color, label, detail, critical } = mark;
  const hasTag = mark.tip || isActive;
  return (
    <Tooltip>
      <TooltipTrigger asChild>
        <button
          type="button"
          aria-label={`${eventHm(ts)} · ${detail.title}`}
          aria-pressed={isActive}
          onClick={() => onFocus(mark)}
          className={cn(
            'absolute bottom-0 flex w-7 -translate-x-1/2 flex-col items-center justify-end gap-0.5 pb-1',
            hasTag ? 'h-8' : 'h-4',
            isActive ? 'z-10' : 'hover:z-10',
          )}
          style={{ left: alignCenterLeft(pct), color }}
        >
          {hasTag && (
            <span
              className={cn(
                'rounded-sm border bg-card px-1 text-[10px] leading-4 whitespace-nowrap',
                isActive || critical ? 'border-current font-semibold' : 'border-current/40',
              )}
            >
              {label}
            </span>
          )}
          <span
            className={cn(
              'size-2 shrink-0 rounded-full bg-current ring-2',
              isActive ? 'ring-primary' : 'ring-background',
            )}
          />
        </button>
      </TooltipTrigger>
      <TooltipContent side="top" sideOffset={6} className="grid w-72 gap-1 p-2.5">
        <p className="flex justify-between gap-2 font-medium">
          {detail.title}
          <span className="text-2xs text-muted-foreground tabular-nums">{eventHm(ts)}</span>
        </p>
        <EventTipBody copy={detail} />
      </TooltipContent>
    </Tooltip>
  );
}
