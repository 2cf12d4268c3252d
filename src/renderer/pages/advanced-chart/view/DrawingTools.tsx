/*
 * A vertical bar that starts and cancels drawing tools, and undoes, redoes or clears what was
 * drawn. The widget's drawings own the current tool; the bar holds a copy to mark the pressed
 * button and reads it again on chart layout and on each change of the steps. The step store also
 * says whether undo and redo are possible.
 */
import { MousePointer2Icon, Redo2Icon, Trash2Icon, Undo2Icon } from 'lucide-react';
import { type ReactNode, useEffect, useState, useSyncExternalStore } from 'react';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';
import { DrawingToolIcon } from '../../../shared/candles/toolbar/DrawingToolIcon';
import { DRAWING_TOOLS, type DrawingTool } from '../../../shared/candles/toolbar/drawing-tools';
import type { ChartWidget } from '../chart/chart-widget';

interface ToolProps {
  label: string;
  /**
   * Left out for plain actions such as undo, which then carry no pressed state and aren't read out
   * as toggles.
   */
  isOn?: boolean;
  isOff?: boolean;
  className?: string;
  onClick: () => void;
  children: ReactNode;
}

/** Low charts keep the tools themselves; the rest can be done by keys and by the right button. */
const WITH_STEPS = '[@container(max-height:19.5rem)]:hidden';
/**
 * The limits work from the top down as the surrounding container gets lower: at 18rem undo and
 * redo are gone, at 16rem clear and the dividing line too, and from 14.75rem down the whole bar is
 * hidden. The container has to be an ancestor of the bar, with its height contained.
 */
const WITH_CLEAR = '[@container(max-height:16.5rem)]:hidden';

const Tool = ({ label, isOn, isOff, className, onClick, children }: ToolProps) => (
  <Button
    variant="ghost"
    size="icon-xs"
    aria-label={label}
    title={label}
    aria-pressed={isOn}
    disabled={isOff}
    className={cn('text-muted-foreground', isOn && 'bg-secondary text-foreground', className)}
    onClick={onClick}
  >
    {children}
  </Button>
);

/**
 * The order of the keys is the order of the buttons. The cast is needed because Object.keys is
 * typed as plain strings.
 */
const TOOLS = Object.keys(DRAWING_TOOLS) as DrawingTool[];

/** What can be drawn on the chart, beside it, and the way back from each step. */
export function DrawingTools({ widget: { chart, drawings } }: { widget: ChartWidget }) {
  // Null stands for the plain pointer, and marks the cursor button as pressed.
  const [active, setActive] = useState<DrawingTool | null>(null);
  const steps = useSyncExternalStore(drawings.steps.subscribe, drawings.steps.getSnapshot);
  // Whatever ends the placing of points, the pointer is an arrow again.
  useEffect(() => {
    // One and the same function is subscribed twice and called once at the start, as a tool may
    // already be in use when the bar appears. The chart needs that very function again to
    // unsubscribe it. Setting an unchanged tool costs nothing, so frequent layout events do no
    // harm.
    const read = () => setActive(drawings.tool());
    read();
    chart.subscribeAction('onLayout', read);
    const end = drawings.steps.subscribe(read);
    return () => {
      chart.unsubscribeAction('onLayout', read);
      end();
    };
  }, [chart, drawings]);
  // Reads the tool back after starting instead of taking it for granted, so the pressed button
  // shows what the drawings really hold.
  const start = (tool: DrawingTool) => {
    drawings.start(tool);
    setActive(drawings.tool());
  };
  return (
    <div
      role="toolbar"
      aria-label="画线工具"
      aria-orientation="vertical"
      className="flex w-8 shrink-0 flex-col items-center gap-0.5 border-r py-1 [@container(max-height:14.75rem)]:hidden"
    >
      <Tool
        label="光标"
        isOn={active === null}
        onClick={() => {
          // Ends the placing first, then marks the cursor at once without waiting for an event.
          drawings.cancel();
          setActive(null);
        }}
      >
        <MousePointer2Icon />
      </Tool>
      {TOOLS.map((tool) => (
        <Tool key={tool} label={DRAWING_TOOLS[tool].label} isOn={active === tool} onClick={() => start(tool)}>
          <DrawingToolIcon name={tool} />
        </Tool>
      ))}
      <div className={cn('my-0.5 h-px w-5 bg-border', WITH_CLEAR)} />
      <Tool label="撤销" className={WITH_STEPS} isOff={!steps.undo} onClick={() => drawings.undo()}>
        <Undo2Icon />
      </Tool>
      <Tool label="重做" className={WITH_STEPS} isOff={!steps.redo} onClick={() => drawings.redo()}>
        <Redo2Icon />
      </Tool>
      <Tool label="清除全部绘图" className={WITH_CLEAR} onClick={() => drawings.clear()}>
        <Trash2Icon />
      </Tool>
    </div>
  );
}
