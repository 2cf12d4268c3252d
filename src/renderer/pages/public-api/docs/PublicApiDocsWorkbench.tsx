import { useQuery } from '@tanstack/react-query';
import { CopyIcon, SearchIcon } from 'lucide-react';
import { useEffect, useMemo, useState } from 'react';
import { ANALYTICS_EVENTS } from '@/analytics/analytics-events';
import { dispatchAnalyticsEvent } from '@/analytics/product-events';
import { FailedRefreshNotice } from '@/components/query-state/FailedRefreshNotice';
import { failureMessage } from '@/components/query-state/failure-message';
import { Loading } from '@/components/query-state/Loading';
import { RetryNotice } from '@/components/query-state/RetryNotice';
import { toast } from '@/components/toast/toast';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';
import { Input } from '@/ui/Input';
import { Spinner } from '@/ui/Spinner';
import { useNavigation, usePathname, useSearchParams } from '../../../ground/navigation/navigation';
import { copyTextToClipboard } from '../access/copy-text';
import { PUBLIC_API_ORIGIN } from '../access/origin';
import { PublicApiSidebarBetaMenu } from '../beta-group/PublicApiSidebarBetaMenu';
import { buildDocsPageMarkdown } from './markdown';
import { McpView } from './mcp/McpView';
import { pageOfToken, selectedKeyToHash } from './model/page-tokens';
import { createPublicDocs, loadPublicDocs, type PublicDocs } from './model/public-docs';
import { MqttConnectView, MqttSourceView } from './stream/StreamViews';
import { DocsTree } from './tree/DocsTree';
import { createDocsTree } from './tree/docs-tree';
import { TryItPanel } from './try-it/TryItPanel';
import { GuideView } from './views/GuideView';
import { ErrorsView, RestEndpointView } from './views/RestEndpointView';

const BUILT_IN_DOCS = createPublicDocs(PUBLIC_API_ORIGIN);

/** The page that the address names is the one that shows; a click in the contents changes the address. */
function useDocsPage(docs: PublicDocs | undefined) {
  const token = useSearchParams().get('nav') ?? '';
  const pathname = usePathname();
  const { replace } = useNavigation();
  const endpoints = docs?.endpoints;
  const place = useMemo(() => pageOfToken(token, endpoints), [token, endpoints]);
  const select = (key: string) => {
    const next = selectedKeyToHash(key, endpoints ?? []);
    if (next) replace(`${pathname}?nav=${encodeURIComponent(next)}`);
  };
  // Which endpoint a link means is known once the endpoints are.
  return { place, select, isAwaited: !docs && token.startsWith('rest:') };
}

function DocsPage({ pageKey, docs }: { pageKey: string; docs: PublicDocs }) {
  if (pageKey === 'mqtt-connect') return <MqttConnectView brokerUrl={docs.brokerUrl} />;
  if (pageKey === 'mcp') return <McpView origin={docs.origin} />;
  if (pageKey === 'errors') return <ErrorsView errors={docs.errors} />;
  const source = docs.sources.find((doc) => `mqtt:${doc.source}` === pageKey);
  if (source) return <MqttSourceView doc={source} />;
  const endpoint = docs.endpoints[Number(pageKey.replace(/^rest:/, ''))];
  if (endpoint) return <RestEndpointView endpoint={endpoint} origin={docs.origin} errors={docs.errors} />;
  return <GuideView docs={docs} />;
}

