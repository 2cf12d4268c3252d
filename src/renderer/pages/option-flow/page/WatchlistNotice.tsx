import { RetryNotice } from '@/components/query-state/RetryNotice';
import { useWatchlist } from '../../../shared/watchlist/account-watchlist';

/** Why the tab of the watchlist shows the whole market: there are no products to narrow it to. */
export function WatchlistNotice() {
  const { items, isLoading, error, refetch } = useWatchlist();
  if (isLoading) return null;
  if (error && items.length === 0) {
    return (
      <RetryNotice onRetry={refetch} className="m-0">
        自选加载失败，下面是全部品种的异动
      </RetryNotice>
    );
  }
  return (
    <p role="status" className="text-muted-foreground">
      自选中没有可筛选的品种，下面是全部品种的异动
    </p>
  );
}
