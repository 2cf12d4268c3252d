import { memo, useMemo } from 'react';
import { NEAR_VIEW } from '@/components/charts/near-view-task';
import type { WarehouseReceiptRecord } from '../../shared/market-parts/warehouse-receipt/receipt-record';
import type { SeasonalChartConfig } from '../../shared/market-parts/warehouse-receipt/seasonal-chart';
import { WarehouseReceiptSeasonalChart } from '../../shared/market-parts/warehouse-receipt/WarehouseReceiptSeasonalChart';

interface Props {
  code: string;
  name: string;
  data: WarehouseReceiptRecord;
  years: readonly number[];
  latestYear: number | undefined;
  chartConfig: SeasonalChartConfig;
  onOpen: (code: string) => void;
}

/** A product's receipts over the year; its name leads to all about its futures. */
export const WarehouseReceiptChartCard = memo(function WarehouseReceiptChartCard(props: Props) {
  const { code, name, data, years, onOpen, ...chart } = props;
  const ownYears = useMemo(() => years.filter((year) => data[`year${year}`]), [years, data]);
  return (
    <article className="flex min-w-0 flex-col rounded-lg border bg-card p-2.5">
      <h2 className="min-w-0">
        <button
          type="button"
          title="查看期货分析"
          className="flex max-w-full items-baseline gap-1.5 rounded-sm hover:text-primary-ink"
          onClick={() => onOpen(code)}
        >
          <span className="truncate font-semibold underline underline-offset-4">{name}</span>
          <span className="shrink-0 text-2xs text-muted-foreground">( {code} )</span>
        </button>
      </h2>
      <div className="h-62.5">
        <WarehouseReceiptSeasonalChart
          data={data}
          years={ownYears}
          {...chart}
          showYearKey
          drawWithin={NEAR_VIEW}
        />
      </div>
    </article>
  );
});
