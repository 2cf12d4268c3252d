/*
 * Joins the saved items with their resolved entries, product profiles, quotes and previews into
 * table rows. The order comes from useWatchlistReorder, and the rows, symbol set and preview
 * request all derive from that displayed order, so a drop shows at once. Row events travel back
 * through one lasting actions object, which reads the current callbacks from a ref.
 */
import { useLayoutEffect, useMemo, useRef } from 'react';
import { toFiniteNumber } from '@/shared-core/format/numbers';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import type { DailyOhlcRecord } from '@/shared-core/series/history-bars';
import { buildPreviewCode } from '@/shared-core/series/preview-series';
import { usePriceVolatilityPreview } from '../../../ground/figures/sparkline/use-price-volatility-preview';
import type { WatchlistEntry } from '../watchlist-entry';
import { buildMonthUpdates, type ItemUpdates } from './month-switches';
import { type PanelRowActions, PanelTableRow } from './PanelTableRow';
import { buildPanelRows, indexProfiles, type PanelItem } from './panel-rows';
import { WatchlistSortableRoot } from './sortable';
import { usePanelRowClick } from './use-panel-row-click';
import { useWatchlistReorder } from './use-watchlist-reorder';

export type WatchlistTableProps = {
  items: readonly PanelItem[];
  resolvedEntries: readonly WatchlistEntry<PanelItem>[];
  /**
   * Keyed by resolved symbol, not by the symbol an item was saved under.
   */
  marketData: ReadonlyMap<string, DailyOhlcRecord>;
  onRemoveItem: (symbol: string) => void;
  onUpdateItem: (symbol: string, updates: ItemUpdates) => void;
  /** Rejects on failure. */
  onReorderItems: (items: readonly PanelItem[]) => Promise<unknown>;
  onSelectSymbol?: (resolvedSymbol: string) => void;
  profiles: readonly ProductProfile[];
};

/** The compact list: name, the day as a small chart, price and change. */
export function WatchlistTable(props: WatchlistTableProps) {
  const { items, resolvedEntries, marketData, profiles } = props;
  // The rest, meaning ids, sensors and drag handlers, goes unchanged to WatchlistSortableRoot.
  const { displayedItems, ...drag } = useWatchlistReorder(items, props.onReorderItems);
  const byProduct = useMemo(() => indexProfiles(profiles), [profiles]);
  const rows = useMemo(
    () => buildPanelRows(displayedItems, resolvedEntries, byProduct),
    [displayedItems, resolvedEntries, byProduct],
  );
  // Holds symbols as saved: a row that follows the front month adds M, not the month it currently
  // stands for.
  const existingSymbols = useMemo(
    () => new Set(displayedItems.map(({ symbol }) => symbol)),
    [displayedItems],
  );
  // A front row and a fixed row may resolve to the same month, so duplicates are dropped, as are
  // the empty symbols of unresolved rows.
  const previewSymbols = useMemo(
    () => [...new Set(rows.map(({ resolvedSymbol }) => resolvedSymbol).filter(Boolean))],
    [rows],
  );
  const preview = usePriceVolatilityPreview(previewSymbols);

  const select = usePanelRowClick(props.onSelectSymbol);
  const latest = useRef({ select, props, byProduct });
  // Runs after each commit and before the browser paints, so a click finds the callbacks and
  // profiles of the rows on screen.
  useLayoutEffect(() => {
    latest.current = { select, props, byProduct };
  });
  // The empty dependency list keeps this object the same for the life of the table, so it is never
  // the prop that makes a row render again. Anything that can change must therefore be read
  // through latest, as a value captured here would stay that of the first render.
  const actions = useMemo(
    (): PanelRowActions => ({
      select: (row) => latest.current.select(row),
      remove: ({ item }) => latest.current.props.onRemoveItem(item.symbol),
      changeExpiration({ item, productUnd, resolvedExpiration }, exp) {
        const profile = latest.current.byProduct.get(productUnd);
        // Without a profile there is no alias for the new name, and the month already shown needs
        // no update. Moving 豆粕 from 202609 to 202611 sends the symbol M:202611 and the name
        // 豆粕:2611.
        if (!profile || exp === resolvedExpiration) return;
        latest.current.props.onUpdateItem(item.symbol, buildMonthUpdates(profile, exp));
      },
    }),
    [],
  );

  return (
    <WatchlistSortableRoot {...drag}>
      <div className="h-full overflow-x-hidden overflow-y-auto select-none">
        <table className="w-full table-fixed border-collapse text-xs">
          <thead className="sticky top-0 z-10 bg-popover text-2xs text-muted-foreground">
            <tr className="h-7 border-b text-left *:font-normal">
              <th className="w-6" />
              <th className="w-[42%]">名称</th>
              <th className="text-center">分时预览</th>
              <th className="pr-3 text-right">最新价</th>
            </tr>
          </thead>
          <tbody>
            {rows.map((row) => {
              // The two lookups use different keys: quotes go by resolved symbol, preview series
              // by the code from buildPreviewCode.
              const bar = marketData.get(row.resolvedSymbol);
              const code = buildPreviewCode(row.productUnd, row.resolvedExpiration);
              return (
                <PanelTableRow
                  key={row.item.symbol}
                  row={row}
                  close={toFiniteNumber(bar?.close)}
                  preClose={toFiniteNumber(bar?.pre_close)}
                  prices={preview.data?.priceSeriesMap.get(code)}
                  volatilities={preview.data?.volatilitySeriesMap.get(code)}
                  isPreviewLoading={preview.isLoading}
                  existingSymbols={existingSymbols}
                  actions={actions}
                />
              );
            })}
          </tbody>
        </table>
      </div>
    </WatchlistSortableRoot>
  );
}
