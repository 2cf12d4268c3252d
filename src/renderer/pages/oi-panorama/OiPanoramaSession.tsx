import { useQuery } from '@tanstack/react-query';
import { type ReactNode, useEffect } from 'react';
import { Loading } from '@/components/query-state/Loading';
import { oiQueries } from '@/http/panorama/panorama-queries';
import { Button } from '@/ui/Button';
import { trackGexOiPageViewed, useProductPageViewed } from '../../ground/session/page-events';
import { failureMessage } from '../../ground/window/failure-message';
import { FailedRefreshNotice } from '../../shared/market-parts/refresh/FailedRefreshNotice';
import { resetPanorama } from './data/panorama-store';
import { OiFrameView } from './view-context';

/** Shows the panorama once there is a day, and starts afresh with every visit. */
export function OiPanoramaSession({ children }: { children: ReactNode }) {
  // Whoever comes back after the close has not seen the last minutes yet.
  const { data, isPending, isFetching, isRefetchError, dataUpdatedAt, error, refetch } = useQuery({
    ...oiQueries.panorama(),
    refetchOnMount: 'always',
  });
  useProductPageViewed(trackGexOiPageViewed);
  useEffect(() => resetPanorama, []);

  if (isPending || (isFetching && !data?.bundle)) return <Loading text="加载价仓全景" className="h-full" />;
  if (!data?.bundle) {
    return (
      <div role="status" className="flex h-full flex-col items-center justify-center gap-3">
        <p className="text-muted-foreground">{error ? failureMessage(error, '加载失败') : '暂无持仓数据'}</p>
        <Button variant="outline" size="sm" onClick={() => void refetch()}>
          重试
        </Button>
      </div>
    );
  }
  return (
    <div className="flex h-full flex-col">
      {isRefetchError && <FailedRefreshNotice since={dataUpdatedAt} onRetry={refetch} />}
      <OiFrameView>{children}</OiFrameView>
    </div>
  );
}
