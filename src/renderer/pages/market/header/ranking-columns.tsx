import type { ReactNode } from 'react';
import { ActionTip } from '@/components/values/ActionTip';
import { WarningTips } from '@/components/values/WarningTips';
import { formatNumber, toFiniteNumberOrNull } from '@/shared-core/format/numbers';
import { getColorByParsedNumberSign } from '@/shared-core/format/sign-colors';
import { ChangePercentBadge } from '../../../ground/figures/ChangePercentBadge';
import { LineSvg } from '../../../ground/figures/sparkline/LineSvg';
import { SectorIcon } from '../../../ground/icons/SectorIcon';
import { TooltipContents } from '../../../ground/shortcuts/help-texts';
import type { MarketField, MarketRow } from '../data/live-market';
import { usePreviewSeries } from '../data/PreviewSeries';
import { RealtimeField, useRealtimeField } from '../data/RealtimeField';
import type { BaseTableColumn } from './BaseTable';

type Column = BaseTableColumn<MarketRow>;

const CENTERED = { headerClassName: 'text-center', cellClassName: 'text-center' };

const withHelp = (label: string, tip: string) => (
  <ActionTip trigger={label} content={TooltipContents[tip]} isMobile={false} showIcon={false} />
);

const colored = (text: string) => <span style={{ color: getColorByParsedNumberSign(text) }}>{text}</span>;

function liveColumn(
  field: MarketField,
  header: ReactNode,
  colSpanClass: string,
  draw: (value: number) => ReactNode,
): Column {
  return {
    key: field,
    header,
    colSpanClass,
    ...CENTERED,
    render: (row) => (
      <RealtimeField
        product={row.product}
        field={field}
        fallback={row[field]}
        format={(value) => {
          const number = toFiniteNumberOrNull(value);
          return number === null ? <WarningTips /> : draw(number);
        }}
      />
    ),
  };
}

function ProductCell({ record, onOpenChart }: { record: MarketRow; onOpenChart: (row: MarketRow) => void }) {
  return (
    <button
      type="button"
      title={`${record.product_alias} ${record.prodUnd}`}
      onClick={(event) => {
        event.stopPropagation();
        onOpenChart(record);
      }}
      className="flex w-full min-w-0 items-center gap-1.5 text-left"
    >
      <SectorIcon sector={record.sector} size={16} alt="" />
      <span className="truncate">{record.product_alias}</span>
    </button>
  );
}

function PreviewLine({ row }: { row: MarketRow }) {
  const { prices, volatilities } = usePreviewSeries(row);
  const change = useRealtimeField(row.product, 'ctn', row.ctn);
  return (
    <LineSvg
      data={prices}
      indicatorData={volatilities}
      width={75}
      height={17}
      showTime={false}
      lineColor={getColorByParsedNumberSign(change)}
      indicatorColor="var(--zent-purple)"
    />
  );
}

export const nameColumn = (onOpenChart: (row: MarketRow) => void): Column => ({
  key: 'product_alias',
  header: '名称',
  colSpanClass: 'col-span-4',
  render: (row) => <ProductCell record={row} onOpenChart={onOpenChart} />,
});

/** A new month has no past in which its volatility could be the lowest. */
const percentileText = ({ atmv_percentile: percentile }: MarketRow) =>
  percentile == null ? '--' : `${formatNumber(percentile, 0)}%`;

/** The percentile shows as the tip of the change. */
const VolatilityChange = ({ row }: { row: MarketRow }) => (
  <ActionTip
    showIcon={false}
    content={`当前隐波百分位: ${percentileText(row)}`}
    trigger={
      <RealtimeField
        product={row.product}
        field="atmv_1dchg"
        fallback={row.atmv_1dchg}
        format={(value) => colored(formatNumber(value, 2, 2))}
      />
    }
  />
);

export const VOLATILITY_COLUMNS: readonly Column[] = [
  liveColumn('ctn', withHelp('涨幅%', 'underlying_ctn'), 'col-span-3', (value) => (
    <ChangePercentBadge value={value * 100} />
  )),
  {
    key: 'atmv_1dchg',
    header: '隐波变化',
    colSpanClass: 'col-span-3',
    ...CENTERED,
    render: (row) => <VolatilityChange row={row} />,
  },
  {
    key: 'chart',
    header: '分时预览',
    colSpanClass: 'col-span-2',
    ...CENTERED,
    render: (row) => <PreviewLine row={row} />,
  },
];

const plain = (value: number) => formatNumber(value, 2, 2);

export const PREMIUM_COLUMNS: readonly Column[] = [
  liveColumn('atmv_current', withHelp('隐波', 'atmv_current'), 'col-span-3', plain),
  liveColumn('rv22', withHelp('实波', 'rv22'), 'col-span-3', plain),
  liveColumn('carry', withHelp('溢价', 'carry'), 'col-span-2', (value) => colored(formatNumber(value, 2, 2))),
];
