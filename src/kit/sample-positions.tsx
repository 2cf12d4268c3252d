/*
 * Provides sample rows and column definitions for tables of positions. The columns read their
 * fields from a row and share small helpers that turn numbers into text and a sign into a colour
 * class. The group rows are built from the flat rows by index, so the order of that array matters.
 */
import type { DataTableColumn } from '@/components/data-table/table-model';
import { Button } from '@/ui/Button';

/** A row of the tables that show positions. */
export type Position = {
  id: string;
  name: string;
  side: '多' | '空';
  volume: number;
  average: number;
  last?: number;
  profit?: number;
  margin: number;
  /**
   * Its presence marks a group row, which gets no action buttons; the legs are positions
   * themselves.
   */
  legs?: Position[];
};

/**
 * A missing profit counts as 0 and gets no colour: 1400 gives `text-up`, -4650 gives `text-down`,
 * 0 gives an empty string.
 */
const profitClass = ({ profit = 0 }: Position) => (profit > 0 ? 'text-up' : profit < 0 ? 'text-down' : '');
/**
 * Undefined falls through to `--`, while 0 is still formatted. 62.5 becomes `62.50`; with
 * `exceptZero`, 1400 becomes `+1,400.00` but 0 stays `0.00`.
 */
const money = (value: number | undefined, signDisplay: 'auto' | 'exceptZero' = 'auto') =>
  value?.toLocaleString('zh-CN', { signDisplay, minimumFractionDigits: 2 }) ?? '--';

const right = { align: 'right' } as const;
export const COLUMNS: DataTableColumn<Position>[] = [
  {
    id: 'id',
    label: '合约',
    accessorKey: 'id',
    size: 132,
    minSize: 90,
    cell: ({ row }) => <span className="font-semibold">{row.original.id}</span>,
  },
  { id: 'name', label: '名称', accessorKey: 'name', size: 110, minSize: 60 },
  {
    id: 'side',
    label: '方向',
    accessorKey: 'side',
    size: 56,
    minSize: 48,
    meta: { align: 'center', getCellClassName: ({ side }) => (side === '多' ? 'text-up' : 'text-down') },
  },
  { id: 'volume', label: '数量', accessorKey: 'volume', size: 72, minSize: 48, meta: right },
  {
    id: 'average',
    label: '均价',
    accessorKey: 'average',
    size: 90,
    minSize: 60,
    cell: ({ row }) => money(row.original.average),
    meta: { ...right, dividerAfter: true },
  },
  {
    id: 'last',
    label: '最新',
    accessorKey: 'last',
    size: 90,
    minSize: 60,
    cell: ({ row }) => money(row.original.last),
    meta: right,
  },
  {
    id: 'profit',
    label: '浮动盈亏',
    accessorKey: 'profit',
    size: 110,
    minSize: 80,
    cell: ({ row }) => money(row.original.profit, 'exceptZero'),
    meta: { ...right, getCellClassName: profitClass },
  },
  {
    id: 'margin',
    label: '保证金',
    accessorKey: 'margin',
    size: 110,
    minSize: 80,
    cell: ({ row }) => money(row.original.margin),
    meta: right,
  },
  {
    id: 'actions',
    overlay: true,
    // Any `legs` array, even an empty one, makes this `false`, which React renders as nothing.
    cell: ({ row }) =>
      !row.original.legs && (
        <>
          <Button variant="secondary" size="mini">
            平仓
          </Button>
          <Button variant="secondary" size="mini">
            反手
          </Button>
        </>
      ),
  },
];

export const POSITIONS: Position[] = [
  {
    id: 'm2605',
    name: '豆粕',
    side: '多',
    volume: 20,
    average: 3905,
    last: 3912,
    profit: 1400,
    margin: 54_768,
  },
  {
    id: 'm2605-C-3950',
    name: '豆粕 购',
    side: '空',
    volume: 15,
    average: 62.5,
    last: 58,
    profit: 675,
    margin: 41_250,
  },
  {
    id: 'cu2603',
    name: '沪铜',
    side: '多',
    volume: 3,
    average: 78_420,
    last: 78_110,
    profit: -4650,
    margin: 140_598,
  },
  {
    id: 'SR605P5700',
    name: '白糖 沽',
    side: '多',
    volume: 40,
    average: 48.5,
    last: 51,
    profit: 1000,
    margin: 0,
  },
  { id: 'IO2601-C-4600', name: '沪深300 购', side: '空', volume: 2, average: 38.2, margin: 68_420 },
  {
    id: 'i2605',
    name: '铁矿石',
    side: '空',
    volume: 12,
    average: 803.5,
    last: 803.5,
    profit: 0,
    margin: 115_704,
  },
];

/**
 * The first group copies its first leg, then overrides volume with 20 + 15 = 35 and profit with
 * 1400 + 675 = 2075. The second has a single leg, so it overrides neither. The last row has no
 * legs and stands as an ordinary position among the groups.
 */
export const GROUPS: Position[] = [
  { ...POSITIONS[0]!, id: '豆粕 2605', legs: POSITIONS.slice(0, 2), volume: 35, profit: 2075 },
  { ...POSITIONS[3]!, id: '白糖 2605', legs: POSITIONS.slice(3, 4) },
  POSITIONS[2]!,
];
