import { useQuery } from '@tanstack/react-query';
import { useCallback, useMemo } from 'react';
import { FailedRefreshNotice } from '@/components/query-state/FailedRefreshNotice';
import { LoadFailed } from '@/components/query-state/LoadFailed';
import { Loading } from '@/components/query-state/Loading';
import { useLastAnswer } from '@/components/query-state/use-last-answer';
import { marketQueries } from '@/http/market/market-queries';
import { useNavigation } from '../../ground/navigation/navigation';
import { useWatchedProducts } from '../../shared/market-parts/filters/use-watched-products';
import { OverviewContent } from '../../shared/market-parts/overview/OverviewContent';
import { passesOverviewFilters } from '../../shared/market-parts/overview/overview-filter';
import {
  getAllWarehouseReceiptYears,
  getDefaultActiveWarehouseReceiptYears,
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
import { YearPicker } from './YearPicker';

/** All years, and those that are laid over one another, also when another one has begun since the last look. */
function useYears(chosen: readonly number[] | null) {
  const [latest] = getAllWarehouseReceiptYears();
  return useMemo(() => {
    const years = getAllWarehouseReceiptYears(latest);
    const selectedYears = chosen ?? getDefaultActiveWarehouseReceiptYears(latest);
    return {
      latest,
      years,
      selectedYears,
      shownYears: resolveActiveWarehouseReceiptYears(years, selectedYears),
      /** A year keeps its colour on all cards, whichever are shown. */
      chartConfig: buildSeasonalChartConfig(years),
    };
  }, [latest, chosen]);
}

export default function FutureWarehouseReceiptTarvikPage() {
  const settings = useFutureWarehouseReceiptSettings();
  const { latest, years, selectedYears, shownYears, chartConfig } = useYears(settings.selectedYears);
  const receipts = useQuery(marketQueries.warehouseSeasonalHistory(selectedYears));
  // With another year the others are asked for, too: they stay when that fails.
  const { data, dataUpdatedAt, isFormer } = useLastAnswer(receipts);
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
    () => data && buildWarehouseReceiptRenderableData(data, profiles).renderableEntries,
    [data, profiles],
  );

  const content = () => {
    if (!entries && receipts.isError) {
      return <LoadFailed title="仓单加载失败" error={receipts.error} onRetry={receipts.refetch} />;
    }
    if (!entries || options.isPending || futures.isPending) {
      return <Loading text="加载仓单总览" className="flex-1" />;
    }
    const passing = entries.filter(([productUnd]) =>
      passesOverviewFilters(settings, watched, profiles.get(productUnd) ?? { ...UNKNOWN, productUnd }),
    );
    return (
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
              latestYear={latest}
              chartConfig={chartConfig}
              onOpen={open}
            />
          ))}
        </div>
      </OverviewContent>
    );
  };
  return (
    <main className="@container flex min-h-full flex-col">
      <WarehouseReceiptPageToolbar
        products={entries?.flatMap(([code]) => profiles.get(code) ?? [])}
        settings={settings}
      >
        <YearPicker
          years={years}
          selectedYears={selectedYears}
          chartConfig={chartConfig}
          onChange={settings.setSelectedYears}
        />
      </WarehouseReceiptPageToolbar>
      {entries && receipts.isError && (
        <FailedRefreshNotice since={dataUpdatedAt} isFormer={isFormer} onRetry={receipts.refetch} />
      )}
      {content()}
    </main>
  );
}

const UNKNOWN = { sector: '', exchange: '', hasNightTrading: false };
