import type { Mark } from '@/charts/canvas/marks/mark';
import type { GexEvent } from '@/http/gamma/gamma-contract';
import type { ChartBar } from '../../../shared/candles/loader/bars-feed';
import { displayBarForEventTs } from '../bars/chart-bar';
import {
  eventKindGlyph,
  eventMarkerInk,
  eventMarkerPriority,
  eventMarkerShortTag,
  isMarkerAboveBar,
  isSecondaryEventKind,
} from '../records/event-kinds';
import type { GexPalette } from '../records/gex-palette';

/** The events of one trading day at the bars of that day, with their tags where there is room. The event comes back with a hit. */
export function buildGexEventMarks(
  events: readonly GexEvent[],
  bars: readonly ChartBar[],
  palette: GexPalette,
  withTags: boolean,
): Mark[] {
  const marks: Mark[] = [];
  for (const event of events) {
    const bar = isSecondaryEventKind(event.kind) ? undefined : displayBarForEventTs(bars, event.ts);
    if (!bar) continue;
    marks.push({
      id: `gex-event:${event.kind}:${bar.time}:${marks.length}`,
      time: bar.time,
      channel: 'event',
      placement: isMarkerAboveBar(event.kind) ? 'aboveBar' : 'belowBar',
      icon: eventKindGlyph(event.kind),
      color: palette[eventMarkerInk(event.kind)],
      text: eventMarkerShortTag(event.kind),
      labelMode: withTags ? 'auto' : 'never',
      priority: eventMarkerPriority(event.kind),
      payload: event,
    });
  }
  return marks;
}
