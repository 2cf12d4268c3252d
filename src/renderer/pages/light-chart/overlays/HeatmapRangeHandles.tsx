import { GripHorizontalIcon } from 'lucide-react';
import { type PointerEvent, useEffect, useRef, useState } from 'react';
import type { CanvasChart } from '@/charts/canvas/canvas-chart';
import type { ImpliedRange } from '@/strategy-core/table/implied-range';
import { pointIn } from '@/ui/page-scale';
import type { StrategySession } from '../../../shared/payoff/sessions/session-types';
import { type HeatmapEdges, measureHeatmapEdges, rangeFromEdgePrice, sameEdges } from './heatmap-range';
import type { ProfitHeatmap } from './profit-heatmap';

const percentOf = (share: number) => Math.round(share * 1000) / 10;

interface HandleProps {
  y: number;
  edges: HeatmapEdges;
  range: ImpliedRange;
  onDrag: (event: PointerEvent<HTMLElement>, phase: 'down' | 'move' | 'up') => void;
}

function RangeHandle({ y, edges: { left, width }, range, onDrag }: HandleProps) {
  return (
    // biome-ignore lint/a11y/useSemanticElements: it is dragged
    <div
      role="separator"
      aria-orientation="horizontal"
      aria-label="拖拽调整标的范围"
      aria-valuemin={percentOf(range.min)}
      aria-valuemax={percentOf(range.max)}
      aria-valuenow={percentOf(range.currentValue)}
      title="标的范围"
      className="pointer-events-auto absolute flex h-3 -translate-y-1/2 cursor-ns-resize touch-none justify-center"
      style={{ top: y, left, width }}
      onPointerDown={(event) => onDrag(event, 'down')}
      onPointerMove={(event) => onDrag(event, 'move')}
      onPointerUp={(event) => onDrag(event, 'up')}
      onPointerCancel={(event) => onDrag(event, 'up')}
    >
      <span className="flex h-3 w-4 items-center justify-center rounded-sm border bg-popover text-muted-foreground">
        <GripHorizontalIcon className="size-3" />
      </span>
    </div>
  );
}

interface Props {
  chart: CanvasChart;
  heatmap: ProfitHeatmap;
  session: StrategySession;
}

/** At the map's highest and lowest prices: drags them, both at once, away from the underlying's price or towards it. */
export function HeatmapRangeHandles({ chart, heatmap, session }: Props) {
  const layer = useRef<HTMLDivElement>(null);
  const isDragging = useRef(false);
  const [edges, setEdges] = useState<HeatmapEdges>();
  useEffect(
    () =>
      chart.subscribePaint(() => {
        const measured = measureHeatmapEdges(chart, heatmap.columns);
        // Under the user's hand they stay where they are.
        if (measured || !isDragging.current)
          setEdges((current) => (sameEdges(current, measured) ? current : measured));
      }),
    [chart, heatmap],
  );

  const { view, computed } = session.state;
  const range = view.range ?? computed.impliedRange;
  if (!edges || !range) return null;

  const drag: HandleProps['onDrag'] = (event, phase) => {
    if (phase === 'down') {
      event.preventDefault();
      event.stopPropagation();
      isDragging.current = true;
      event.currentTarget.setPointerCapture(event.pointerId);
      chart.setPriceRange(chart.getPriceRange().range);
      return;
    }
    if (!isDragging.current || !layer.current) return;
    const price = chart.coordinateToPrice(pointIn(layer.current, event).y);
    const next = price === undefined ? undefined : rangeFromEdgePrice(price, computed.underlyingPrice, range);
    if (next) session.actions.setView({ range: next });
    if (phase === 'up') isDragging.current = false;
  };
  return (
    <div ref={layer} className="pointer-events-none absolute inset-0 z-10">
      {edges.top !== undefined && <RangeHandle y={edges.top} edges={edges} range={range} onDrag={drag} />}
      {edges.bottom !== undefined && (
        <RangeHandle y={edges.bottom} edges={edges} range={range} onDrag={drag} />
      )}
    </div>
  );
}
