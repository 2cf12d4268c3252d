/*
 * Lays out an event of the timeline as time, badge and a box that can be pressed. The box shows
 * the copy worked out by the caller, while the icon, its colour and the secondary look follow from
 * the event's kind. A click and the keyboard both end in onLocate.
 */
import type { KeyboardEvent, ReactNode, Ref } from 'react';
import type { GexEvent } from '@/http/gamma/gamma-contract';
import { cn } from '@/ui/cn';
import { eventMarkerInk, isSecondaryEventKind } from '../records/event-kinds';
import { eventHm } from '../records/gex-event';
import { styleColor } from '../records/gex-palette';
import { GexAmount } from '../sidebar/GexAmount';
import { EventKindIcon } from './EventKindIcon';
import { EventTipBody } from './EventTipBody';
import type { EventCopy } from './event-copy';

interface RowProps {
  /**
   * Time and badge may be left out, as for a note between events; the row still keeps its columns
   * and its piece of the line.
   */
  time?: ReactNode;
  badge?: ReactNode;
  children: ReactNode;
  className?: string;
}

/** Rows below each other share one line through their middle column. */
export const TimelineGutterRow = ({ time, badge, children, className }: RowProps) => (
  <div className={cn('grid grid-cols-[48px_28px_1fr]', className)}>
    <div className="pt-2 pr-2 text-right tabular-nums">{time}</div>
    <div className="relative flex justify-center before:absolute before:inset-y-0 before:w-px before:bg-border">
      {badge}
    </div>
    <div className="min-w-0">{children}</div>
  </div>
);

interface Props {
  /**
   * Lands on the box, not on the whole row, so this is what the list scrolls into view.
   */
  ref?: Ref<HTMLDivElement> | undefined;
  event: GexEvent;
  copy: EventCopy;
  /** The net exposure when it happened, in billions. */
  netGexBn: number | null;
  /**
   * Takes precedence over isFresh: an active entry gets the filled look, and the plain highlighted
   * border is for fresh ones that aren't active.
   */
  isActive: boolean;
  isFresh: boolean;
  /**
   * Null for events that were there before or came as no news; then no label is shown.
   */
  arrival: string | null;
  /**
   * Set when a note stands above the entry; it lessens the space below.
   */
  isTight: boolean;
  onLocate: () => void;
}

/** An event with all that is known of it. A press shows it on the chart. */
export function EvidenceEntry(props: Props) {
  const { ref, event, copy, netGexBn, isActive, isFresh, arrival, isTight, onLocate } = props;
  const isSecondary = isSecondaryEventKind(event.kind);
  const ink = styleColor(eventMarkerInk(event.kind));
  // A div with the role of a button doesn't answer to Enter or Space by itself as a real button
  // would. Keys pressed inside the source record don't get here, because EventTipBody stops them.
  const locateByKey = (press: KeyboardEvent) => {
    if (press.key !== 'Enter' && press.key !== ' ') return;
    // Keeps Space from scrolling the list as well.
    press.preventDefault();
    onLocate();
  };
  // Secondary kinds get a smaller, paler badge, but the active one is shown at full strength. The
  // ink is set as text colour too, which the icon picks up through currentColor.
  const badge = (
    <span
      className={cn(
        'relative mt-1.5 flex items-center justify-center rounded-full border bg-popover',
        isSecondary ? 'size-5 [&_svg]:size-3' : 'size-6',
        isSecondary && !isActive && 'opacity-65',
      )}
      style={{ color: ink, borderColor: ink }}
    >
      <EventKindIcon kind={event.kind} />
    </span>
  );
  const time = (
    <span className={isActive ? 'font-semibold' : 'text-muted-foreground'}>{eventHm(event.ts)}</span>
  );
  // The amount is tested against null and not for truth, so a net exposure of 0 is still shown.
  return (
    <TimelineGutterRow time={time} badge={badge} className={isTight ? 'pb-1' : 'pb-2'}>
      {/* biome-ignore lint/a11y/useSemanticElements: it holds the record, which opens and closes */}
      <div
        ref={ref}
        role="button"
        tabIndex={0}
        title={copy.meaning}
        aria-current={isActive}
        onClick={onLocate}
        onKeyDown={locateByKey}
        className={cn(
          'grid cursor-pointer gap-1 rounded-md border px-2.5 py-2 hover:bg-accent',
          isActive && 'border-primary bg-primary/10',
          !isActive && isFresh && 'border-primary',
        )}
      >
        <p className="flex items-baseline gap-2">
          <span className={cn('font-medium', isSecondary && 'text-muted-foreground')}>{copy.title}</span>
          {arrival && <span className="ml-auto shrink-0 text-2xs text-primary-ink">{arrival}</span>}
        </p>
        <EventTipBody copy={copy} showSource />
        {netGexBn !== null && (
          <p className="text-2xs text-muted-foreground">
            估算净GEX <GexAmount bn={netGexBn} />
          </p>
        )}
      </div>
    </TimelineGutterRow>
  );
}
