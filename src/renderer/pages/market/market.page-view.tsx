import { FailedRefreshNotice } from '@/components/query-state/FailedRefreshNotice';
import { LoadFailed } from '@/components/query-state/LoadFailed';
import { Loading } from '@/components/query-state/Loading';
import { MarketFilterTabs } from '../../shared/market-parts/filters/MarketFilterTabs';
import { useProductMarketFilterTabs } from '../../shared/market-parts/filters/use-product-market-filter-tabs';
import { WatchlistBoundary } from '../../shared/market-parts/overview/WatchlistBoundary';
import { useWatchlist } from '../../shared/watchlist/account-watchlist';
import { lastMarketRecordAt } from './data/live-market';
import { PreviewSeries } from './data/PreviewSeries';
import { useTarvikMarketData } from './data/use-market-data';
import { MarketContent } from './MarketContent';
import { MarketDataToggles } from './toolbar/MarketDataToggles';
import { useOfferedChips } from './toolbar/use-offered-chips';
import { useShownSettings } from './use-shown-settings';

export default function MarketPage() {
  const shown = useShownSettings();
  const { settings } = shown;
  const { query, list, rows, filteredData } = useTarvikMarketData(settings, useWatchlist().items);
  const tabs = useProductMarketFilterTabs(settings);
  const chips = useOfferedChips(rows);

  const content = () => {
    if (list.data) {
      return (
        <WatchlistBoundary activeTab={shown.pinned ? 'sector' : settings.activeTab}>
          <PreviewSeries rows={rows}>
            <MarketContent
              {...shown}
              filteredData={filteredData}
              hasRows={Boolean(rows?.length)}
              sectorOptions={tabs.sectorOptions}
            />
          </PreviewSeries>
        </WatchlistBoundary>
      );
    }
    if (!query.isError) return <Loading text="加载市场数据" className="py-16" />;
    return <LoadFailed title="行情加载失败" error={query.error} onRetry={query.refetch} className="py-16" />;
  };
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
      {list.data && query.isError && (
        <FailedRefreshNotice
          className="m-0"
          text="行情更新失败，下面的数字"
          // Without the markets abroad nothing is missing.
          isFormer={list.isFormer && settings.showOverseas}
          since={Math.max(list.dataUpdatedAt, lastMarketRecordAt())}
          onRetry={query.refetch}
        />
      )}
      {content()}
    </main>
  );
}
