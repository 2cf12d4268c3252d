import { RefreshCwIcon } from 'lucide-react';
import { useMemo } from 'react';
import { Loading } from '@/components/query-state/Loading';
import { toast } from '@/components/toast/toast';
import { useMarketBars } from '@/shared-realtime/use-market-bars';
import { Button } from '@/ui/Button';
import { LoginButton } from '../../../ground/session/LoginButton';
import { getWatchlistMarketSymbols } from '../model/build-rows';
import { tellWatchlistFailure } from '../tell-watchlist-failure';
import { resolveWatchlistEntries } from '../watchlist-entry';
import type { ItemUpdates } from './month-switches';
import type { PanelItem } from './panel-rows';
import type { AddProps } from './WatchlistAddDialog';
import { StarState, WatchlistEmptyState } from './WatchlistEmptyState';
import { WatchlistTable, type WatchlistTableProps } from './WatchlistTable';

export type WatchlistProps = AddProps &
  Pick<WatchlistTableProps, 'items' | 'profiles' | 'onSelectSymbol'> & {
    /** Whether prices are loaded. */
    isWatchlistVisible?: boolean;
    isAuthenticated: boolean;
    isLoading: boolean;
    error: string | null;
    onRetry: () => void;
    /** These reject on failure. */
    removeItem: (symbol: string) => Promise<unknown>;
    updateItem: (symbol: string, updates: ItemUpdates) => Promise<unknown>;
    reorderItems: (items: readonly PanelItem[]) => Promise<unknown>;
  };

/** The user's list, or what stands in its way. */
export function Watchlist(props: WatchlistProps) {
  const { items, profiles, isWatchlistVisible = true, error } = props;
  const entries = useMemo(() => resolveWatchlistEntries(items, profiles), [items, profiles]);
  const symbols = useMemo(() => getWatchlistMarketSymbols(entries), [entries]);
  const { lastBarsBySymbol } = useMarketBars(symbols, {
    enabled: isWatchlistVisible,
    productProfiles: profiles,
  });

  const remove = (symbol: string) =>
    props.removeItem(symbol).catch((error) => tellWatchlistFailure(error, '删除失败'));
  const update = async (symbol: string, updates: ItemUpdates): Promise<boolean> => {
    try {
      await props.updateItem(symbol, updates);
      toast.success('更新成功', { description: `${updates.name} 已更新`, position: 'bottom-left' });
      return true;
    } catch (failure) {
      tellWatchlistFailure(failure, '更新失败');
      return false;
    }
  };
  const reorder = async (next: readonly PanelItem[]) => {
    try {
      await props.reorderItems(next);
    } catch (failure) {
      tellWatchlistFailure(failure, '更新排序失败', { position: 'bottom-left' });
      throw failure;
    }
  };

  if (!props.isAuthenticated) {
    return (
      <StarState title="请先登录" description="登录后可以创建和管理您的自选列表">
        <LoginButton />
      </StarState>
    );
  }
  if (props.isLoading) return <Loading text="加载中..." />;
  if (error && items.length === 0) {
    return (
      <StarState title={error} description="请检查网络后重试">
        <Button variant="outline" size="sm" onClick={props.onRetry}>
          <RefreshCwIcon />
          重新加载
        </Button>
      </StarState>
    );
  }
  if (items.length === 0) {
    return (
      <WatchlistEmptyState
        title="还没有关注任何品种"
        description="快来添加您想要关注的合约吧"
        addDisabled={props.addDisabled}
        addDisabledTitle={props.addDisabledTitle}
        searchTrigger={props.searchTrigger}
      />
    );
  }
  return (
    <div className="flex h-full flex-col">
      {error && (
        <p
          role="status"
          className="flex items-center justify-between border-b px-3 py-1 text-xs text-warning"
        >
          {error}
          <Button variant="outline" size="mini" onClick={props.onRetry}>
            重新加载
          </Button>
        </p>
      )}
      <div className="min-h-0 flex-1">
        <WatchlistTable
          items={items}
          resolvedEntries={entries}
          marketData={lastBarsBySymbol}
          onRemoveItem={remove}
          onUpdateItem={update}
          onReorderItems={reorder}
          onSelectSymbol={props.onSelectSymbol}
          profiles={profiles}
        />
      </div>
    </div>
  );
}
