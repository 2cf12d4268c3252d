/*
 * Loads the panorama and decides what stands in its place until there is a bundle: loading,
 * failure or an empty state. The header and OiFrameView are rendered in each of these cases; the
 * content beneath the header is what changes.
 */
import { useQuery } from '@tanstack/react-query';
import { type ReactNode, useEffect } from 'react';
import { EmptyDataState } from '@/components/query-state/EmptyDataState';
import { FailedRefreshNotice } from '@/components/query-state/FailedRefreshNotice';
import { LoadFailed } from '@/components/query-state/LoadFailed';
import { Loading } from '@/components/query-state/Loading';
import { oiQueries } from '@/http/panorama/panorama-queries';
import { Button } from '@/ui/Button';
import { trackGexOiPageViewed, useProductPageViewed } from '../../ground/session/page-events';
import { resetPanorama } from './data/panorama-store';
import { OiFrameView } from './view-context';

interface Props {
  /** Is there without a day, too. */
  header?: ReactNode;
  children: ReactNode;
}

/** Shows the panorama once there is a day, and starts afresh with every visit. */
export function OiPanoramaSession({ header, children }: Props) {
  // Whoever comes back after the close has not seen the last minutes yet.
  const { data, isPending, isFetching, isRefetchError, dataUpdatedAt, error, refetch } = useQuery({
    ...oiQueries.panorama(),
    refetchOnMount: 'always',
  });
  useProductPageViewed(trackGexOiPageViewed);
  // The cleanup is resetPanorama itself: mounting does nothing, leaving resets the store.
  useEffect(() => resetPanorama, []);

  const content = () => {
    // Comes first, so that a bundle already held stays on screen during a refetch or after a
    // failed one.
    if (data?.bundle) return children;
    // Fetching counts too: a retry after an error, or after an answer without a bundle, shows
    // loading again.
    if (isPending || isFetching) return <Loading text="加载价仓全景" className="flex-1" />;
    if (error) return <LoadFailed title="价仓全景加载失败" error={error} onRetry={refetch} />;
    const again = (
      <Button variant="outline" size="sm" onClick={() => void refetch()}>
        重试
      </Button>
    );
    // Left for an answer that came without an error but holds no bundle.
    return <EmptyDataState title="暂无持仓数据" action={again} />;
  };
  return (
    <div className="flex h-full flex-col">
      {data?.bundle && isRefetchError && <FailedRefreshNotice since={dataUpdatedAt} onRetry={refetch} />}
      <OiFrameView>
        {header}
        {content()}
      </OiFrameView>
    </div>
  );
}
