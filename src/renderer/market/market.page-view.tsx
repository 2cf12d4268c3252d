/*
 * Renders the market page by narrowing one list in steps: the market data hook gives filteredData,
 * the name filter makes named from it, and the metric filter makes tableRows, which the table, the
 * panorama and the export share. The settings store drives the filters, and its setters go
 * straight to the controls, so a change there renders the page again. A failed first load replaces
 * the content, while a failed later one leaves the old figures in place under a notice. The filter
 * tabs stay usable in both cases.
 */
import { lazy, Suspense, useEffect, useMemo } from 'react';
import { useShallow } from 'zustand/react/shallow';
import { ColumnToggler } from '@/components/column-config/ColumnToggler';
import { Loading } from '@/components/query-state/Loading';
import { DefaultErrorFallback } from '@/components/query-state/QueryStateBoundary';
import { ExportMenu } from '../market-parts/export/ExportMenu';
import { MarketFilterTabs } from '../market-parts/filters/MarketFilterTabs';
import { useProductMarketFilterTabs } from '../market-parts/filters/use-product-market-filter-tabs';
import { FailedRefreshNotice } from '../market-parts/refresh/FailedRefreshNotice';
import { useProductProfiles } from '../products/product-runtime';
import { useWatchlist } from '../watchlist/account-watchlist';
import { setWatchlistPageSelect } from '../watchlist/page-select';
import { AfterPaint } from './AfterPaint';
import { filterMarketDataByName } from './data/filter-rows';
import { lastMarketRecordAt } from './data/live-market';
import { PreviewSeries } from './data/PreviewSeries';
import { useTarvikMarketData } from './data/use-market-data';
import { useMetricFilteredData } from './data/use-metric-filtered-data';
import { MarketMetricFilterControls } from './filters/MarketMetricFilterControls';
import { MarketHeaderDesktop } from './header/MarketHeaderDesktop';
import { useMarketSettings } from './settings';
import { useMarketColumnSettings } from './table/column-settings';
import { MarketTableDesktop } from './table/MarketTableDesktop';
import { tarvikLocalCache } from './table/ttl-cache';
import { MarketContentToolbar } from './toolbar/MarketContentToolbar';
import { MarketDataToggles } from './toolbar/MarketDataToggles';
import { useMarketExport } from './toolbar/market-export';
import { buildMarketNameFilterOptions } from './toolbar/name-filter';
import { PANORAMA_ID, useContentView, useOpenPanorama } from './use-content-view';
import { useMarketTableActions } from './use-table-ui';

/** The chart library is large: it comes with the first look at the panorama. */
const MarketPanorama = lazy(() => import('./panorama/MarketPanorama'));

/** A click in the watchlist narrows this page to the product. */
function useWatchlistSelection(): void {
  const profiles = useProductProfiles();
  const showOnly = useMarketSettings((settings) => settings.showOnly);
  // The watchlist holds one handler for the page. The cleanup clears it when the page goes, and
  // when profiles or showOnly change, the old handler is taken out before the new one is set.
  useEffect(() => {
    setWatchlistPageSelect((symbol) => {
      // Only the part before the first colon counts: "ab:2401" gives "ab". A symbol with nothing
      // there is ignored, so the present filter stays.
      const product = symbol.split(':', 1)[0]?.trim();
      if (!product) return;
      // The filter is set by alias; a product whose profile is not loaded, or has an empty alias,
      // falls back to its own code.
      showOnly(profiles.find(({ productUnd }) => productUnd === product)?.productAlias || product);
    });
    return () => setWatchlistPageSelect(null);
  }, [profiles, showOnly]);
}

