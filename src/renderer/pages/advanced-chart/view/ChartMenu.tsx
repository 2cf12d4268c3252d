/*
 * Shows a menu at the point that was pressed and closes through its parent, which holds the place.
 * If the place names a drawing that still exists, the items recolour, lock, template or delete it;
 * otherwise they reset the view, search, add a price line or clear all drawings. Saving a template
 * swaps the menu for a name dialog within the same component, so the component has to stay mounted
 * until the dialog is done.
 */
import { useState } from 'react';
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
import type { Drawing } from '../chart/drawings';
import { drawingTemplates, type Templates } from '../chart/templates';
import { getTimeframeByFreq } from '../chart/timeframes';
import type { TradingViewStorageAdapter } from '../storage/storage-adapter';
import { NameDialog } from './NameDialog';
import { TemplateItems } from './Records';

/**
 * The point is used as left and top of an absolutely placed element, so it counts from the nearest
 * positioned ancestor of the menu.
 */
export interface ChartMenuPlace extends Point {
  /** The drawing at this place. */
  readonly drawingId: string | null;
}

interface Props {
  widget: ChartWidget;
  adapter: TradingViewStorageAdapter;
  at: ChartMenuPlace;
  onClose: () => void;
  onSearch: () => void;
  onAutoScale: () => void;
}

/** What can be done where the user has pressed the right button: with a drawing there, or with the view. */
export function ChartMenu({ widget, adapter, at, onClose, onSearch, onAutoScale }: Props) {
  const { drawings, series } = widget;
  // Null while the menu is shown; once set, it holds the templates a name is being asked for, and
  // the dialog takes over.
  const [naming, setNaming] = useState<Templates | null>(null);
  // Reads the frequency when the item is chosen, shows the timeframe that belongs to it, and calls
  // onAutoScale last.
  const resetView = () => {
    widget.showTimeframe(getTimeframeByFreq(series.getSnapshot().freq));
    onAutoScale();
  };
  const { drawingId: id } = at;
  // Can be undefined even with an id, when the drawing is no longer there. The menu then falls
  // back to the items for the view.
  const drawing = id === null ? undefined : drawings.get(id);
  // Closing the dialog closes the whole component, since it gets the same onClose as the menu.
  // There is no way back from the dialog to the items.
  if (naming) {
    return (
      <NameDialog
        title={`保存${naming.title}`}
        taken={naming.list()}
        onSave={naming.save}
        onClose={onClose}
      />
    );
  }
  // The menu has no closed state of its own: it is open as long as it is mounted, and a wish to
  // close goes to the parent. The trigger is an invisible span of no size at the pressed point,
  // there only to anchor the content.
  return (
    <DropdownMenu open modal={false} onOpenChange={(open) => !open && onClose()}>
      <DropdownMenuTrigger asChild>
        <span aria-hidden="true" className="absolute size-0" style={{ left: at.x, top: at.y }} />
      </DropdownMenuTrigger>
      <DropdownMenuContent align="start" sideOffset={0} className="w-44">
        {id === null || !drawing ? (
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
          <DrawingItems
            drawing={drawing}
            templates={drawingTemplates(drawing.name, id, drawings, adapter)}
            onChange={(change) => drawings.change(id, change)}
            onSaveTemplate={setNaming}
          />
        )}
      </DropdownMenuContent>
    </DropdownMenu>
  );
}

interface DrawingItemsProps {
  drawing: Drawing;
  templates: Templates;
  /** Null takes it away. */
  onChange: (change: Partial<Drawing> | null) => void;
  /**
   * Hands the templates up instead of asking for a name here, because these items vanish together
   * with the menu.
   */
  onSaveTemplate: (templates: Templates) => void;
}

/**
 * Changes go out as partial drawings that hold just the field concerned, such as a colour or the
 * flipped lock.
 */
function DrawingItems({ drawing, templates, onChange, onSaveTemplate }: DrawingItemsProps) {
  const { accent, lines, impliedVolatility, rise, fall } = readChartColors();
  // The colour itself is the React key below, so these have to differ from one another. The labels
  // count from one: the first ink is read out as 颜色 1, the last as 颜色 5.
  const inks = [accent, lines[0]!, impliedVolatility, rise, fall];
  return (
    <>
      <div className="flex justify-between px-1">
        {inks.map((color, at) => (
          <DropdownMenuItem key={color} aria-label={`颜色 ${at + 1}`} onSelect={() => onChange({ color })}>
            <span className="size-3.5 rounded-full" style={{ backgroundColor: color }} />
          </DropdownMenuItem>
        ))}
      </div>
      <TemplateItems
        templates={templates}
        onSave={(event) => {
          // The question for a name takes the menu's place, which closing would end.
          event.preventDefault();
          onSaveTemplate(templates);
        }}
      />
      <DropdownMenuSeparator />
      <DropdownMenuItem onSelect={() => onChange({ lock: !drawing.lock })}>
        {drawing.lock ? '解除锁定' : '锁定'}
      </DropdownMenuItem>
      <DropdownMenuItem variant="destructive" onSelect={() => onChange(null)}>
        删除
      </DropdownMenuItem>
    </>
  );
}
