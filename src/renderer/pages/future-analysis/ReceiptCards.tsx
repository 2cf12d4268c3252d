/*
 * Shows the warehouse receipts in two cards, one comparing the years by season and one with the
 * whole history. Each card appears only if the data has something for it, so an empty record
 * leaves the page without either.
 */
import { useMemo } from 'react';
import { NEAR_VIEW } from '@/components/charts/near-view-task';
import {
  extractWarehouseReceiptAvailableYears,
  hasWarehouseReceiptHistoryData,
  hasWarehouseReceiptSeasonalData,
  type WarehouseReceiptRecord,
} from '../../shared/market-parts/warehouse-receipt/receipt-record';
import { MAX_ACTIVE_WAREHOUSE_RECEIPT_YEARS } from '../../shared/market-parts/warehouse-receipt/receipt-years';
import { buildSeasonalChartConfig } from '../../shared/market-parts/warehouse-receipt/seasonal-chart';
import { WarehouseReceiptSeasonalChart } from '../../shared/market-parts/warehouse-receipt/WarehouseReceiptSeasonalChart';
import { AnalysisCard } from './AnalysisCard';
import { WarehouseReceiptHistoryChart } from './receipts/WarehouseReceiptHistoryChart';

/** What lies in the warehouses; nothing for products without any. */
export function ReceiptCards({ data }: { data: WarehouseReceiptRecord }) {
  // Worked out before the checks below, since a hook has to run on every render, and kept until
  // the data changes.
  const seasonal = useMemo(() => {
    // The years have to come newest first: the first one is taken as the latest, and the
    // preselected ones are cut from the front.
    const years = extractWarehouseReceiptAvailableYears(data);
    return {
      years,
      latestYear: years[0],
      chartConfig: buildSeasonalChartConfig(years),
      defaultSelectedYears: years.slice(0, MAX_ACTIVE_WAREHOUSE_RECEIPT_YEARS),
    };
  }, [data]);
  return (
    <>
      {hasWarehouseReceiptSeasonalData(data) && (
        <AnalysisCard title="仓单季节图">
          <WarehouseReceiptSeasonalChart data={data} {...seasonal} showYearKey drawWithin={NEAR_VIEW} />
        </AnalysisCard>
      )}
      {hasWarehouseReceiptHistoryData(data) && (
        <AnalysisCard title="仓单历史走势图">
          <WarehouseReceiptHistoryChart data={data} />
        </AnalysisCard>
      )}
    </>
  );
}