export default function MarketPage() {
  // The whole state is selected, so a change of any setting renders the page anew.
  const settings = useMarketSettings(useShallow((state) => state));
  const watchlist = useWatchlist();
  const { list, rows, filteredData } = useTarvikMarketData(watchlist.items);
  const tabs = useProductMarketFilterTabs(settings);
  const { contentView, changeContentView } = useContentView();
  const openPanorama = useOpenPanorama(contentView, changeContentView);
  const ui = useMarketTableActions(watchlist);
  useWatchlistSelection();

  const { sectorOptions } = tabs;
  // Built from the rows before the name filter. Taken from named instead, the options would shrink
  // to the names already chosen, and no other could be added.
  const nameFilterOptions = useMemo(() => {
    const sectors = new Map(sectorOptions.map(({ value, label }) => [value, label]));
    return buildMarketNameFilterOptions(filteredData, sectors);
  }, [filteredData, sectorOptions]);
  // Memoised so that the metric filter below gets the same array until the rows or the chosen
  // names change.
  const named = useMemo(
    () => filterMarketDataByName(filteredData, settings.nameFilters),
    [filteredData, settings.nameFilters],
  );
  // With a calendar date chosen, the metric filter is told to skip the remaining days.
  const tableRows = useMetricFilteredData(named, {
    metricFilters: settings.metricFilters,
    skipRemainingDays: settings.calendarDate !== null,
  });
  const columns = useMarketColumnSettings(tarvikLocalCache);
  // The export takes the rows after all filters, so the file matches what the table was given.
  const { exportMarketData, isExporting } = useMarketExport(tableRows, ui.priceDecimals);

  // Chips that would lead to an empty table are left out.
  const offered = useMemo(
    () => ({
      sectors: new Set(rows?.map(({ sector }) => sector)),
      exchanges: new Set(rows?.map(({ exchange }) => exchange)),
    }),
    [rows],
  );

  // This return must stay below the hooks: React needs them called in the same order at each
  // render, whether the list is loading or not.
  if (list.isLoading) return <Loading text="加载市场数据" className="h-full" />;

  const isWatchlistTab = settings.activeTab === 'watchlist';
  // Called as a plain function, not rendered as a component. A component defined in here would be
  // a new type at each render, and React would mount its whole subtree again.
  const content = () => {
    // Only a list that never came ends here. If data from an earlier load is at hand, the error
    // shows as the notice above the content.
    if (!list.data) return <Failure error={list.error} retry={list.refetch} />;
    // The watchlist's own state matters on its tab alone; a slow or failed watchlist does not hold
    // up the other tabs.
    if (isWatchlistTab && watchlist.isLoading) return <Loading text="加载自选" />;
    if (isWatchlistTab && watchlist.error)
      return <Failure error={watchlist.error} retry={watchlist.refetch} />;
    // The provider wraps the header and the table or panorama alike, so they read the same preview
    // lines.
    return (
      <PreviewSeries rows={rows}>
        <div className="min-h-50">
          <AfterPaint>
            <MarketHeaderDesktop
              filteredData={filteredData}
              tableRows={tableRows}
              onOpenChart={ui.onOpenChart}
              onOpenPanorama={openPanorama}
              isPanoramaView={contentView === 'panorama'}
            />
          </AfterPaint>
        </div>
        <MarketContentToolbar
          nameFilterOptions={nameFilterOptions}
          nameFilters={settings.nameFilters}
          onNameFiltersChange={settings.setNameFilters}
          contentView={contentView}
          onContentViewChange={changeContentView}
          metricFilterSlot={
            <MarketMetricFilterControls value={settings.metricFilters} onApply={settings.setMetricFilters} />
          }
          columnConfigSlot={
            contentView === 'table' && (
              <ColumnToggler
                columns={columns.columnConfig}
                onSave={columns.saveColumnConfig}
                getDefaultColumns={columns.getDefaultColumnConfig}
                triggerVariant="outline"
              />
            )
          }
          exportSlot={
            <ExportMenu
              onExport={(format) => void exportMarketData(format)}
              isExporting={isExporting}
              disabled={tableRows.length === 0}
            />
          }
        />
        <AfterPaint>
          {contentView === 'table' ? (
            <MarketTableDesktop
              dataSource={tableRows}
              sorting={settings.sorting}
              onSortingChange={settings.setSorting}
              columnConfig={columns.columnConfig}
              emptyTitle={rows?.length ? '没有符合筛选条件的品种' : undefined}
              ui={ui}
            />
          ) : (
            <div id={PANORAMA_ID} className="h-[min(90vh,960px)]">
              <Suspense fallback={<Loading />}>
                <MarketPanorama data={tableRows} />
              </Suspense>
            </div>
          )}
        </AfterPaint>
      </PreviewSeries>
    );
  };

  // The empty value stands for no restriction and is offered in any case. Before rows arrive both
  // offered sets are empty, so it is the only chip that passes. The notice dates the figures by
  // the later of the last list and the last live record.
  return (
    <main className="flex flex-col gap-2.5 p-3">
      <MarketFilterTabs
        {...tabs}
        sectorOptionFilter={({ value }) => value === '' || offered.sectors.has(value)}
        exchangeOptionFilter={({ value }) => value === '' || offered.exchanges.has(value)}
        rightSlot={
          <MarketDataToggles
            nightTradingOnly={settings.nightTradingOnly}
            onNightTradingChange={settings.setNightTradingOnly}
            showOverseas={settings.showOverseas}
            onShowOverseasChange={settings.setShowOverseas}
          />
        }
      />
      {list.data && list.isError && (
        <FailedRefreshNotice
          className="m-0"
          text="行情更新失败，下面的数字"
          since={Math.max(list.dataUpdatedAt, lastMarketRecordAt())}
          onRetry={list.refetch}
        />
      )}
      {content()}
    </main>
  );
}

/**
 * Stands in for the content when a query has nothing to show; the promise of the retry is dropped,
 * as the query reports its outcome itself.
 */
const Failure = ({ error, retry }: { error: unknown; retry: () => unknown }) => (
  <div className="flex items-center justify-center py-16">
    <DefaultErrorFallback error={error} retry={() => void retry()} />
  </div>
);
