/*
 * Shows a floating card with the events under the pointer. The outer component chooses the layout
 * by the number of events, the shell places the card within its host, and each entry works out its
 * own texts from the shared context.
 */
import type { ReactNode } from 'react';
import { useClampedTipPosition } from '@/components/sheet/tip-position';
import type { GexEvent } from '@/http/gamma/gamma-contract';
import { cn } from '@/ui/cn';
import { floatingSurface } from '@/ui/surface';
import { eventMarkerInk } from '../records/event-kinds';
import { eventHm, eventIdentityKey } from '../records/gex-event';
import { styleColor } from '../records/gex-palette';
import { EventKindIcon } from './EventKindIcon';
import { EventTipBody } from './EventTipBody';
import { anchoredEventCopy, type EventContext } from './event-copy';

/**
 * The card is positioned absolutely, so the mark and the host's size have to be measured in the
 * same element that the card is placed in.
 */
interface Place {
  /** Where the mark is on its host. */
  x: number;
  y: number;
  hostWidth: number;
  hostHeight: number;
}

const ESTIMATE = { w: 256, h: 80 };

/** Beside its mark, and never in the way of the pointer. */
function EventTipShell({
  x,
  y,
  hostWidth,
  hostHeight,
  className,
  children,
}: Place & { className: string; children: ReactNode }) {
  // The ref and the coordinates belong together and go on the same element.
  const { ref, left, top } = useClampedTipPosition(x, y, hostWidth, hostHeight, ESTIMATE);
  return (
    <div
      ref={ref}
      className={cn(floatingSurface, 'pointer-events-none absolute z-20 grid gap-2 p-2.5', className)}
      style={{ left, top }}
    >
      {children}
    </div>
  );
}

/**
 * The source note isn't offered here: the card lets pointer events through, so nothing in it could
 * be opened.
 */
function EventEntry({ event, context }: { event: GexEvent; context: EventContext | null }) {
  const copy = anchoredEventCopy(event, context);
  return (
    <div className="grid gap-1">
      <p className="flex items-center gap-1.5 font-medium">
        <EventKindIcon
          kind={event.kind}
          className="shrink-0"
          style={{ color: styleColor(eventMarkerInk(event.kind)) }}
        />
        {copy.title}
        <span className="ml-auto text-2xs text-muted-foreground tabular-nums">{eventHm(event.ts)}</span>
      </p>
      <EventTipBody copy={copy} />
    </div>
  );
}

interface Props extends Place {
  events: readonly GexEvent[];
  context: EventContext | null;
}

/** What the marks under the pointer stand for: one event, or all of one bar. */
export function EventTipCard({ events, context, ...place }: Props) {
  // Two or more events get a wider card, a line with their number and a height limit. What goes
  // beyond that limit is cut off and can't be scrolled to. No events would still give an empty
  // card, so the caller should pass at least one.
  const isCluster = events.length > 1;
  return (
    <EventTipShell {...place} className={isCluster ? 'w-80' : 'w-72'}>
      {isCluster && <p className="text-2xs text-muted-foreground">同柱 {events.length} 个事件</p>}
      <div className={cn('grid gap-2.5', isCluster && 'max-h-64 overflow-hidden')}>
        {events.map((event) => (
          <EventEntry key={eventIdentityKey(event)} event={event} context={context} />
        ))}
      </div>
    </EventTipShell>
  );
}
