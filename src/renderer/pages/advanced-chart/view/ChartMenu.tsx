import type { ReactNode } from 'react';
import { readChartColors } from '@/charts/surface/chart-colors';
import {
  ContextMenu,
  ContextMenuContent,
  ContextMenuItem,
  ContextMenuSeparator,
  ContextMenuTrigger,
} from '@/ui/ContextMenu';
import type { ChartWidget } from '../chart/chart-widget';
import { getTimeframeByFreq } from '../chart/timeframes';

interface Props {
  widget: ChartWidget | null;
  /** The drawing under the pointer. */
  drawingId: string | null;
  onOpen: () => void;
  onSearch: () => void;
  onAutoScale: () => void;
  children: ReactNode;
}

/** What can be done at a place of the chart: with a drawing there, or with the view. */
export function ChartMenu({ widget, drawingId, onOpen, onSearch, onAutoScale, children }: Props) {
  const showNewest = () => {
    if (!widget) return;
    widget.showTimeframe(getTimeframeByFreq(widget.series.getSnapshot().freq));
    onAutoScale();
  };
  return (
    <ContextMenu>
      <ContextMenuTrigger asChild onContextMenuCapture={onOpen}>
        {children}
      </ContextMenuTrigger>
      <ContextMenuContent className="w-44">
        {widget && drawingId ? (
          <DrawingItems widget={widget} id={drawingId} />
        ) : (
          <>
            <ContextMenuItem onSelect={showNewest}>重置视图</ContextMenuItem>
            <ContextMenuItem onSelect={onSearch}>搜索品种…</ContextMenuItem>
            <ContextMenuSeparator />
            <ContextMenuItem onSelect={() => widget?.drawings.start('priceLine')}>添加价格线</ContextMenuItem>
            <ContextMenuItem variant="destructive" onSelect={() => widget?.drawings.clear()}>
              清除全部绘图
            </ContextMenuItem>
          </>
        )}
      </ContextMenuContent>
    </ContextMenu>
  );
}

function DrawingItems({ widget: { drawings }, id }: { widget: ChartWidget; id: string }) {
  const { accent, impliedVolatility, volume, rise, fall } = readChartColors();
  const isLocked = drawings.get(id)?.lock === true;
  return (
    <>
      <div className="flex justify-between px-1 py-0.5">
        {[accent, impliedVolatility, volume, rise, fall].map((color) => (
          <ContextMenuItem
            key={color}
            aria-label={`颜色 ${color}`}
            onSelect={() => drawings.change(id, { color })}
          >
            <span className="size-3.5 rounded-full" style={{ backgroundColor: color }} />
          </ContextMenuItem>
        ))}
      </div>
      <ContextMenuSeparator />
      <ContextMenuItem onSelect={() => drawings.change(id, { lock: !isLocked })}>
        {isLocked ? '解除锁定' : '锁定'}
      </ContextMenuItem>
      <ContextMenuItem variant="destructive" onSelect={() => drawings.change(id, null)}>
        删除
      </ContextMenuItem>
    </>
  );
}
