import { type DragEndEvent, PointerSensor, useSensor, useSensors } from '@dnd-kit/core';
import { arrayMove } from '@dnd-kit/sortable';
import { useMemo, useState } from 'react';

const nothing = () => {};

/** The list as the user has dragged it, until the service's own says what has become of it. */
export function useWatchlistReorder<Item extends { readonly symbol: string }>(
  items: readonly Item[],
  onReorderItems: (nextItems: readonly Item[]) => Promise<unknown>,
) {
  const [dropped, setDropped] = useState<{
    readonly from: readonly Item[];
    readonly items: readonly Item[];
  }>();
  const displayedItems = dropped?.from === items ? dropped.items : items;
  // One that was just added changes its id with the service's answer, maybe in the middle of a drag.
  const sortableIds = useMemo(() => displayedItems.map(({ symbol }) => symbol), [displayedItems]);
  const sensors = useSensors(useSensor(PointerSensor, { activationConstraint: { distance: 8 } }));

  const onDragEnd = ({ active, over }: DragEndEvent) => {
    const [from, to] = [sortableIds.indexOf(String(active.id)), sortableIds.indexOf(String(over?.id))];
    if (from === to || from < 0 || to < 0) return;
    const next = arrayMove([...displayedItems], from, to);
    setDropped({ from: items, items: next });
    onReorderItems(next).catch(() =>
      setDropped((current) => (current?.items === next ? undefined : current)),
    );
  };
  return { displayedItems, sortableIds, sensors, onDragStart: nothing, onDragEnd, onDragCancel: nothing };
}
