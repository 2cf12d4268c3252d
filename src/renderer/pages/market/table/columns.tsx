import type { ReactNode } from 'react';
import type { DataTableColumn } from '@/components/data-table/table-model';
import { ActionTip } from '@/components/values/ActionTip';
import { compareChinese } from '@/shared-core/products/product-order';
import { RemainingTime } from '../../../ground/figures/RemainingTime';
import { TooltipContents } from '../../../ground/shortcuts/help-texts';
import type { MarketField, MarketRow } from '../data/live-market';
import {
  drawChange,
  drawGauge,
  drawNumber,
  drawPercentile,
  drawPremium,
  drawSigned,
  drawSkew,
  drawSpeed,
  LiveNumberCell,
  PriceCell,
} from './number-cells';
import { ChartPreviewCell, ProductAliasCell, WatchStarCell } from './product-cells';

type Column = DataTableColumn<MarketRow>;

const withHelp = (label: string, tip: string) => (
  <span className="[&_svg]:size-3">
    <ActionTip trigger={label} content={TooltipContents[tip]} />
  </span>
);

function liveColumn(
  field: MarketField,
  label: string,
  width: Pick<Column, 'size' | 'minSize'>,
  draw: (value: number, row: MarketRow) => ReactNode,
  tip?: string,
): Column {
  return {
    id: field,
    accessorKey: field,
    label,
    header: tip ? withHelp(label, tip) : label,
    ...width,
    sortFn: 'basic',
    meta: { align: 'center' },
    cell: ({ row: { original } }) => (
      <LiveNumberCell row={original} field={field} draw={(value) => draw(value, original)} />
    ),
  };
}

export const MARKET_TABLE_PINNING = { left: ['watch', 'product_alias'] };

export const DESKTOP_COLUMNS: readonly Column[] = [
  {
    id: 'watch',
    label: '自选',
    header: '',
    size: 36,
    enableSorting: false,
    meta: { align: 'center' },
    cell: ({ row }) => <WatchStarCell record={row.original} />,
  },
  {
    id: 'product_alias',
    accessorKey: 'product_alias',
    label: '主力合约',
    header: withHelp('主力合约', 'front_month'),
    size: 150,
    sortFn: (a, b, id) => compareChinese(String(a.getValue(id)), String(b.getValue(id))),
    cell: ({ row }) => <ProductAliasCell row={row.original} />,
  },
  {
    ...liveColumn('price', '最新价', { size: 80 }, (value, row) => <PriceCell value={value} row={row} />),
    meta: { align: 'right' },
  },
  liveColumn('ctn', '标的涨幅%', { minSize: 120 }, drawChange, 'underlying_ctn'),
  {
    id: 'expiry_date',
    accessorKey: 'expiry_date_num',
    label: '剩余时间',
    minSize: 90,
    sortFn: 'basic',
    meta: { align: 'center' },
    cell: ({ row: { original } }) =>
      original.expiry_date ? (
        <span title={original.expiry_date}>
          <RemainingTime expiry={original.expiry_date} />
        </span>
      ) : (
        '--'
      ),
  },
  liveColumn('atmv_current', '平值隐波', { minSize: 110 }, drawNumber, 'atmv_current'),
  liveColumn('atmv_1dchg', '隐波变化', { minSize: 90 }, drawSigned),
  liveColumn('valphaT', '隐波涨速', { minSize: 110 }, drawSpeed, 'valphaT'),
  liveColumn('rv22', '实波', { minSize: 80 }, drawNumber, 'rv22'),
  liveColumn('carry', '溢价', { minSize: 90 }, drawPremium, 'carry'),
  liveColumn('skew_current', '偏度', { minSize: 110 }, drawSkew, 'skew_current'),
  liveColumn('atmv_percentile', '隐波百分位', { minSize: 120 }, drawPercentile, 'atmv_percentile'),
  liveColumn('skew_percentile', '偏度百分位', { minSize: 120 }, drawGauge, 'skew_percentile'),
  {
    id: 'chart',
    label: '走势预览',
    header: withHelp('走势预览', 'chart_preview'),
    size: 140,
    enableSorting: false,
    cell: ({ row }) => <ChartPreviewCell record={row.original} />,
  },
];
