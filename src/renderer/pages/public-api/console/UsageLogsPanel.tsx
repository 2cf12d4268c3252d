import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { DataTablePagination } from '@/components/data-table/DataTablePagination';
import { FailedRefreshNotice } from '@/components/query-state/FailedRefreshNotice';
import { LoadFailed } from '@/components/query-state/LoadFailed';
import { useLastAnswer } from '@/components/query-state/use-last-answer';
import { openApiConsoleApi } from '@/http/public-api/console-api';
import type { EndpointSupplement } from '@/http/public-api/public-api-contract';
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/ui/Select';
import { useAuthStore } from '../../../ground/session/auth-store';
import { DayField } from './DayField';
import { type DayRange, formatDateRangeDaysAgo } from './days';
import { RequestLogsTable } from './RequestLogsTable';

const PAGE_SIZE = 20;
const ALL_ROUTES = 'all';

/** Every single call of the chosen days. */
export function UsageLogsPanel({ endpoints }: { endpoints: readonly EndpointSupplement[] }) {
  const userId = useAuthStore(({ user }) => user?.id);
  // Until somebody chooses days, the range ends today, also after midnight.
  const [chosen, setChosen] = useState<DayRange>();
  const [route, setRoute] = useState(ALL_ROUTES);
  const [page, setPage] = useState(1);
  const today = formatDateRangeDaysAgo(1).to;
  const range = chosen ?? formatDateRangeDaysAgo(7);
  const filter = {
    from_date: range.from,
    to_date: range.to,
    route_key: route === ALL_ROUTES ? '' : route,
    page,
    page_size: PAGE_SIZE,
  };
  const logs = useQuery({
    queryKey: ['public-api', 'logs', userId, filter],
    queryFn: () => openApiConsoleApi.getUsageLogs(filter),
    retry: false,
    staleTime: 0,
    gcTime: 0,
  });
  const chooseDays = (next: DayRange) => {
    setChosen(next);
    setPage(1);
  };
  // While another page is loading, the page buttons stay where they are.
  const { data, dataUpdatedAt, isFormer } = useLastAnswer(logs);
  const { items = [], total = 0 } = data ?? {};
  const pageSize = data?.page_size || PAGE_SIZE;

  return (
    <>
      <div className="flex flex-wrap items-center gap-2">
        <DayField
          label="开始日期"
          day={range.from}
          last={range.to}
          onChange={(from) => chooseDays({ ...range, from })}
        />
        <span className="text-muted-foreground">至</span>
        <DayField
          label="结束日期"
          day={range.to}
          first={range.from}
          last={today}
          onChange={(to) => chooseDays({ ...range, to })}
        />
        <Select
          value={route}
          onValueChange={(next) => {
            setRoute(next);
            setPage(1);
          }}
        >
          <SelectTrigger size="sm" className="w-56" aria-label="接口">
            <SelectValue />
          </SelectTrigger>
          <SelectContent className="console-accent">
            <SelectItem value={ALL_ROUTES}>全部接口</SelectItem>
            {endpoints.flatMap(({ route_key: key, title, path }) =>
              key ? (
                <SelectItem key={key} value={key}>
                  {title ?? path}
                </SelectItem>
              ) : (
                []
              ),
            )}
          </SelectContent>
        </Select>
      </div>
      {logs.isError && data && (
        <FailedRefreshNotice
          since={dataUpdatedAt}
          isFormer={isFormer}
          onRetry={logs.refetch}
          className="m-0"
        />
      )}
      <div className="overflow-hidden rounded-lg border bg-card">
        {logs.isError && !data ? (
          <LoadFailed title="用量明细加载失败" error={logs.error} onRetry={logs.refetch} className="py-10" />
        ) : (
          <RequestLogsTable items={items} isLoading={logs.isPending} emptyText="所选条件下没有调用记录" />
        )}
        {total > 0 && (
          <DataTablePagination
            pagination={{ currentPage: page, pageSize, totalCount: total, onPageChange: setPage }}
            totalPages={Math.max(1, Math.ceil(total / pageSize))}
          />
        )}
      </div>
    </>
  );
}
