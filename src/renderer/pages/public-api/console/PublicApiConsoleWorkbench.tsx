import { useQuery } from '@tanstack/react-query';
import { useEffect, useRef, useState } from 'react';
import { ANALYTICS_EVENTS } from '@/analytics/analytics-events';
import { dispatchAnalyticsEvent } from '@/analytics/product-events';
import { TarvikLink } from '@/components/decorative/TarvikLink';
import { FailedRefreshNotice } from '@/components/query-state/FailedRefreshNotice';
import { LoadFailed } from '@/components/query-state/LoadFailed';
import { Loading } from '@/components/query-state/Loading';
import { openApiConsoleApi } from '@/http/public-api/console-api';
import { cn } from '@/ui/cn';
import { useAuthStore } from '../../../ground/session/auth-store';
import { LoginRequiredEmptyState } from '../../../ground/session/LoginRequiredEmptyState';
import { PublicApiSidebarBetaMenu } from '../beta-group/PublicApiSidebarBetaMenu';
import docsPage from '../public-api-docs.page';
import { OverviewPanel } from './OverviewPanel';
import { UsageLogsPanel } from './UsageLogsPanel';
import { useApiKey } from './use-api-key';

const PANELS = { overview: '总览', 'usage-logs': '调用记录', resources: '资源入口' } as const;
type Panel = keyof typeof PANELS;

const RESOURCES = [
  { title: 'REST 文档', text: '接入指南、全部接口与在线调试', path: docsPage.path },
  { title: 'MQTT 实时订阅', text: '连接、鉴权与各数据源的 topic', path: `${docsPage.path}?nav=mqtt` },
  { title: 'MCP 接入', text: '在 AI 客户端里查询行情与波动率', path: `${docsPage.path}?nav=mcp` },
];

const ResourcesPanel = () => (
  <div className="grid gap-3 @2xl:grid-cols-3">
    {RESOURCES.map(({ title, text, path }) => (
      <TarvikLink
        key={path}
        href={path}
        className="rounded-lg border bg-card p-4 transition-colors hover:border-primary"
      >
        <span className="block text-sm font-semibold">{title}</span>
        <span className="mt-1 block text-xs text-muted-foreground">{text}</span>
      </TarvikLink>
    ))}
  </div>
);

function SignedInConsole() {
  const userId = useAuthStore(({ user }) => user?.id);
  const [panel, setPanel] = useState<Panel>('overview');
  const apiKey = useApiKey();
  const { status, isSubmitting, generate } = apiKey;
  const docs = useQuery({
    queryKey: ['public-api', 'console-docs'],
    queryFn: () => openApiConsoleApi.getDocs(),
    retry: false,
  });
  const overview = useQuery({
    queryKey: ['public-api', 'overview', userId],
    queryFn: () => openApiConsoleApi.getUsageOverview(),
    retry: false,
    staleTime: 0,
    gcTime: 0,
  });
  const loads = [docs, status, overview];
  const failed = loads.find(({ isError }) => isError);
  const isComplete = loads.every(({ data }) => data);
  const reload = () => loads.forEach((load) => void load.refetch());

  const isViewed = useRef(false);
  const { eligible, has_key: hasKey } = status.data ?? {};
  useEffect(() => {
    if (isViewed.current || !(isComplete || failed)) return;
    isViewed.current = true;
    dispatchAnalyticsEvent(
      ANALYTICS_EVENTS.publicApi.CONSOLE_VIEWED,
      isComplete ? { eligible, has_key: hasKey } : {},
    );
  }, [isComplete, failed, eligible, hasKey]);

  // Whoever may have a key gets one without asking, and one attempt at it.
  const isKeyAsked = useRef(false);
  useEffect(() => {
    if (!isComplete || isSubmitting || hasKey || !eligible || isKeyAsked.current) return;
    isKeyAsked.current = true;
    void generate('auto');
  }, [isComplete, isSubmitting, hasKey, eligible, generate]);

  if (!isComplete) {
    return failed ? (
      <LoadFailed
        title="Public API 控制台加载失败"
        error={failed.error}
        onRetry={reload}
        className="h-full"
      />
    ) : (
      <Loading text="正在加载 Public API 控制台" />
    );
  }

  const show = (next: Panel) => {
    setPanel(next);
    if (next !== 'overview') return;
    void status.refetch();
    void overview.refetch();
  };
  return (
    <div className="flex size-full min-h-0">
      <aside className="flex w-48 shrink-0 flex-col border-r bg-card">
        <nav aria-label="控制台" className="flex flex-1 flex-col gap-1 p-2">
          {Object.entries(PANELS).map(([name, label]) => (
            <button
              key={name}
              type="button"
              aria-current={name === panel ? 'page' : undefined}
              className={cn(
                'min-h-9 w-full rounded-md px-3 text-left text-xs transition-colors',
                name === panel ? 'bg-muted font-semibold' : 'text-muted-foreground hover:text-foreground',
              )}
              onClick={() => show(name as Panel)}
            >
              {label}
            </button>
          ))}
        </nav>
        <PublicApiSidebarBetaMenu isReady />
      </aside>
      <main className="@container min-w-0 flex-1 overflow-y-auto">
        {failed && panel === 'overview' && (
          <FailedRefreshNotice since={overview.dataUpdatedAt} onRetry={reload} />
        )}
        <div className="mx-auto flex max-w-5xl flex-col gap-4 p-5">
          <h1 className="text-lg font-bold">{PANELS[panel]}</h1>
          {panel === 'overview' && (
            <OverviewPanel apiKey={apiKey} overview={overview.data} docs={docs.data} />
          )}
          {panel === 'usage-logs' && <UsageLogsPanel endpoints={docs.data?.endpoints ?? []} />}
          {panel === 'resources' && <ResourcesPanel />}
        </div>
      </main>
    </div>
  );
}

export function PublicApiConsoleWorkbench() {
  const { isAuthenticated, user } = useAuthStore();
  return (
    <div className="console-accent size-full bg-background">
      {isAuthenticated ? (
        <SignedInConsole key={user?.id} />
      ) : (
        <LoginRequiredEmptyState description="登录后可生成自己的 Public API Key，并查看调用额度。" />
      )}
    </div>
  );
}
