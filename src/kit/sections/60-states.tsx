/*
 * Shows what a view displays when it has no fresh data: loading, failed, empty, outdated and
 * banner messages. Each state component gets fixed props, so nothing is fetched and the states
 * stay still for comparison.
 */
import type { ReactNode } from 'react';
import { EmptyDataState } from '@/components/query-state/EmptyDataState';
import { ErrorBanner } from '@/components/query-state/ErrorBanner';
import { FailedRefreshNotice } from '@/components/query-state/FailedRefreshNotice';
import { LoadFailed } from '@/components/query-state/LoadFailed';
import { ChartLoading, Loading } from '@/components/query-state/Loading';
import { Button } from '@/ui/Button';
import { Sample } from '../Sample';

/**
 * Gives a state a bordered box of fixed height to be centred in. `relative` makes the box the
 * reference for any child that is positioned absolutely, which would otherwise be placed against
 * an outer element.
 */
const Area = ({ children }: { children: ReactNode }) => (
  <div className="relative flex h-48 items-center justify-center rounded-md border">{children}</div>
);
/**
 * Fills the retry callbacks; pressing a retry button changes nothing here.
 */
const retry = () => {};

/**
 * The failure component appears with two shapes of error: an `Error` with a message, and a plain
 * object with status 429 and `retryAfter` 8. The percentage beside the chart loader stands in as
 * content already on display.
 */
function Content() {
  return (
    <>
      <Sample label="Loading and failed" className="grid grid-cols-2 lg:grid-cols-4">
        <Area>
          <Loading text="加载中..." />
        </Area>
        <Area>
          <p className="text-2xl text-iv">17.24%</p>
          <ChartLoading />
        </Area>
        <Area>
          <LoadFailed error={new Error('服务暂时不可用')} onRetry={retry} />
        </Area>
        <Area>
          <LoadFailed error={{ status: 429, retryAfter: 8 }} onRetry={retry} />
        </Area>
      </Sample>
      <Sample label="Empty" className="grid grid-cols-2 items-stretch">
        <EmptyDataState
          description="当前合约没有成交记录。"
          action={
            <Button variant="outline" size="sm">
              换一个合约
            </Button>
          }
        />
        <EmptyDataState variant="compact" />
        <EmptyDataState variant="inline" />
        <EmptyDataState variant="minimal" />
      </Sample>
      <Sample label="Above older data" className="grid max-w-xl">
        <FailedRefreshNotice since={Date.parse('2026-03-18T02:35:00Z')} onRetry={retry} />
      </Sample>
      <Sample label="Banners" className="grid max-w-xl">
        <ErrorBanner message="账号或密码错误" />
        <ErrorBanner message="行情数据延迟 15 分钟" variant="warning" />
        <ErrorBanner message="夜盘将于 21:00 开始" variant="info" />
      </Sample>
    </>
  );
}

export const section = { title: 'States', Content };
