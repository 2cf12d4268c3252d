/*
 * Lists the events of a trading day with an optional note before each, and keeps the focused one
 * in view. On each render the events are stamped with their arrival times, then cut down to the
 * chosen range, and one of the remaining rows is picked as focused. Each row then gets its texts,
 * the net exposure from a replay frame and its arrival label. The identity key of an event ties
 * all this together: arrival stamps, React keys and the focus are compared by it. A half-minute
 * tick renders the list again, so that labels age without new data.
 */
import { Fragment, useEffect, useRef, useState, useSyncExternalStore } from 'react';
import type { GexEvent, GexReplayFrame } from '@/http/gamma/gamma-contract';
import { SECOND_MS } from '@/shared-core/clock';
import { isFiniteNumber } from '@/shared-core/format/numbers';
import { cn } from '@/ui/cn';
import { everySecond } from '../../../ground/window/second-hand';
import { isSecondaryEventKind } from '../records/event-kinds';
import { eventIdentityKey } from '../records/gex-event';
import { frameAtEvent } from '../records/replay-frame';
import { nowTradingMin, tsTradingMin } from '../records/trading-minute';
import { type Arrivals, fmtArrival, isFreshArrival, stampEvents } from './arrivals';
import { EvidenceEntry, TimelineGutterRow } from './EvidenceEntry';
import { anchoredEventCopy, type EventContext } from './event-copy';
import { evidenceRowsOf, focusedEvent } from './evidence-rows';

export interface EvidenceProps {
  /** The newest first. */
  events: readonly GexEvent[];
  /** Tell how the net exposure stood at each event. */
  frames: readonly GexReplayFrame[];
  /**
   * While this is null, a row carries its title and meaning but no conclusion on where the price
   * stood.
   */
  context: EventContext | null;
  /** The event to be seen, or the time near which one is looked for. */
  focusKey: string | null;
  focusTs: string | null;
  onLocate: (event: GexEvent) => void;
}

/**
 * Each button is matched to the state by its withSecondary value. The second has no title because
 * it leaves nothing out that would need explaining.
 */
const RANGES = [
  { withSecondary: false, label: '结构变化', title: '隐藏 IV 新低 / 开盘基准等次要事件' },
  { withSecondary: true, label: '全部', title: undefined },
] as const;

/**
 * One empty map can serve as the start for every list, since stampEvents writes into a copy and
 * never into the map it is given.
 */
const NO_ARRIVALS: Arrivals = new Map();
/**
 * Changes once in 30 seconds: 59,000 ms gives 1 and 60,000 ms gives 2. React compares this value
 * at each notice of the store and renders only when it differs, so the ticks in between cost
 * nothing.
 */
const readHalfMinute = () => Math.floor(Date.now() / (30 * SECOND_MS));

/** Remembers which events have come since the list was opened. */
function useArrivals(events: readonly GexEvent[]): Arrivals {
  // Handed over as a function, so React calls it once on mount. The warm-up of 90 seconds, during
  // which nothing counts as news, runs from here.
  const [openedAt] = useState(Date.now);
  const [arrivals, setArrivals] = useState(NO_ARRIVALS);
  // With the list open for 2 minutes, an unseen event of trading minute 95 that comes in minute 96
  // has age 1 and is stamped with now. Coming in minute 110 it has age 15, beyond the limit of 10,
  // and gets 0.
  const next = stampEvents(arrivals, events, { now: Date.now(), openedAt, tradingMinute: nowTradingMin() });
  // Setting state while rendering makes React render again at once. That ends after one round,
  // because the second call finds no unseen event and returns the same map.
  if (next !== arrivals) setArrivals(next);
  return next;
}

/** The trading day's events, one below the other. */
export function BottomStrip({ events, frames, context, focusKey, focusTs, onLocate }: EvidenceProps) {
  // Where there is nothing else, the list begins with what it has.
  const [withSecondary, setWithSecondary] = useState(() =>
    events.every(({ kind }) => isSecondaryEventKind(kind)),
  );
  // Arrivals grow old without anything coming in.
  useSyncExternalStore(everySecond, readHalfMinute);
  // Takes all events, not the filtered rows. An event hidden by the range is thus stamped when it
  // comes in, and doesn't pass for new when the user switches to the full range later.
  const arrivals = useArrivals(events);
  const rows = evidenceRowsOf(events, withSecondary);
  // Looked for among the rows on display, so the range has to be applied first.
  const focused = focusedEvent(rows, focusKey, focusTs);
  const focusedKey = focused && eventIdentityKey(focused);
  const active = useRef<HTMLDivElement>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another event has to be seen
  useEffect(() => {
    // Scrolls only as far as needed, and not at all when the entry is already in full view. The
    // effect hangs on the key, so fresh data for the same event leaves the user's scroll position
    // alone.
    active.current?.scrollIntoView({ block: 'nearest', behavior: 'smooth' });
  }, [focusedKey]);
  // Read once for all rows, and after the stamping, so that an event stamped in this render has an
  // age of about zero.
  const now = Date.now();

  return (
    <section aria-label="此刻证据" className="grid min-h-0 gap-2">
      <header className="flex items-center justify-between">
        <h3 className="font-semibold">此刻证据</h3>
        {/* biome-ignore lint/a11y/useSemanticElements: no form */}
        <div role="group" aria-label="事件范围" className="flex gap-1 text-muted-foreground">
          {RANGES.map((range, index) => (
            <Fragment key={range.label}>
              {index > 0 && '·'}
              <button
                type="button"
                title={range.title}
                aria-pressed={withSecondary === range.withSecondary}
                onClick={() => setWithSecondary(range.withSecondary)}
                className={cn(
                  'hover:text-foreground',
                  withSecondary === range.withSecondary && 'font-semibold text-foreground',
                )}
              >
                {range.label}
              </button>
            </Fragment>
          ))}
        </div>
      </header>
      {rows.length === 0 && <p className="py-8 text-center text-muted-foreground">当前品种此时段暂无事件</p>}
      <ul aria-label="事件列表" className="max-h-96 overflow-y-auto">
        {rows.map(({ event, session, isSameMinute, gap }) => {
          const key = eventIdentityKey(event);
          const copy = anchoredEventCopy(event, context);
          // Undefined when no frame is found for the event's minute; below, anything but a finite
          // number becomes null, and the entry then omits the amount.
          const net = frameAtEvent(frames, tsTradingMin(event.ts))?.net_gex_bn;
          const arrival = arrivals.get(key) ?? 0;
          // The note about the same minute takes precedence over the gap. A gap of 3 reads "3分钟内".
          const note = isSameMinute ? `同分钟 · ${copy.title}` : gap && `${gap}分钟内`;
          return (
            <li key={key}>
              {session && (
                <p className="flex items-center gap-2 py-1.5 text-2xs text-muted-foreground after:h-px after:flex-1 after:bg-border">
                  {session}
                </p>
              )}
              {note && (
                <TimelineGutterRow>
                  <p className="pb-1 text-2xs text-muted-foreground">{note}</p>
                </TimelineGutterRow>
              )}
              <EvidenceEntry
                ref={key === focusedKey ? active : undefined}
                event={event}
                copy={copy}
                netGexBn={isFiniteNumber(net) ? net : null}
                isActive={key === focusedKey}
                isFresh={isFreshArrival(arrival, now)}
                arrival={fmtArrival(arrival, now)}
                isTight={note !== null && note !== 0}
                onLocate={() => onLocate(event)}
              />
            </li>
          );
        })}
      </ul>
    </section>
  );
}
