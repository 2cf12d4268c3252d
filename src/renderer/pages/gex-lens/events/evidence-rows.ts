import type { GexEvent } from '@/http/gamma/gamma-contract';
import { isSecondaryEventKind } from '../records/event-kinds';
import { eventHm, eventIdentityKey, eventSession } from '../records/gex-event';
import { tsTradingMin } from '../records/trading-minute';

/** Minutes between events that belong together. */
const CLUSTER_GAP_MIN = 15;

export interface EvidenceRow {
  event: GexEvent;
  /** Set where a session begins in the list. */
  session: '夜盘' | '日盘' | null;
  isSameMinute: boolean;
  /** Minutes to the row above, when they are few. */
  gap: number | null;
}

/** The newest first, as given. */
export function evidenceRowsOf(events: readonly GexEvent[], withSecondary: boolean): EvidenceRow[] {
  const shown = events.filter(({ kind }) => withSecondary || !isSecondaryEventKind(kind));
  return shown.map((event, index) => {
    const above = shown[index - 1];
    const session = eventSession(event.ts);
    const isSameSession = above !== undefined && eventSession(above.ts) === session;
    const isSameMinute = isSameSession && eventHm(above.ts) === eventHm(event.ts);
    const gap = isSameSession ? Math.abs(tsTradingMin(above.ts) - tsTradingMin(event.ts)) : 0;
    return {
      event,
      session: isSameSession ? null : session === 'night' ? '夜盘' : '日盘',
      isSameMinute,
      gap: gap > 0 && gap <= CLUSTER_GAP_MIN ? gap : null,
    };
  });
}

/** The event asked for, else the one nearest to a time, else the newest. */
export function focusedEvent(
  rows: readonly EvidenceRow[],
  focusKey: string | null,
  focusTs: string | null,
): GexEvent | undefined {
  const events = rows.map(({ event }) => event);
  const asked = events.find((event) => eventIdentityKey(event) === focusKey);
  if (asked || !focusTs) return asked ?? events[0];
  const distance = ({ ts }: GexEvent) => Math.abs(tsTradingMin(ts) - tsTradingMin(focusTs));
  return events.reduce<GexEvent | undefined>(
    (best, event) => (best && distance(best) <= distance(event) ? best : event),
    undefined,
  );
}
