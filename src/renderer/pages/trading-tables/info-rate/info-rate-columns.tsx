import { createColumnConfigHelpers } from '@/components/column-config/column-config';
import type { DataTableColumn } from '@/components/data-table/table-model';
import type { InfoRateStats } from '@/ctp-trading/records/info-rate';

export type InfoRateRow = InfoRateStats & {
  readonly investorAccount: string;
  readonly investorName: string;
  readonly exchangeId: string;
  readonly productId: string;
};

export const OTR_HIGH = 0.8;
export const OTR_MEDIUM = 0.5;

/** How urgent a ratio is, as the look of its text. */
export function otrStyle(value: number): { color: string; fontWeight: number } {
  if (value >= OTR_HIGH) return { color: 'var(--zent-red)', fontWeight: 600 };
  if (value >= OTR_MEDIUM) return { color: 'var(--warning)', fontWeight: 600 };
  return { color: 'var(--zent-green)', fontWeight: 400 };
}

const center = { align: 'center' } as const;
const right = { align: 'right' } as const;

type TextKey = 'investorAccount' | 'investorName' | 'exchangeId' | 'productId';
const text = (accessorKey: TextKey): Pick<DataTableColumn<InfoRateRow>, 'accessorKey' | 'cell'> => ({
  accessorKey,
  cell: ({ row }) => row.original[accessorKey] || '-',
});
const ratio = (
  accessorKey: 'otr' | 'cancelOrderRatio',
): Pick<DataTableColumn<InfoRateRow>, 'accessorKey' | 'cell'> => ({
  accessorKey,
  cell: ({ row }) => {
    const value = row.original[accessorKey];
    return <span style={otrStyle(value)}>{value.toFixed(2)}</span>;
  },
});

export const infoRateColumns: readonly (DataTableColumn<InfoRateRow> & { id: string; header: string })[] = [
  {
    id: 'status',
    header: '状态',
    accessorFn: () => '正常',
    cell: () => <span className="text-zent-green">正常</span>,
    size: 56,
    minSize: 48,
    meta: center,
  },
  { id: 'investorAccount', header: '投资者账号', ...text('investorAccount'), size: 112, minSize: 80 },
  { id: 'investorName', header: '投资者', ...text('investorName'), size: 80, minSize: 64 },
  { id: 'exchange', header: '交易所', ...text('exchangeId'), size: 72, minSize: 56, meta: center },
  { id: 'product', header: '品种', ...text('productId'), size: 60, minSize: 48, meta: center },
  {
    id: 'instrumentId',
    header: '合约代码',
    accessorKey: 'instrumentId',
    cell: ({ row }) => <span className="font-medium">{row.original.instrumentId}</span>,
    size: 120,
    minSize: 80,
  },
  { id: 'infoCount', header: '信息量', accessorKey: 'infoCount', size: 72, minSize: 56, meta: right },
  { id: 'orderCount', header: '委托笔数', accessorKey: 'orderCount', size: 80, minSize: 64, meta: right },
  { id: 'cancelCount', header: '撤单笔数', accessorKey: 'cancelCount', size: 80, minSize: 64, meta: right },
  { id: 'tradeCount', header: '成交笔数', accessorKey: 'tradeCount', size: 80, minSize: 64, meta: right },
  { id: 'otr', header: 'OTR', ...ratio('otr'), size: 64, minSize: 48, meta: right },
  {
    id: 'cancelOrderRatio',
    header: '委托报撤比',
    ...ratio('cancelOrderRatio'),
    size: 96,
    minSize: 72,
    meta: right,
  },
];

export const INFORATE_FIXED_LEFT_COLUMN_ID = 'status';
export const INFORATE_CUSTOMIZE_COLUMN_ITEMS = infoRateColumns.map(({ id, header }) => ({
  id,
  label: header,
}));
export const DEFAULT_INFORATE_COLUMN_ORDER: readonly string[] = infoRateColumns.map(({ id }) => id);
export const INFORATE_FIXED_VISIBLE_IDS: readonly string[] = [INFORATE_FIXED_LEFT_COLUMN_ID];

export const infoRateColumnHelpers = createColumnConfigHelpers({
  defaultOrder: DEFAULT_INFORATE_COLUMN_ORDER,
  // The same in every row, or told by the contract: they would push the counts out of sight.
  defaultHiddenColumnIds: ['investorAccount', 'investorName', 'exchange', 'product'],
  fixedLeftId: INFORATE_FIXED_LEFT_COLUMN_ID,
});
export const { getColumnOrder: getInfoRateColumnOrder, getHiddenColumnIds: getInfoRateHiddenColumnIds } =
  infoRateColumnHelpers;
