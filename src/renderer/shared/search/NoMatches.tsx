import { EmptyDataState } from '@/components/query-state/EmptyDataState';
import { LoadFailed } from '@/components/query-state/LoadFailed';
import { Loading } from '@/components/query-state/Loading';
import { useProductProfilesQuery } from '../products/product-runtime';
import { useWatchlist } from '../watchlist/account-watchlist';

const Failure = (props: { title: string; onRetry: () => unknown }) => (
  // biome-ignore lint/a11y/noStaticElementInteractions: a command menu around it must not take Enter away from the button
  <div className="m-auto" onKeyDown={(event) => event.key === 'Enter' && event.stopPropagation()}>
    <LoadFailed {...props} className="h-32" />
  </div>
);

/** Stands in place of the rows; tells products, or what is followed, that are not there yet from what doesn't exist. */
export function NoMatches({ ofWatchlist }: { ofWatchlist: boolean }) {
  const { isPending, isError, refetch } = useProductProfilesQuery();
  const watchlist = useWatchlist();
  const isEmptyList = ofWatchlist && watchlist.items.length === 0;
  if (isPending) return <Loading text="品种加载中" className="h-32" />;
  if (isError) return <Failure title="品种加载失败" onRetry={refetch} />;
  if (isEmptyList && watchlist.isLoading) return <Loading text="自选加载中" className="h-32" />;
  if (isEmptyList && watchlist.error) return <Failure title={watchlist.error} onRetry={watchlist.refetch} />;
  return <EmptyDataState variant="inline" title="暂无匹配结果" />;
}
