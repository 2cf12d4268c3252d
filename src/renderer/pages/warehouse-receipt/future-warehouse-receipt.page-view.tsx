import { useQuery } from '@tanstack/react-query';
import { useCallback, useMemo } from 'react';
import { FailedRefreshNotice } from '@/components/query-state/FailedRefreshNotice';
import { LoadFailed } from '@/components/query-state/LoadFailed';
import { Loading } from '@/components/query-state/Loading';
import { marketQueries } from '@/http/market/market-queries';
import { useNavigation } from '../../ground/navigation/navigation';
import { useWatchedProducts } from '../../shared/market-parts/filters/use-watched-products';
import { OverviewContent } from '../../shared/market-parts/overview/OverviewContent';
import { passesOverviewFilters } from '../../shared/market-parts/overview/overview-filter';
import {
  getAllWarehouseReceiptYears,
  resolveActiveWarehouseReceiptYears,
} from '../../shared/market-parts/warehouse-receipt/receipt-years';
import { buildSeasonalChartConfig } from '../../shared/market-parts/warehouse-receipt/seasonal-chart';
import { useFutureProductProfiles, useProductProfilesQuery } from '../../shared/products/product-runtime';
import { profilesByUnderlying } from '../../shared/products/profiles-by-underlying';
import futureAnalysis from '../future-analysis/future-analysis.page';
import { buildWarehouseReceiptRenderableData } from './receipt-products';
import { useFutureWarehouseReceiptSettings } from './settings';
import { WarehouseReceiptChartCard } from './WarehouseReceiptChartCard';
import { WarehouseReceiptPageToolbar } from './WarehouseReceiptPageToolbar';

const ALL_WAREHOUSE_YEARS = getAllWarehouseReceiptYears();
/** A year keeps its colour on all cards, whichever are shown. */
const chartConfig = buildSeasonalChartConfig(ALL_WAREHOUSE_YEARS);

export default function FutureWarehouseReceiptTarvikPage() {
  const settings = useFutureWarehouseReceiptSettings();
  const { selectedYears } = settings;
  const receipts = useQuery(marketQueries.warehouseSeasonalHistory(selectedYears));
  const options = useProductProfilesQuery();
  const futures = useFutureProductProfiles();
  const watched = useWatchedProducts();
  const { push } = useNavigation();
  const open = useCallback(
    (code: string) => push(`${futureAnalysis.path}/${encodeURIComponent(code)}`),
    [push],
  );

  const profiles = useMemo(
    () => profilesByUnderlying(futures.data ?? [], options.data ?? []),
    [futures.data, options.data],
  );
  const entries = useMemo(
    () => receipts.data && buildWarehouseReceiptRenderableData(receipts.data, profiles).renderableEntries,
    [receipts.data, profiles],
  );
  const shownYears = useMemo(
    () => resolveActiveWarehouseReceiptYears(ALL_WAREHOUSE_YEARS, selectedYears),
    [selectedYears],
  );

  if (options.isPending || futures.isPending) return <Loading text="加载仓单总览" className="h-full" />;
  if (!entries) {
    return receipts.error ? (
      <LoadFailed title="仓单加载失败" error={receipts.error} onRetry={receipts.refetch} className="h-full" />
    ) : (
      <Loading text="加载中..." className="h-full" />
    );
  }
  const passing = entries.filter(([productUnd]) =>
    passesOverviewFilters(settings, watched, profiles.get(productUnd) ?? { ...UNKNOWN, productUnd }),
  );
  return (
    <main className="@container">
      <WarehouseReceiptPageToolbar
        products={entries.flatMap(([code]) => profiles.get(code) ?? [])}
        settings={settings}
        years={ALL_WAREHOUSE_YEARS}
        chartConfig={chartConfig}
      />
      {receipts.isRefetchError && (
        <FailedRefreshNotice since={receipts.dataUpdatedAt} onRetry={receipts.refetch} />
      )}
      <OverviewContent
        activeTab={settings.activeTab}
        total={entries.length}
        isEmpty={passing.length === 0}
        emptyText="暂无仓单数据"
      >
        <div className="grid gap-2.5 p-3 @2xl:grid-cols-2 @7xl:grid-cols-4">
          {passing.map(([code, record]) => (
            <WarehouseReceiptChartCard
              key={code}
              code={code}
              name={profiles.get(code)?.productAlias || code}
              data={record}
              years={shownYears}
              latestYear={ALL_WAREHOUSE_YEARS[0]}
              chartConfig={chartConfig}
              onOpen={open}
            />
          ))}
        </div>
      </OverviewContent>
    </main>
  );
}

const UNKNOWN = { sector: '', exchange: '', hasNightTrading: false };
