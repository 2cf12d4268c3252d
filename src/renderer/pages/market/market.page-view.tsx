import { useEffect } from 'react';
import { useShallow } from 'zustand/react/shallow';
import { FailedRefreshNotice } from '@/components/query-state/FailedRefreshNotice';
import { LoadFailed } from '@/components/query-state/LoadFailed';
import { Loading } from '@/components/query-state/Loading';
import { MarketFilterTabs } from '../../shared/market-parts/filters/MarketFilterTabs';
import { useProductMarketFilterTabs } from '../../shared/market-parts/filters/use-product-market-filter-tabs';
import { WatchlistBoundary } from '../../shared/market-parts/overview/WatchlistBoundary';
import { useProductProfiles } from '../../shared/products/product-runtime';
import { useWatchlist } from '../../shared/watchlist/account-watchlist';
import { setWatchlistPageSelect } from '../../shared/watchlist/page-select';
import { lastMarketRecordAt } from './data/live-market';
import { PreviewSeries } from './data/PreviewSeries';
import { useTarvikMarketData } from './data/use-market-data';
import { MarketContent } from './MarketContent';
import { useMarketSettings } from './settings';
import { MarketDataToggles } from './toolbar/MarketDataToggles';
import { useOfferedChips } from './toolbar/use-offered-chips';

/** A click in the watchlist narrows this page to the product. */
function useWatchlistSelection(): void {
  const profiles = useProductProfiles();
  const showOnly = useMarketSettings((settings) => settings.showOnly);
  useEffect(() => {
    setWatchlistPageSelect((symbol) => {
      const product = symbol.split(':', 1)[0]?.trim();
      if (!product) return;
      showOnly(profiles.find(({ productUnd }) => productUnd === product)?.productAlias || product);
    });
    return () => setWatchlistPageSelect(null);
  }, [profiles, showOnly]);
}

export default function MarketPage() {
  const settings = useMarketSettings(useShallow((state) => state));
  const { list, rows, filteredData } = useTarvikMarketData(useWatchlist().items);
  const tabs = useProductMarketFilterTabs(settings);
  const chips = useOfferedChips(rows);
  useWatchlistSelection();

  if (list.isLoading) return <Loading text="加载市场数据" className="h-full" />;
  return (
    <main className="flex flex-col gap-2.5 p-3">
      <MarketFilterTabs
        {...tabs}
        {...chips}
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
      {list.data ? (
        <WatchlistBoundary activeTab={settings.activeTab}>
          <PreviewSeries rows={rows}>
            <MarketContent
              filteredData={filteredData}
              hasRows={Boolean(rows?.length)}
              sectorOptions={tabs.sectorOptions}
            />
          </PreviewSeries>
        </WatchlistBoundary>
      ) : (
        <LoadFailed title="行情加载失败" error={list.error} onRetry={list.refetch} className="py-16" />
      )}
    </main>
  );
}