export function PublicApiDocsWorkbench() {
  const load = useQuery({
    queryKey: ['public-api', 'docs'],
    queryFn: ({ signal }) => loadPublicDocs(PUBLIC_API_ORIGIN, signal),
    retry: false,
    staleTime: 0,
  });
  const docs = load.data ?? BUILT_IN_DOCS;
  const { place, select, isAwaited } = useDocsPage(load.data);
  const selectedKey = place?.key ?? 'guide';
  const endpoint = docs.endpoints[Number(selectedKey.replace(/^rest:/, ''))];

  const [query, setQuery] = useState('');
  const [open, setOpen] = useState<ReadonlySet<string>>(() => new Set(['rest']));
  useEffect(() => dispatchAnalyticsEvent(ANALYTICS_EVENTS.publicApi.DOCS_VIEWED), []);
  // Whoever comes by a link finds the page in the contents, too.
  const { section, group } = place ?? {};
  useEffect(() => {
    const parts = [section, group && `group:${group}`].filter((part) => part !== undefined);
    setOpen((former) => new Set([...former, ...parts]));
  }, [section, group]);
  const toggle = (part: string) => {
    const next = new Set(open);
    if (!next.delete(part)) next.add(part);
    setOpen(next);
  };

  const sections = useMemo(() => createDocsTree(docs, query), [docs, query]);
  const copyPage = async () => {
    // A link to a source that is no longer there shows the guide.
    const text = buildDocsPageMarkdown(selectedKey, docs) || buildDocsPageMarkdown('guide', docs);
    if (await copyTextToClipboard(text)) toast.success('本页 Markdown 已复制');
    else toast.error('复制失败');
  };

  return (
    <div className="@container flex size-full min-h-0 bg-background">
      <aside className="flex w-60 shrink-0 flex-col border-r bg-card">
        <div className="relative p-3">
          <SearchIcon className="absolute top-1/2 left-5.5 size-3.5 -translate-y-1/2 text-muted-foreground" />
          <Input
            size="sm"
            className="pl-8"
            aria-label="搜索文档"
            placeholder="搜索接口"
            value={query}
            onChange={(event) => setQuery(event.target.value)}
          />
        </div>
        <div className="min-h-0 flex-1 overflow-y-auto px-2 pb-3">
          <DocsTree
            sections={sections}
            selectedKey={selectedKey}
            isOpen={(part) => Boolean(query) || open.has(part)}
            onToggle={toggle}
            onSelect={select}
          />
        </div>
        <PublicApiSidebarBetaMenu isReady={!load.isPending} />
      </aside>
      {/* Side by side where there is room; in a narrow window the panel follows the page. */}
      <div className="flex min-w-0 flex-1 flex-col overflow-y-auto @5xl:flex-row @5xl:overflow-hidden">
        <main
          key={selectedKey}
          className={cn('min-w-0 @5xl:flex-1 @5xl:overflow-y-auto', !endpoint && 'flex-1')}
        >
          {load.isError && load.data && (
            <FailedRefreshNotice
              since={load.dataUpdatedAt}
              text="刷新失败，以下文档"
              onRetry={load.refetch}
            />
          )}
          {load.isError && !load.data && (
            <RetryNotice onRetry={load.refetch}>
              {failureMessage(load.error, '文档加载失败')}，以下为内置说明，REST 接口列表暂不可用。
            </RetryNotice>
          )}
          <div className="mx-auto flex max-w-[58.5rem] flex-col gap-6 p-5">
            <div className="-mb-4 flex items-center justify-end gap-2">
              {load.isFetching && <Spinner size="sm" />}
              <Button variant="ghost" size="xs" onClick={copyPage}>
                <CopyIcon />
                复制本页 Markdown
              </Button>
            </div>
            {isAwaited && load.isPending ? (
              <Loading text="加载接口文档" />
            ) : (
              <DocsPage pageKey={selectedKey} docs={docs} />
            )}
          </div>
        </main>
        {endpoint && (
          <aside className="shrink-0 border-t bg-card p-5 @5xl:w-80 @7xl:w-96 @5xl:overflow-y-auto @5xl:border-t-0 @5xl:border-l">
            <TryItPanel
              key={`${endpoint.method} ${endpoint.path}`}
              endpoint={endpoint}
              origin={docs.origin}
            />
          </aside>
        )}
      </div>
    </div>
  );
}
