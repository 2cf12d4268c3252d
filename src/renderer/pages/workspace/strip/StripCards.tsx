/*
 * Shows the watchlist rows as a line of cards that scrolls sideways and can be reordered by
 * dragging. Cards, drags and lookups go by the row's symbol, so a symbol may occur only once in
 * the list. During a drag the card in the line turns invisible and a copy is drawn in an overlay
 * under the document's body; the drop turns the two symbols into indexes for the reorder call. The
 * scroll hook tells whether there is a button at either edge, and a change of the active symbol
 * brings its card into view.
 */
import {
  closestCenter,
  DndContext,
  type DragEndEvent,
  DragOverlay,
  type Modifier,
  PointerSensor,
  useSensor,
  useSensors,
} from '@dnd-kit/core';
import { horizontalListSortingStrategy, SortableContext } from '@dnd-kit/sortable';
import { useEffect, useRef, useState } from 'react';
import { createPortal } from 'react-dom';
import { SILENT_DRAGGING } from '@/components/data-table/drag-types';
import type { AvailableExpiration } from '@/shared-core/products/product-profile';
import { elementScale } from '@/ui/page-scale';
import { useRowReorder } from '../../../shared/watchlist/data/use-row-reorder';
import { useWatchlistItemActions } from '../../../shared/watchlist/data/use-watchlist-item-actions';
import type { useWatchlistMarketRows } from '../../../shared/watchlist/data/use-watchlist-market-rows';
import type { WatchlistRow } from '../../../shared/watchlist/model/watchlist-row';
import { WatchlistItemMenu } from '../../../shared/watchlist/WatchlistItemMenu';
import { SortableStripItem } from './SortableStripItem';
import { StripScrollButton } from './StripScrollButton';
import { useStripScroll } from './use-strip-scroll';
import { WatchlistStripCard } from './WatchlistStripCard';

/**
 * One shared array for rows without a matching profile: a new one on each render would count as a
 * changed prop for the menu.
 */
export const EMPTY_EXPIRATIONS: readonly AvailableExpiration[] = [];

/**
 * Drops the vertical part of a drag: a pointer moved by 30 across and 12 down shifts the card by
 * 30 and 0.
 */
const sideways: Modifier = ({ transform }) => ({ ...transform, y: 0 });

type StripCardsProps = {
  list: ReturnType<typeof useWatchlistMarketRows>;
  /**
   * With null no card is marked as active and the line does not scroll by itself.
   */
  activeSymbol: string | null;
  onSelect: (row: WatchlistRow) => void;
};

/** The cards in one line, dragged into another order by the pointer. */
export function StripCards({ list, activeSymbol, onSelect }: StripCardsProps) {
  const { profiles, getFrontMonthExpiration } = list;
  // The cards are drawn from the hook's rows, not from the list's own, and the indexes given to
  // reorder are places in these same rows.
  const { rows, reorder } = useRowReorder(list.rows);
  const { changeExpiration, removeRow } = useWatchlistItemActions();
  const existingSymbols = new Set(rows.map(({ symbol }) => symbol));
  const viewport = useRef<HTMLDivElement>(null);
  const { back, forward, measure, scroll } = useStripScroll(viewport, rows.length);

  // Depends on the symbol alone, so neither a reorder nor a new price pulls the line back to the
  // active card. A card already in full view stays where it is. The symbol is escaped because a
  // quotation mark in it would break the selector.
  useEffect(() => {
    if (activeSymbol === null) return;
    viewport.current
      ?.querySelector(`[data-watchlist-symbol="${CSS.escape(activeSymbol)}"]`)
      ?.scrollIntoView({ behavior: 'smooth', block: 'nearest', inline: 'nearest' });
  }, [activeSymbol]);

  const [draggedSymbol, setDraggedSymbol] = useState<string | null>(null);
  // Undefined outside a drag, and also when the row leaves the list during one; the overlay is
  // then empty.
  const dragged = rows.find(({ symbol }) => symbol === draggedSymbol);
  // A press becomes a drag only after 8 pixels of movement, so a plain click still selects the
  // card.
  const sensors = useSensors(useSensor(PointerSensor, { activationConstraint: { distance: 8 } }));
  const drop = ({ active, over }: DragEndEvent) => {
    setDraggedSymbol(null);
    // Gives -1 for a symbol that is not in the line, and for a drop without a target, where the id
    // is undefined. With the rows A, B and C, dropping A on C calls reorder(0, 2); dropping A on
    // itself gives 0 and 0 and changes nothing.
    const placeOf = (id: unknown) => rows.findIndex(({ symbol }) => symbol === id);
    const [from, to] = [placeOf(active.id), placeOf(over?.id)];
    if (from !== to && from >= 0 && to >= 0) reorder(from, to);
  };

  // The scroll buttons are siblings of the scrolling element, so they stay at the edges while the
  // cards pass beneath. The portal moves the overlay to the body in the DOM only: in React it
  // remains inside DndContext and so still follows the drag.
  return (
    <div className="relative flex min-w-0">
      {back && <StripScrollButton to="left" onClick={() => scroll(-1)} />}
      <div
        ref={viewport}
        onScroll={measure}
        className="min-w-0 scroll-px-7 overflow-x-auto overflow-y-hidden [scrollbar-width:none]"
      >
        <DndContext
          sensors={sensors}
          modifiers={[sideways]}
          collisionDetection={closestCenter}
          accessibility={SILENT_DRAGGING}
          onDragStart={({ active }) => setDraggedSymbol(String(active.id))}
          onDragEnd={drop}
          onDragCancel={() => setDraggedSymbol(null)}
        >
          <SortableContext items={rows.map(({ symbol }) => symbol)} strategy={horizontalListSortingStrategy}>
            <div className="flex w-max">
              {rows.map((row) => (
                <SortableStripItem key={row.symbol} symbol={row.symbol}>
                  <WatchlistItemMenu
                    variant="context"
                    trigger={
                      <span className="block">
                        <WatchlistStripCard
                          row={row}
                          active={row.symbol === activeSymbol}
                          onSelect={onSelect}
                        />
                      </span>
                    }
                    row={row}
                    availableExpirations={
                      profiles.find(({ productUnd }) => productUnd === row.productUnd)
                        ?.availableExpirations ?? EMPTY_EXPIRATIONS
                    }
                    frontMonthExp={getFrontMonthExpiration(row.productUnd)}
                    existingSymbols={existingSymbols}
                    onExpirationChange={changeExpiration}
                    onRemove={removeRow}
                  />
                </SortableStripItem>
              ))}
            </div>
          </SortableContext>
          {createPortal(
            <DragOverlay dropAnimation={null}>
              {dragged && (
                // The copy lies outside the page and takes on its scale.
                <div
                  className="w-max origin-top-left rounded-md bg-card shadow-float"
                  style={{ scale: viewport.current ? elementScale(viewport.current) : 1 }}
                >
                  <WatchlistStripCard
                    row={dragged}
                    active={dragged.symbol === activeSymbol}
                    onSelect={onSelect}
                  />
                </div>
              )}
            </DragOverlay>,
            document.body,
          )}
        </DndContext>
      </div>
      {forward && <StripScrollButton to="right" onClick={() => scroll(1)} />}
    </div>
  );
}
