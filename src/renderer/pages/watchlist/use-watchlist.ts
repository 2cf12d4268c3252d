/*
 * Gathers all that the watchlist widget needs: rows in display order, loading state, the row menu
 * and the handlers. Market rows pass through the live sort, then the steady order, then the user's
 * reordering, and everything after that works on the result. The contract picked here is also the
 * widget's order instrument, while a row click additionally sends the product to the linked
 * widgets. Handlers and menu are kept stable because the table's columns are rebuilt when they
 * change.
 */
import { useCallback, useLayoutEffect, useMemo, useRef } from 'react';
import type { DataTableSorting } from '@/components/data-table/table-model';
import type { AvailableExpiration } from '@/shared-core/products/product-profile';
import type { OrderSide } from '@/strategy-core/legs/leg-types';
import { useSteadyHandler } from '@/ui/use-latest';
import type { WidgetInstrumentLink } from '../../ground/desk/tabs/link-types';
import { useSteadyOrder } from '../../ground/window/use-steady-order';
import { useOpenSingleOrderTicket } from '../../shared/order-tickets/hosts/use-open-single-order-ticket';
import { useFollowedPick } from '../../shared/order-tickets/order-keys/picked-contracts';
import { useWidgetOrderInstrument } from '../../shared/order-tickets/order-keys/use-widget-order-instrument';
import { useWorkspaceProductEmitter } from '../../shared/products/link/use-workspace-product-emitter';
import { useCtpMarketDataBus } from '../../shared/trading/provider/hooks';
import { useCtpMarketDataBatchValue } from '../../shared/trading/quotes/quote-hooks';
import { pickEffectivePrice } from '../../shared/trading/quotes/usable-price';
import { useRowReorder } from '../../shared/watchlist/data/use-row-reorder';
import { useWatchlistItemActions } from '../../shared/watchlist/data/use-watchlist-item-actions';
import { useWatchlistMarketRows } from '../../shared/watchlist/data/use-watchlist-market-rows';
import type { WatchlistRow } from '../../shared/watchlist/model/watchlist-row';
import { isMarketSortId, sortWatchlistRowsByMarketData } from './sort-rows';
import { usePickedRow } from './use-picked-row';
import type { WatchlistMenu } from './WatchlistActionsCell';

/**
 * Shared empty lists, so that having nothing to pass does not mean a new array in each render.
 */
const NO_EXPIRATIONS: readonly AvailableExpiration[] = [];
const NO_INSTRUMENTS: readonly string[] = [];
const watchlistRowId = ({ id }: WatchlistRow) => String(id);

/** The rows in the order of a sort by live values. Quotes draw the table anew only when rows change places. */
function useMarketSortedRows(
  rows: readonly WatchlistRow[],
  instrumentIds: readonly string[],
  [sort]: DataTableSorting,
): readonly WatchlistRow[] {
  // Null for no sort or one by another column; then no contracts are asked for and the rows keep
  // their order.
  const sortId = isMarketSortId(sort?.id) ? sort.id : null;
  // The order is boiled down to a string such as 7,3,12. Ticks that leave the ranking alone give
  // an equal string, and a string compares by value where an array would not.
  const orderKey = useCtpMarketDataBatchValue(sortId ? instrumentIds : NO_INSTRUMENTS, (quotes) =>
    sortId
      ? sortWatchlistRowsByMarketData(rows, quotes, sortId, sort?.desc ?? false)
          .map(({ id }) => id)
          .join()
      : '',
  );
  return useMemo(() => {
    // Empty when there is no live sort or there are no rows; either way the rows can pass as they
    // are.
    if (orderKey === '') return rows;
    const byId = new Map(rows.map((row) => [String(row.id), row]));
    // The key holds ids as text, hence the String above. An id without a row yields an empty
    // array, which flatMap drops.
    return orderKey.split(',').flatMap((id) => byId.get(id) ?? []);
  }, [rows, orderKey]);
}

export function useWatchlist(
  instrumentLink: WidgetInstrumentLink,
  ownerId: string,
  sorting: DataTableSorting,
) {
  const source = useWatchlistMarketRows(ownerId);
  const { rows: marketRows, profiles, getFrontMonthExpiration, instrumentCatalog } = source;
  const sortedRows = useSteadyOrder(
    useMarketSortedRows(marketRows, source.instrumentIds, sorting),
    watchlistRowId,
  );
  const { rows, reorder: handleRowReorder } = useRowReorder(sortedRows);

  const { changeExpiration, removeRow } = useWatchlistItemActions();
  const { setProductSelection } = useWorkspaceProductEmitter(instrumentLink);
  const [picked, setPicked] = useFollowedPick(ownerId, instrumentLink);
  useWidgetOrderInstrument(ownerId, picked);

  const pickRow = usePickedRow(rows, picked, setPicked);

  const bus = useCtpMarketDataBus();
  const openTicket = useOpenSingleOrderTicket(instrumentCatalog.instruments);
  const shown = useRef(rows);
  // Runs after each commit, so the trade handler finds the rows now on screen without depending on
  // them.
  useLayoutEffect(() => {
    shown.current = rows;
  });
  // Takes a symbol and looks up its row at the moment of the press. Were rows a dependency, each
  // new list would change this function and with it all columns.
  const handleTrade = useCallback(
    (symbol: string, side: OrderSide) => {
      const row = shown.current.find((candidate) => candidate.symbol === symbol);
      if (!row?.instrumentId || !row.exchangeId) return;
      const { instrumentId, exchangeId } = row;
      // Read once from the bus at the press; no subscription is needed for a single figure.
      const fallbackPrice = pickEffectivePrice(bus.getLatest(instrumentId)?.lastPrice, 0);
      openTicket({
        side,
        instrumentId,
        exchangeId,
        fallbackPrice,
        defaultPriceMode: 'opponent',
        analyticsSource: 'watchlist',
      });
    },
    [bus, openTicket],
  );

  // The two steps are independent: a row whose contract is unresolved is not picked but still
  // turns the linked widgets to its product, and a row without a known profile is only picked.
  const handleRowClick = useSteadyHandler((row: WatchlistRow) => {
    if (row.instrumentId) pickRow(row);
    const profile = profiles.find(({ productUnd }) => productUnd === row.productUnd);
    if (profile) setProductSelection(profile, row.linkExpiration);
  });

  // Sorted, so that the key depends on which symbols are listed and not on their places: SR above
  // CF and CF above SR give the same key, and the set below survives a reordering.
  const symbolsKey = rows
    .map(({ symbol }) => symbol)
    .sort()
    .join('\n');
  const existingSymbols = useMemo(() => new Set(symbolsKey.split('\n')), [symbolsKey]);
  const getAvailableExpirations = useCallback(
    (code: string) =>
      profiles.find(({ productUnd }) => productUnd === code)?.availableExpirations ?? NO_EXPIRATIONS,
    [profiles],
  );
  const menu = useMemo(
    (): WatchlistMenu => ({
      existingSymbols,
      getAvailableExpirations,
      getFrontMonthExpiration,
      onExpirationChange: changeExpiration,
      onRemove: removeRow,
    }),
    [existingSymbols, getAvailableExpirations, getFrontMonthExpiration, changeExpiration, removeRow],
  );
  const { isLoading, error, refetch } = source;
  return { rows, isLoading, error, refetch, menu, handleRowClick, handleTrade, handleRowReorder };
}
