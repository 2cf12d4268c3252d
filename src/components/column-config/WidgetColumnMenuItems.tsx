import {
  closestCenter,
  DndContext,
  type DragEndEvent,
  type Modifier,
  PointerSensor,
  useSensor,
  useSensors,
} from '@dnd-kit/core';
import { arrayMove, SortableContext, verticalListSortingStrategy } from '@dnd-kit/sortable';
import { SlidersHorizontalIcon } from 'lucide-react';
import { type ReactNode, useRef } from 'react';
import { DropdownMenuSub, DropdownMenuSubContent, DropdownMenuSubTrigger } from '@/ui/DropdownMenu';
import { SILENT_DRAGGING } from '../data-table/drag-types';
import { type ColumnMenuItem, ColumnRow, SortableColumnRow } from './ColumnRow';
import { assembleColumnOrder, type StoredColumnConfig } from './column-config';

type WidgetColumnMenuItemsProps<Config extends StoredColumnConfig> = {
  items: readonly ColumnMenuItem[];
  fixedLeftId?: string;
  fixedRightId?: string;
  /** Order and hidden columns as the readers of the column configuration give them. */
  columnOrder: readonly string[];
  hiddenColumnIds: readonly string[];
  config: Config;
  onConfigChange: (config: Config & { columnOrder?: string[]; hiddenColumnIds?: string[] }) => void;
  extraMenuItems?: ReactNode;
};

/** Up and down, and not out of the list. */
const withinList: Modifier = ({ transform, draggingNodeRect, containerNodeRect }) => {
  if (!draggingNodeRect || !containerNodeRect) return { ...transform, x: 0 };
  const highest = containerNodeRect.top - draggingNodeRect.top;
  const lowest = containerNodeRect.bottom - draggingNodeRect.bottom;
  return { ...transform, x: 0, y: Math.min(Math.max(transform.y, highest), lowest) };
};

/** The entry "自定义列" of a widget's menu: which columns are shown, and in which order. */
export function WidgetColumnMenuItems<Config extends StoredColumnConfig>({
  items,
  fixedLeftId,
  fixedRightId,
  columnOrder,
  hiddenColumnIds,
  config,
  onConfigChange,
  extraMenuItems,
}: WidgetColumnMenuItemsProps<Config>) {
  const list = useRef<HTMLDivElement>(null);
  const sensors = useSensors(useSensor(PointerSensor, { activationConstraint: { distance: 4 } }));

  const isFixed = (id: string) => id === fixedLeftId || id === fixedRightId;
  const itemOf = (id: string | undefined) => items.find((item) => item.id === id);
  const sortableIds = columnOrder.filter((id) => !isFixed(id));
  const visibleCount = columnOrder.filter((id) => !hiddenColumnIds.includes(id)).length;
  const preventHideLast = !fixedLeftId && !fixedRightId && visibleCount <= 1;

  const setVisible = (id: string, visible: boolean) => {
    if (isFixed(id) || (!visible && preventHideLast)) return;
    const others = hiddenColumnIds.filter((hidden) => hidden !== id);
    onConfigChange({ ...config, hiddenColumnIds: visible ? others : [...others, id] });
  };
  const place = (id: string, target: string | undefined) => {
    const [from, to] = [sortableIds.indexOf(id), target ? sortableIds.indexOf(target) : -1];
    if (from === to || from < 0 || to < 0) return;
    const order = assembleColumnOrder(arrayMove(sortableIds, from, to), { fixedLeftId, fixedRightId });
    onConfigChange({ ...config, columnOrder: order });
  };
  const drop = ({ active, over }: DragEndEvent) =>
    place(String(active.id), over ? String(over.id) : undefined);

  const listed = sortableIds.filter(itemOf);
  const fixedLeft = itemOf(fixedLeftId);
  return (
    <>
      <DropdownMenuSub>
        <DropdownMenuSubTrigger>
          <SlidersHorizontalIcon />
          自定义列
        </DropdownMenuSubTrigger>
        <DropdownMenuSubContent className="w-48 p-0">
          <div ref={list} className="relative max-h-64 overflow-y-auto p-1">
            {fixedLeft && (
              <ColumnRow
                item={fixedLeft}
                visible
                locked
                onVisibilityChange={setVisible}
                className="sticky top-0 z-20 bg-popover"
              />
            )}
            <DndContext
              sensors={sensors}
              modifiers={[withinList]}
              collisionDetection={closestCenter}
              accessibility={SILENT_DRAGGING}
              autoScroll={{
                canScroll: (element) => element === list.current,
                layoutShiftCompensation: false,
              }}
              onDragEnd={drop}
            >
              <SortableContext items={sortableIds} strategy={verticalListSortingStrategy}>
                <div>
                  {listed.map((id) => (
                    <SortableColumnRow
                      key={id}
                      item={itemOf(id)!}
                      visible={!hiddenColumnIds.includes(id)}
                      hideDisabled={preventHideLast}
                      onVisibilityChange={setVisible}
                      onMove={(moved, step) => place(moved, listed[listed.indexOf(moved) + step])}
                    />
                  ))}
                </div>
              </SortableContext>
            </DndContext>
          </div>
        </DropdownMenuSubContent>
      </DropdownMenuSub>
      {extraMenuItems}
    </>
  );
}
