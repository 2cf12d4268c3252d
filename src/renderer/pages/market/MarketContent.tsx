import { lazy, Suspense, useMemo } from 'react';
import { ColumnToggler } from '@/components/column-config/ColumnToggler';
import type { ColumnConfigEntry } from '@/components/column-config/column-list';
import { Loading } from '@/components/query-state/Loading';
import type { FilterOption } from '@/shared-core/products/filter-options';
import { ExportMenu } from '../../shared/market-parts/export/ExportMenu';
import { NO_PRODUCT_PASSES } from '../../shared/market-parts/filters/market-filter';
import { PinnedProduct } from '../../shared/market-parts/filters/PinnedProduct';
import { useWatchlist } from '../../shared/watchlist/account-watchlist';
import { AfterPaint } from './AfterPaint';
import { filterMarketDataByName } from './data/filter-rows';
import type { MarketRow } from './data/live-market';
import { useMetricFilteredData } from './data/use-metric-filtered-data';
import { MarketMetricFilterControls } from './filters/MarketMetricFilterControls';
import { MarketHeaderDesktop } from './header/MarketHeaderDesktop';
import { tarvikLocalCache } from './table/cache-manager';
import { useMarketColumnSettings } from './table/column-settings';
import { MarketTableDesktop } from './table/MarketTableDesktop';
import { MarketContentToolbar } from './toolbar/MarketContentToolbar';
import { MarketProductFilterBar } from './toolbar/MarketProductFilterBar';
import { useMarketExport } from './toolbar/market-export';
import { buildMarketNameFilterOptions } from './toolbar/name-filter';
import { PANORAMA_ID, useContentView, useOpenPanorama } from './use-content-view';
import type { ShownSettings } from './use-shown-settings';
import { useMarketTableActions } from './use-table-ui';

/** The chart library is large: it comes with the first look at the panorama. */
const MarketPanorama = lazy(() => import('./panorama/MarketPanorama'));

interface Props extends ShownSettings {
  /** What the tabs above let pass. */
  filteredData: readonly MarketRow[];
  /** Whether there is anything else. */
  hasRows: boolean;
  sectorOptions: readonly FilterOption[];
}

/** The market's figures: a summary, and below it the table or the panorama, which their own filters narrow further. */
export function MarketContent({ pinned, unpin, settings, filteredData, hasRows, sectorOptions }: Props) {
  const { contentView, changeContentView } = useContentView();
  const openPanorama = useOpenPanorama(contentView, changeContentView);
  const ui = useMarketTableActions(useWatchlist());

  const nameFilterOptions = useMemo(() => {
    const sectors = new Map(sectorOptions.map(({ value, label }) => [value, label]));
    return buildMarketNameFilterOptions(filteredData, sectors);
  }, [filteredData, sectorOptions]);
  const named = useMemo(
    () =>
      pinned
        ? filteredData.filter(({ prodUnd }) => prodUnd === pinned)
        : filterMarketDataByName(filteredData, settings.nameFilters),
    [filteredData, pinned, settings.nameFilters],
  );
  const tableRows = useMetricFilteredData(named, {
    metricFilters: settings.metricFilters,
    skipRemainingDays: settings.calendarDate !== null,
  });
  const columns = useMarketColumnSettings(tarvikLocalCache);
  const saveColumns = (next: ColumnConfigEntry[]) => {
    columns.saveColumnConfig(next);
    // An order that no column shows could neither be understood nor changed.
    if (next.some(({ key, visible }) => !visible && key === settings.sorting?.field))
      settings.setSorting(null);
  };
  const { exportMarketData, isExporting } = useMarketExport(tableRows, settings.sorting, ui.priceDecimals);

  return (
    <>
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
        productSlot={
          pinned ? (
            <PinnedProduct productUnd={pinned} onUnpin={unpin} />
          ) : (
            <MarketProductFilterBar
              options={nameFilterOptions}
              selectedValues={settings.nameFilters}
              onValuesChange={settings.setNameFilters}
            />
          )
        }
        contentView={contentView}
        onContentViewChange={(view) => (view === 'panorama' ? openPanorama() : changeContentView(view))}
        metricFilterSlot={
          <MarketMetricFilterControls value={settings.metricFilters} onApply={settings.setMetricFilters} />
        }
        columnConfigSlot={
          contentView === 'table' && (
            <ColumnToggler
              columns={columns.columnConfig}
              onSave={saveColumns}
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
            emptyTitle={hasRows ? NO_PRODUCT_PASSES : undefined}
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
    </>
  );
}
