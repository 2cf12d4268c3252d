import { CheckIcon, PencilRulerIcon, Trash2Icon } from 'lucide-react';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { ChartImp } from '@/charts/candlestick/chart';
import { Button } from '@/ui/Button';
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuSeparator,
  DropdownMenuSub,
  DropdownMenuSubContent,
  DropdownMenuSubTrigger,
  DropdownMenuTrigger,
} from '@/ui/DropdownMenu';
import { DrawingToolIcon } from '../../../shared/candles/toolbar/DrawingToolIcon';
import {
  DRAWING_TOOL_GROUPS,
  DRAWING_TOOLS,
  type DrawingTool,
} from '../../../shared/candles/toolbar/drawing-tools';

const TITLE = '画线工具';
const CLEAR = '清除全部绘图';

/** Starts a drawing, whose points are then placed on the chart, and clears them all. */
export function DrawingToolbar({ chart }: { chart: ChartImp }) {
  const [selected, setSelected] = useState<DrawingTool | null>(null);
  const drawn = useRef<unknown>(null);
  const [hasDrawings, setHasDrawings] = useState(false);
  const draw = (tool: DrawingTool) => {
    setSelected(tool);
    // Until its points are placed, what trades on the chart lets the pointer through.
    const mark = (isDrawing: boolean) => chart.getContainer().toggleAttribute('data-drawing', isDrawing);
    drawn.current = chart.createOverlay({
      name: tool,
      onDrawStart: () => mark(true),
      onDrawEnd: () => mark(false),
      onRemoved: ({ overlay }) => overlay.isDrawing() && mark(false),
    });
  };

  /** Gives up the points that are placed, then the tool. */
  const giveUp = useEffectEvent((event: KeyboardEvent) => {
    const drawing = chart.getOverlays().find(({ id }) => id === drawn.current);
    if (event.key !== 'Escape' || event.defaultPrevented || !selected || !drawing?.isDrawing()) return;
    event.preventDefault();
    event.stopPropagation();
    const hasPoints = !drawing.isStart();
    chart.removeOverlay({ id: drawing.id });
    if (hasPoints) draw(selected);
    else setSelected(null);
  });
  useEffect(() => {
    const listen = (event: KeyboardEvent) => giveUp(event);
    document.addEventListener('keydown', listen, { capture: true });
    return () => document.removeEventListener('keydown', listen, { capture: true });
  }, []);
  return (
    <DropdownMenu onOpenChange={(open) => open && setHasDrawings(chart.getOverlays().length > 0)}>
      <DropdownMenuTrigger asChild>
        <Button variant="ghost" size="icon-mini" aria-label={TITLE} title={TITLE}>
          <PencilRulerIcon />
        </Button>
      </DropdownMenuTrigger>
      <DropdownMenuContent align="end" className="w-48">
        <div className="flex items-center justify-between pl-2 text-2xs text-muted-foreground">
          {TITLE}
          <DropdownMenuItem
            aria-label={CLEAR}
            title={CLEAR}
            disabled={!hasDrawings}
            onSelect={() => {
              chart.removeOverlay();
              setHasDrawings(false);
            }}
          >
            <Trash2Icon className="text-current" />
          </DropdownMenuItem>
        </div>
        <DropdownMenuSeparator />
        {DRAWING_TOOL_GROUPS.map(({ title, tools }) => {
          const chosen = tools.find((tool) => tool === selected);
          const shown = chosen ?? tools[0];
          return (
            <DropdownMenuSub key={title}>
              <DropdownMenuSubTrigger>
                {shown && <DrawingToolIcon name={shown} />}
                {title}
                {chosen && <span className="text-muted-foreground">{DRAWING_TOOLS[chosen].label}</span>}
              </DropdownMenuSubTrigger>
              <DropdownMenuSubContent>
                {tools.map((tool) => (
                  <DropdownMenuItem
                    key={tool}
                    aria-current={tool === selected ? 'true' : undefined}
                    onSelect={() => draw(tool)}
                  >
                    <DrawingToolIcon name={tool} />
                    {DRAWING_TOOLS[tool].label}
                    {tool === selected && <CheckIcon className="ml-auto text-primary-ink" />}
                  </DropdownMenuItem>
                ))}
              </DropdownMenuSubContent>
            </DropdownMenuSub>
          );
        })}
      </DropdownMenuContent>
    </DropdownMenu>
  );
}
