/*
 * Draws the watchlist as a data table inside a desk widget. Rows, their order and the handlers for
 * clicks, trades and drags come from useWatchlist; column layout and the current sort come from
 * useWidgetTableConfig, which has to run first because the list hook takes the sort as an
 * argument. The instrument link decides which rows are tinted and which one is scrolled into view.
 * While a sort is on, row dragging is off and an attempt at it brings up a short tip.
 */
import { useEffect, useMemo, useRef } from 'react';
import { createPortal } from 'react-dom';
import { DataTable } from '@/components/data-table/DataTable';
import { EmptyDataState } from '@/components/query-state/EmptyDataState';
import { LoadFailed } from '@/components/query-state/LoadFailed';
import { RetryNotice } from '@/components/query-state/RetryNotice';
import { useLayerStyle } from '@/ui/ScaledPage';
import { WidgetSkeleton } from '../../ground/desk/catalogue/WidgetSkeleton';
import type { WidgetBodyProps } from '../../ground/desk/catalogue/widget-view';
import type { WidgetInstrumentLink } from '../../ground/desk/tabs/link-types';
import { useWidgetTableConfig } from '../../ground/desk/tabs/use-widget-table-config';
import { findFollowedRows } from '../../shared/watchlist/model/choose-row';
import type { WatchlistRow } from '../../shared/watchlist/model/watchlist-row';
import {
  createWatchlistColumns,
  WATCHLIST_FIXED_LEFT_COLUMN_ID,
  WATCHLIST_FIXED_RIGHT_COLUMN_ID,
  WATCHLIST_FIXED_VISIBLE_IDS,
  watchlistColumnHelpers,
} from './columns';
import { isMarketSortId } from './sort-rows';
import { useSortBlockTip } from './use-sort-block-tip';
import { useWatchlist } from './use-watchlist';

const PINNING = { left: [WATCHLIST_FIXED_LEFT_COLUMN_ID], right: [WATCHLIST_FIXED_RIGHT_COLUMN_ID] };

/**
 * Key of the row's click effect, or null unless the link was last updated by
 * 'workspace-watchlist-user' for this very symbol. The revision is part of it: when that goes from
 * 3 to 4, SR:3 becomes SR:4 and the same row has a new key.
 */
const pickedAboveTheDesk = (row: WatchlistRow, link: WidgetInstrumentLink) =>
  link.updateSource === 'workspace-watchlist-user' && link.originWatchlistSymbol === row.symbol
    ? `${row.symbol}:${link.highlightRevision}`
    : null;

/** The user's list as a live table; a click turns the other widgets of the tab to its product. */
export function WatchlistWidget({ instrumentLink, widgetId, config }: WidgetBodyProps) {
  const table = useWidgetTableConfig({
    widgetId,
    columnHelpers: watchlistColumnHelpers,
    fixedVisibleIds: WATCHLIST_FIXED_VISIBLE_IDS,
  });
  const { sorting } = table;
  const isSorted = sorting.length > 0;
  // A sort by price or changePercent is worked out in this hook from live quotes, and
  // manualSorting then keeps the table from sorting again; other sorts are left to the table.
  const list = useWatchlist(instrumentLink, widgetId, sorting);
  const { tip, onPointerDown } = useSortBlockTip(isSorted);
  // The tip is drawn into document.body, so it needs this style on its own element. Its window
  // pixels are divided by --page-scale: at a scale of 2, x = 600 becomes 300px. The 8.5rem limits
  // are half of its greatest width, 8rem, and a small gap.
  const layer = useLayerStyle();
  // Keys and other widgets turn the tab to products that may stand out of sight.
  const frame = useRef<HTMLDivElement>(null);
  // The row tint looks these up with includes, which compares by identity, so they must be the
  // very objects that stand in list.rows.
  const followedRows = findFollowedRows(list.rows, instrumentLink);
  const followedSymbol = followedRows[0]?.symbol;
  // biome-ignore lint/correctness/useExhaustiveDependencies: a row that only moves is not followed by the eye
  useEffect(() => {
    // When no row is followed the symbol is undefined, the index is -1 and the selector matches
    // nothing, so the table stays where it is.
    const index = list.rows.findIndex(({ symbol }) => symbol === followedSymbol);
    frame.current?.querySelector(`tr[data-index="${index}"]`)?.scrollIntoView({ block: 'nearest' });
  }, [followedSymbol]);

  // The list is a new object in each render, so the memo depends on these two members; depending
  // on the list would rebuild the columns every time.
  const { handleTrade, menu } = list;
  const columns = useMemo(() => createWatchlistColumns(handleTrade, menu), [handleTrade, menu]);

  // The skeleton is only for a first load. Once there are rows they stay during a refetch, and an
  // error then shows as a notice above them rather than in the empty state.
  if (list.isLoading && list.rows.length === 0) return <WidgetSkeleton type="watchlist" config={config} />;
  return (
    <div ref={frame} className="flex size-full flex-col select-none" onPointerDownCapture={onPointerDown}>
      {list.error && list.rows.length > 0 && (
        <RetryNotice onRetry={list.refetch} className="mx-2 my-1">
          自选刷新失败，仍按上次的自选显示
        </RetryNotice>
      )}
      <div className="min-h-0 flex-1">
        <DataTable
          ariaLabel="自选列表"
          data={list.rows}
          columns={columns}
          getRowId={({ symbol }) => symbol}
          stickyHeader="container"
          initialPinning={PINNING}
          enableSorting
          allowSortingRemoval
          manualSorting={isMarketSortId(sorting[0]?.id)}
          sorting={sorting}
          onSortingChange={table.onSortingChange}
          enableColumnDnD
          columnOrder={table.columnOrder}
          onColumnOrderChange={table.onColumnOrderChange}
          enableColumnResizing
          columnSizing={table.columnSizing}
          onColumnSizingChange={table.onColumnSizingChange}
          columnVisibility={table.columnVisibility}
          enableRowDnD={!isSorted}
          onRowReorder={list.handleRowReorder}
          onRowClick={({ original }) => list.handleRowClick(original)}
          getRowClassName={({ original }) =>
            followedRows.includes(original)
              ? 'bg-[color-mix(in_srgb,var(--primary)_10%,var(--card))]'
              : undefined
          }
          rowClickEffect="sweep"
          getRowClickEffectKey={({ original }) => pickedAboveTheDesk(original, instrumentLink)}
          emptyState={
            list.error ? (
              <LoadFailed title={list.error} onRetry={list.refetch} />
            ) : (
              <EmptyDataState variant="inline" title="暂无自选" />
            )
          }
        />
      </div>
      {tip &&
        createPortal(
          <div
            role="status"
            className="pointer-events-none fixed z-60 max-w-64 -translate-x-1/2 -translate-y-full rounded-md border border-input bg-popover px-2.5 py-1.5 text-xs text-popover-foreground shadow-float"
            // Above the pointer, and whole beside the window's edges.
            style={{
              ...layer,
              left: `clamp(8.5rem, ${tip.x}px / var(--page-scale), var(--room-width) - 8.5rem)`,
              top: `calc(${tip.y - 10}px / var(--page-scale))`,
            }}
          >
            如需手动调整自选顺序，请再次点击排序列表头以清除排序
          </div>,
          document.body,
        )}
    </div>
  );
}
