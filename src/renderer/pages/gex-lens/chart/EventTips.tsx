import { useEffect, useState } from 'react';
import type { CanvasChart } from '@/charts/canvas/canvas-chart';
import type { ChartInsight } from '@/charts/canvas/insight';
import { isMarkClusterPayload } from '@/charts/canvas/marks/mark-layout';
import type { GexEvent } from '@/http/gamma/gamma-contract';
import { EventTipCard } from '../events/EventTipCard';
import type { EventContext } from '../events/event-copy';

interface Tip {
  events: readonly GexEvent[];
  /** The mark itself: the same one needs no other tip. */
  payload: unknown;
  x: number;
  y: number;
}

function tipOf({ hit }: ChartInsight, plotLeft: number): Tip | null {
  if (hit?.kind !== 'mark' || hit.mark.channel !== 'event') return null;
  const { payload } = hit.mark;
  const events = (isMarkClusterPayload(payload) ? payload.members : [payload]) as GexEvent[];
  return { events, payload, x: Math.round(plotLeft + hit.x), y: Math.round(hit.y) };
}

const isSame = (one: Tip | null, other: Tip | null) =>
  one === other ||
  (one !== null && one.payload === other?.payload && one.x === other?.x && one.y === other?.y);

interface Props {
  chart: CanvasChart | null;
  context: EventContext | null;
}

/** What the event marks under the pointer stand for. */
export function EventTips({ chart, context }: Props) {
  const [tip, setTip] = useState<Tip | null>(null);
  useEffect(() => {
    const stop = chart?.insight.subscribe((insight) => {
      const next = tipOf(insight, chart.layout.get().plot.x);
      setTip((last) => (isSame(last, next) ? last : next));
    });
    return () => {
      stop?.();
      setTip(null);
    };
  }, [chart]);
  if (!tip || !chart) return null;
  const { width, height } = chart.layout.get();
  return (
    <EventTipCard
      events={tip.events}
      context={context}
      x={tip.x}
      y={tip.y}
      hostWidth={width}
      hostHeight={height}
    />
  );
}
