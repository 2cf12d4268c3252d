/*
 * Shows the volatility of many products as one map of cells, with a toolbar above and floating
 * controls on top. The settings, the pinned product and the response pass through deferred values
 * before the rows are selected from them, so the controls react at once and the map follows. The
 * content is a loading text, a failure or the map, depending on whether both the map's data and
 * the product profiles are there.
 */
import { useQuery } from '@tanstack/react-query';
import { ArrowDownIcon, ArrowUpIcon } from 'lucide-react';
import { useCallback, useDeferredValue, useMemo } from 'react';
import { FailedRefreshNotice } from '@/components/query-state/FailedRefreshNotice';
import { LoadFailed } from '@/components/query-state/LoadFailed';
import { Loading } from '@/components/query-state/Loading';
import { volatilityQueries } from '@/http/volatility/volatility-queries';
import { Button } from '@/ui/Button';
import { teachingDocs } from '../../ground/help/documents/teaching-docs';
import { TeachingMarkdownHelpDrawer } from '../../ground/help/drawer/TeachingMarkdownHelpDrawer';
import { useNavigation } from '../../ground/navigation/navigation';
import { buildLightChartPath } from '../../ground/navigation/page-paths';
import { PinnedProduct } from '../../shared/market-parts/filters/PinnedProduct';
import { usePinnedProduct } from '../../shared/market-parts/filters/use-pinned-product';
import { useWatchedProducts } from '../../shared/market-parts/filters/use-watched-products';
import { OverviewContent } from '../../shared/market-parts/overview/OverviewContent';
import { OverviewToolbar } from '../../shared/market-parts/overview/OverviewToolbar';
import { useOverviewRefresh } from '../../shared/market-parts/overview/use-overview-refresh';
import { useProductProfilesQuery } from '../../shared/products/product-runtime';
import { FloatingControls } from './cloud/FloatingControls';
import { SurfacemapChart } from './cloud/SurfacemapChart';
import { useVolatilityCloudSettings } from './cloud/settings';
import { selectShownProducts } from './cloud/shown-products';
import { useCloudColors } from './cloud/use-cloud-colors';

export default function VolatilityCloudPage() {
  const settings = useVolatilityCloudSettings();
  const pin = usePinnedProduct(settings);
  const map = useQuery(volatilityQueries.surfacemap({ add_overseas: true }));
  const { outdatedSince, onRetry } = useOverviewRefresh({
    interval: 30,
    atAllHours: true,
    // A refetch normally resolves even when it fails; throwing lets the refresh hook learn of the
    // failure.
    refresh: () => map.refetch({ throwOnError: true }),
    query: map,
  });
  const profiles = useProductProfilesQuery();
  const watched = useWatchedProducts();
  const colors = useCloudColors();
  const { push } = useNavigation();
  const openChart = useCallback(
    (productUnd: string, expiry: string) => {
      // There may be no path for a product and expiry, and then the click does nothing.
      const path = buildLightChartPath(productUnd, expiry);
      if (path) push(path);
    },
    [push],
  );

  // Thousands of cells are built between two keystrokes, not before the next one.
  const shown = useDeferredValue(settings);
  const pinned = useDeferredValue(pin.pinned);
  // Deferred like the settings, so that the costly selection of rows also gives way to input when
  // new data arrives.
  const response = useDeferredValue(map.data);
  const rows = useMemo(
    () => response && profiles.data && selectShownProducts(response, profiles.data, shown, watched, pinned),
    [response, profiles.data, shown, watched, pinned],
  );

  // Taken from the deferred settings, so the chart is drawn with the same values from which its
  // rows were selected.
  const { sortDirection, volatilityDataType: dataType, showBorders } = shown;
  // The button reads the live setting and turns its arrow at once, before the map has been sorted
  // anew.
  const Arrow = settings.sortDirection === 'desc' ? ArrowUpIcon : ArrowDownIcon;
  const content = () => {
    // Rows are missing until both the response and the profiles have arrived; an empty list counts
    // as present and is reported as empty further down.
    if (!rows || !profiles.data) {
      // Only a query that failed without any data counts here. One that failed on a later refresh
      // keeps its old data, so the map stays and the toolbar's notice tells of it. Retrying
      // repeats just the first query that failed.
      const failed = [map, profiles].find((query) => query.isError && !query.data);
      return failed ? (
        <LoadFailed
          title="波动率云图加载失败"
          error={failed.error}
          onRetry={failed.refetch}
          className="h-full"
        />
      ) : (
        <Loading text="加载波动率云图" />
      );
    }
    // The total counts the products of the whole response, before any filter, so an empty result
    // can be told from an empty market. The floating controls take the live settings, and so does
    // the minimap, while type, order and borders of the chart wait for the deferred ones.
    return (
      <OverviewContent
        activeTab={pin.pinned ? 'sector' : shown.activeTab}
        total={Object.keys(response ?? {}).length}
        isEmpty={rows.length === 0}
        filteredText="当前筛选条件下没有匹配的品种，试试放宽板块、交易所或自选条件。"
      >
        <SurfacemapChart
          rows={rows}
          profiles={profiles.data}
          showMinimap={settings.showMinimap}
          onOpenChart={openChart}
          dataType={dataType}
          sortDirection={sortDirection}
          showBorders={showBorders}
          colors={colors}
        />
        <FloatingControls
          dataType={settings.volatilityDataType}
          onDataTypeChange={settings.setVolatilityDataType}
          showMinimap={settings.showMinimap}
          onToggleMinimap={settings.toggleMinimap}
          showBorders={settings.showBorders}
          onToggleBorders={settings.toggleBorders}
        />
      </OverviewContent>
    );
  };
  return (
    <main className="flex h-full flex-col">
      <OverviewToolbar settings={pin.settings} isAboutOptions>
        {pin.pinned && <PinnedProduct productUnd={pin.pinned} onUnpin={pin.unpin} />}
        <Button variant="ghost" size="xs" onClick={settings.toggleSortDirection}>
          <Arrow />
          行权价排序
        </Button>
        <TeachingMarkdownHelpDrawer
          title="波动率云图功能说明"
          markdown={teachingDocs.cloudmap}
          sectionIdPrefix="vol-cloud-help-"
        />
      </OverviewToolbar>
      {rows && outdatedSince !== null && <FailedRefreshNotice since={outdatedSince} onRetry={onRetry} />}
      <div className="relative min-h-0 flex-1">{content()}</div>
    </main>
  );
}
