/*
 * Defines the columns of the watchlist table and the rules for arranging them. The data columns
 * are built by one function that serves both the table and the list of columns a user can
 * customize; the table's version adds the actions column, which needs the handlers of a mounted
 * widget. The ids and default lists below feed the helpers that the widget passes to its table
 * configuration, so an id changed in one place must change in all of them.
 */
import { createColumnConfigHelpers, listColumnItems } from '@/components/column-config/column-config';
import type { DataTableColumn } from '@/components/data-table/table-model';
import type { OrderSide } from '@/strategy-core/legs/leg-types';
import type { WatchlistRow } from '../../shared/watchlist/model/watchlist-row';
import { ChangePercentCell, NameCell, PreCloseCell, PriceCell, ResolvedTextCell } from './cells';
import { WatchlistActionsCell, type WatchlistMenu } from './WatchlistActionsCell';

type Column = DataTableColumn<WatchlistRow>;

const centred = { align: 'center' } as const;

/**
 * Only the name column has an id of its own. The others are known by their accessorKey, which is
 * what the default order, the hidden list and the check for a live sort refer to.
 */
export const createDataColumns = (): Column[] => [
  {
    id: 'name',
    label: '品种',
    accessorKey: 'productAlias',
    size: 112,
    minSize: 50,
    meta: { tightSize: 63 },
    cell: ({ row: { original: row } }) => (
      <NameCell
        expiration={row.expiration}
        isExpired={row.isExpired}
        positionSummary={row.positionSummary}
        productAlias={row.productAlias}
        sector={row.sector}
        watchMode={row.watchMode}
      />
    ),
  },
  {
    label: '涨幅',
    accessorKey: 'changePercent',
    size: 64,
    minSize: 55,
    meta: centred,
    // The cell reads the live quote by contract; the row's price only fills in until there is one.
    cell: ({ row: { original: row } }) => (
      <ChangePercentCell instrumentId={row.instrumentId} preClose={row.preClose} fallbackPrice={row.price} />
    ),
  },
  {
    label: '最新价',
    accessorKey: 'price',
    size: 70,
    minSize: 55,
    meta: { ...centred, tightSize: 55 },
    cell: ({ row: { original: row } }) => (
      <PriceCell
        id={row.id}
        instrumentId={row.instrumentId}
        fallbackPrice={row.price}
        decimals={row.priceDecimals}
      />
    ),
  },
  {
    label: '昨收',
    accessorKey: 'preClose',
    size: 64,
    minSize: 55,
    meta: centred,
    cell: ({ row: { original: row } }) => <PreCloseCell value={row.preClose} decimals={row.priceDecimals} />,
  },
  {
    label: '合约',
    accessorKey: 'instrumentId',
    size: 62,
    minSize: 56,
    meta: centred,
    cell: ({ row: { original: row } }) => (
      <ResolvedTextCell
        value={row.instrumentId}
        instrumentResolveStatus={row.instrumentResolveStatus}
        className="max-w-14"
      />
    ),
  },
  {
    label: '交易所',
    accessorKey: 'exchangeId',
    size: 54,
    minSize: 50,
    meta: centred,
    cell: ({ row: { original: row } }) => (
      <ResolvedTextCell
        value={row.exchangeId}
        instrumentResolveStatus={row.instrumentResolveStatus}
        className="max-w-12"
      />
    ),
  },
];

/**
 * Reads the id of the actions column, a constant declared further down. That works because the
 * function is called at render; a call while the module loads, above that declaration, would
 * throw.
 */
export const createWatchlistColumns = (
  onTrade: (symbol: string, side: OrderSide) => void,
  menu: WatchlistMenu,
): Column[] => [
  ...createDataColumns(),
  {
    id: WATCHLIST_FIXED_RIGHT_COLUMN_ID,
    overlay: true,
    // Trading needs both contract and exchange, which are empty strings while unresolved. The
    // trade handler of the list checks the same two fields again before it opens a ticket.
    cell: ({ row: { original: row } }) => (
      <WatchlistActionsCell
        canTrade={row.instrumentId !== '' && row.exchangeId !== ''}
        menu={menu}
        row={row}
        onTrade={onTrade}
      />
    ),
  },
];

export const WATCHLIST_FIXED_LEFT_COLUMN_ID = 'name';
export const WATCHLIST_FIXED_RIGHT_COLUMN_ID = 'actions';
export const WATCHLIST_FIXED_VISIBLE_IDS = [WATCHLIST_FIXED_LEFT_COLUMN_ID, WATCHLIST_FIXED_RIGHT_COLUMN_ID];

/** A fresh widget shows the price before its change. */
export const DEFAULT_WATCHLIST_COLUMN_ORDER = [
  ...['name', 'price', 'changePercent', 'preClose', 'instrumentId', 'exchangeId'],
  WATCHLIST_FIXED_RIGHT_COLUMN_ID,
];

/**
 * Hidden until the user turns them on, so a fresh widget shows name, price, change, previous close
 * and actions.
 */
export const DEFAULT_WATCHLIST_HIDDEN_COLUMN_IDS = ['instrumentId', 'exchangeId'];

/**
 * Built once as the module loads, from the data columns alone, so the actions column is not among
 * the items.
 */
export const WATCHLIST_CUSTOMIZE_COLUMN_ITEMS = listColumnItems(createDataColumns());

export const watchlistColumnHelpers = createColumnConfigHelpers({
  defaultOrder: DEFAULT_WATCHLIST_COLUMN_ORDER,
  defaultHiddenColumnIds: DEFAULT_WATCHLIST_HIDDEN_COLUMN_IDS,
  fixedLeftId: WATCHLIST_FIXED_LEFT_COLUMN_ID,
  fixedRightId: WATCHLIST_FIXED_RIGHT_COLUMN_ID,
});
