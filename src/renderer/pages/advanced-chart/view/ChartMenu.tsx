import { readChartColors } from '@/charts/surface/chart-colors';
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '@/ui/DropdownMenu';
import type { Point } from '@/ui/page-scale';
import type { ChartWidget } from '../chart/chart-widget';
import { getTimeframeByFreq } from '../chart/timeframes';

export interface ChartMenuPlace extends Point {
  /** The drawing at this place. */
  readonly drawingId: string | null;
}

interface Props {
  widget: ChartWidget;
  at: ChartMenuPlace;
  onClose: () => void;
  onSearch: () => void;
  onAutoScale: () => void;
}

/** What can be done where the user has pressed the right button: with a drawing there, or with the view. */
export function ChartMenu({ widget, at, onClose, onSearch, onAutoScale }: Props) {
  const { drawings, series } = widget;
  const resetView = () => {
    widget.showTimeframe(getTimeframeByFreq(series.getSnapshot().freq));
    onAutoScale();
  };
  return (
    <DropdownMenu open modal={false} onOpenChange={(open) => !open && onClose()}>
      <DropdownMenuTrigger asChild>
        <span aria-hidden="true" className="absolute size-0" style={{ left: at.x, top: at.y }} />
      </DropdownMenuTrigger>
      <DropdownMenuContent align="start" sideOffset={0} className="w-44">
        {at.drawingId === null ? (
          <>
            <DropdownMenuItem onSelect={resetView}>重置视图</DropdownMenuItem>
            <DropdownMenuItem onSelect={onSearch}>搜索品种…</DropdownMenuItem>
            <DropdownMenuSeparator />
            <DropdownMenuItem onSelect={() => drawings.start('priceLine')}>添加价格线</DropdownMenuItem>
            <DropdownMenuItem variant="destructive" onSelect={() => drawings.clear()}>
              清除全部绘图
            </DropdownMenuItem>
          </>
        ) : (
          <DrawingItems widget={widget} id={at.drawingId} />
        )}
      </DropdownMenuContent>
    </DropdownMenu>
  );
}

function DrawingItems({ widget: { drawings }, id }: { widget: ChartWidget; id: string }) {
  const { accent, impliedVolatility, volume, rise, fall } = readChartColors();
  const inks = { 蓝: accent, 紫: impliedVolatility, 橙: volume, 红: rise, 绿: fall };
  const isLocked = drawings.get(id)?.lock === true;
  return (
    <>
      <div className="flex justify-between px-1">
        {Object.entries(inks).map(([name, color]) => (
          <DropdownMenuItem
            key={name}
            aria-label={`${name}色`}
            onSelect={() => drawings.change(id, { color })}
          >
            <span className="size-3.5 rounded-full" style={{ backgroundColor: color }} />
          </DropdownMenuItem>
        ))}
      </div>
      <DropdownMenuSeparator />
      <DropdownMenuItem onSelect={() => drawings.change(id, { lock: !isLocked })}>
        {isLocked ? '解除锁定' : '锁定'}
      </DropdownMenuItem>
      <DropdownMenuItem variant="destructive" onSelect={() => drawings.change(id, null)}>
        删除
      </DropdownMenuItem>
    </>
  );
}
