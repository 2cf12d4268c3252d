/*
 * Defines the columns of the trades table and derives from them what column configuration needs:
 * the menu items, the default order and the column that stays at the left. Each column has an
 * accessor, which gives the value to sort by, and often a cell, which draws the row's own field.
 * The two differ where the text shown is a poor sort key, as with times. Both the widget and its
 * menu use the helpers made at the end, so they read a config in the same way.
 */
import { createColumnConfigHelpers, listColumnItems } from '@/components/column-config/column-config';
import type { DataTableColumn } from '@/components/data-table/table-model';
import { formatOffset } from '@/strategy-core/trades/order-offset';
import { HEDGE_FLAG_OPTIONS, labelOf } from '../../../shared/order-tickets/ticket/order-options';
import { AmountCell } from '../shared/AmountCell';
import { ContractCell } from '../shared/ContractCell';
import { CONTRACT_WIDTH } from '../shared/contract-width';
import { secondOfTradingDay } from '../shared/newest-first';
import { PriceCell } from '../shared/PriceCell';
import { readRecordedPrice } from '../shared/price-decimals';
import { SideCell } from '../shared/SideCell';
import { TextCell } from '../shared/TextCell';
import type { TradeRow } from './trade-row';

type Column = DataTableColumn<TradeRow>;

/**
 * The const assertion keeps the literal type 'center' instead of widening it to string.
 */
const center = { align: 'center' } as const;
const right = { align: 'right' } as const;

/**
 * An empty time, as a row has when its order is not found, becomes null and never reaches
 * secondOfTradingDay.
 */
const timeOf = (time: string) => (time ? secondOfTradingDay(time) : null);

/**
 * The ids are also the keys of the footer's values: renaming volume, commission or a profit column
 * here means renaming it in createTradesFooter too.
 */
export const tradesColumns: readonly Column[] = [
  {
    id: 'tradeId',
    label: '成交编号',
    accessorKey: 'tradeId',
    size: 80,
    minSize: 80,
    cell: ({ row }) => <TextCell value={row.original.tradeId} />,
  },
  {
    id: 'orderSysId',
    label: '报单编号',
    accessorKey: 'orderSysId',
    size: 88,
    minSize: 68,
    cell: ({ row }) => <TextCell value={row.original.orderSysId} />,
  },
  {
    id: 'instrument',
    label: '合约',
    accessorKey: 'instrumentId',
    ...CONTRACT_WIDTH,
    meta: center,
    cell: ({ row }) => <ContractCell instrumentId={row.original.instrumentId} />,
  },
  {
    id: 'direction',
    label: '买卖',
    accessorKey: 'direction',
    size: 40,
    minSize: 36,
    meta: center,
    cell: ({ row }) => <SideCell direction={row.original.direction} />,
  },
  {
    id: 'rawOffset',
    label: '开平',
    accessorKey: 'rawOffset',
    size: 60,
    minSize: 48,
    meta: center,
    // Rows carry the plain offset here when the trade has no raw one, so there is one field to
    // format.
    cell: ({ row }) => formatOffset(row.original.rawOffset),
  },
  {
    id: 'hedge',
    label: '投保',
    accessorKey: 'hedgeFlag',
    size: 44,
    minSize: 40,
    meta: center,
    cell: ({ row }) => labelOf(HEDGE_FLAG_OPTIONS, row.original.hedgeFlag),
  },
  {
    id: 'orderPrice',
    label: '报单价格',
    accessorKey: 'orderPrice',
    size: 72,
    minSize: 60,
    meta: right,
    // mapTradeToRow has already put this price through readRecordedPrice, so the plain accessor
    // key is enough for sorting.
    cell: ({ row: { original: row } }) => (
      <PriceCell instrumentId={row.instrumentId} price={row.orderPrice} />
    ),
  },
  {
    id: 'price',
    label: '成交均价',
    size: 72,
    minSize: 60,
    meta: right,
    // The row copies the trade's price as it came, so it is normalised here for sorting, while the
    // cell hands the copied price to PriceCell.
    accessorFn: ({ price, instrumentId }) => readRecordedPrice(price, instrumentId),
    cell: ({ row: { original: row } }) => <PriceCell instrumentId={row.instrumentId} price={row.price} />,
  },
  { id: 'volume', label: '手数', accessorKey: 'volume', size: 44, minSize: 36, meta: right },
  {
    id: 'commission',
    label: '手续费',
    accessorKey: 'commission',
    size: 68,
    minSize: 56,
    meta: right,
    cell: ({ row }) => <AmountCell value={row.original.commission} />,
  },
  {
    id: 'closeProfitByTrade',
    label: '平仓盈亏(逐笔)',
    accessorKey: 'closeProfitByTrade',
    size: 100,
    minSize: 80,
    meta: right,
    cell: ({ row }) => <AmountCell value={row.original.closeProfitByTrade} signed />,
  },
  {
    id: 'closeProfit',
    label: '平仓盈亏',
    accessorKey: 'closeProfit',
    size: 88,
    minSize: 72,
    meta: right,
    cell: ({ row }) => <AmountCell value={row.original.closeProfit} signed />,
  },
  {
    id: 'orderTime',
    label: '报单时间',
    size: 68,
    minSize: 56,
    meta: right,
    // Sorts by the place in the trading day, while the cell shows the time as text.
    accessorFn: ({ orderTime }) => timeOf(orderTime),
    cell: ({ row }) => row.original.orderTime,
  },
  {
    id: 'tradeTime',
    label: '成交时间',
    size: 68,
    minSize: 56,
    meta: right,
    accessorFn: ({ tradeTime }) => timeOf(tradeTime),
    cell: ({ row }) => row.original.tradeTime,
  },
  { id: 'exchange', label: '交易所', accessorKey: 'exchangeId', size: 56, minSize: 48, meta: center },
];

/**
 * Must be the id of a column above: pinning, the fixed visible ids and the helpers all refer to
 * it.
 */
export const TRADES_FIXED_LEFT_COLUMN_ID = 'tradeId';
export const TRADES_FIXED_VISIBLE_IDS: readonly string[] = [TRADES_FIXED_LEFT_COLUMN_ID];
export const TRADES_CUSTOMIZE_COLUMN_ITEMS = listColumnItems(tradesColumns);

/**
 * The default order is taken from the column items, so there is no second list of ids to keep in
 * step.
 */
export const tradesColumnHelpers = createColumnConfigHelpers({
  defaultOrder: TRADES_CUSTOMIZE_COLUMN_ITEMS.map(({ id }) => id),
  fixedLeftId: TRADES_FIXED_LEFT_COLUMN_ID,
});
