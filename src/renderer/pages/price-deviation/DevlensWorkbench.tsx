import { useEffect, useMemo, useRef, useState } from 'react';
import type { PanelImperativeHandle } from 'react-resizable-panels';
import { useNewRows } from '@/components/data-table/use-new-rows';
import { TopStrip } from '@/components/decorative/TopStrip';
import { PillTabs } from '@/components/navigation/PillTabs';
import { LoadFailed } from '@/components/query-state/LoadFailed';
import { RetryNotice } from '@/components/query-state/RetryNotice';
import type { DevlensEpisode } from '@/http/deviations/deviations-contract';
import { ResizableHandle, ResizablePanel, ResizablePanelGroup } from '@/ui/Resizable';
import { RefreshControl } from '../../shared/market-parts/refresh/RefreshControl';
import { useRefreshControl } from '../../shared/market-parts/refresh/use-refresh-control';
import { useProductProfiles } from '../../shared/products/product-runtime';
import { Details } from './details/Details';
import { Radar } from './drawings/Radar';
import { DevlensHelpDrawer } from './help/DevlensHelpDrawer';
import { LABELS } from './model/event-state';
import { bjTime, mergeSymbolNames, type SymbolNames } from './model/event-texts';
import { EMPTY_TEXTS, FILTER_TABS, type FilterKey, filterEpisodes } from './model/filter-tabs';
import { useDevlensWatch } from './model/use-devlens-watch';
import { useDisplayState } from './model/use-display-state';
import { useFeed } from './model/use-feed';
import { DevlensFeedTable } from './table/DevlensFeedTable';

const NEWS = { keyOf: ({ id }: DevlensEpisode) => id, durationMs: 1200 };
const NO_EPISODES: readonly DevlensEpisode[] = [];
const NO_NAMES: SymbolNames = new Map();

function FeedRefresh({ onRefresh }: { onRefresh: () => Promise<unknown> }) {
  const { controlState, refresh, toggleAuto } = useRefreshControl({ onRefresh });
  return (
    <RefreshControl embedded state={controlState} onRefresh={refresh} onToggleAutoRefresh={toggleAuto} />
  );
}

const LEAST_WIDTH = '260px';

/** The panel beside the table takes more room only for an event: as much as the user has given it last. */
function useSidePanel(hasEvent: boolean) {
  const panel = useRef<PanelImperativeHandle>(null);
  const widthForEvent = useRef('30%');
  useEffect(() => {
    if (!hasEvent) return;
    panel.current?.resize(widthForEvent.current);
    return () => {
      if (panel.current) widthForEvent.current = `${panel.current.getSize().asPercentage}%`;
      panel.current?.resize(LEAST_WIDTH);
    };
  }, [hasEvent]);
  return panel;
}

/** The event that the user reads, as it was last seen also when the feed has lost it. */
function useSelectedEpisode(episodes: readonly DevlensEpisode[]) {
  const [last, setLast] = useState<DevlensEpisode>();
  const listed = last && episodes.find(({ id }) => id === last.id);
  if (listed && listed !== last) setLast(listed);
  return {
    selected: listed ?? last,
    isListed: listed !== undefined,
    select: (id: string | undefined) => setLast(episodes.find((episode) => episode.id === id)),
  };
}

export function DevlensWorkbench() {
  const { feed, catalog, error, isUnavailable, loading, refetch } = useFeed();
  const retry = () => void refetch().catch(() => {});
  const { watchIds, toggleWatch } = useDevlensWatch();
  const [filter, setFilter] = useState<FilterKey>('all');
  const state = useDisplayState(feed, isUnavailable);

  const profiles = useProductProfiles();
  const names = useMemo(
    () =>
      mergeSymbolNames(
        catalog?.symbolNames ?? NO_NAMES,
        new Map(profiles.map(({ productUnd, productAlias }) => [productUnd, productAlias])),
      ),
    [catalog, profiles],
  );
  const all = feed?.data ?? NO_EPISODES;
  const isNew = useNewRows(all, NEWS);
  const watched = useMemo(() => new Set(watchIds), [watchIds]);
  const episodes = useMemo(() => filterEpisodes(all, filter, watched), [all, filter, watched]);
  const { selected, isListed, select } = useSelectedEpisode(all);
  const sidePanel = useSidePanel(selected !== undefined);
  const [emptyLabel, emptyHint] = EMPTY_TEXTS[filter];

  return (
    <main className="flex h-full flex-col">
      <TopStrip title="定价偏离 · 查看期权报价与理论定价边界的偏差" />
      <div className="flex h-10 shrink-0 items-center gap-2 border-b bg-card px-3">
        <PillTabs items={FILTER_TABS} activeKey={filter} onChange={setFilter} />
        <span className="ml-auto text-muted-foreground" role="status">
          {LABELS[state]}
        </span>
        <FeedRefresh onRefresh={refetch} />
        <DevlensHelpDrawer catalog={catalog} />
      </div>
      {isUnavailable && feed && (
        <RetryNotice onRetry={retry} className="my-2 text-xs">
          连接暂不可用，保留末次观测；恢复后自动刷新。数据截至 {bjTime(feed.as_of.last_tick_ms)}
        </RetryNotice>
      )}
      <ResizablePanelGroup orientation="horizontal" className="min-h-0 flex-1">
        <ResizablePanel minSize="40%">
          {isUnavailable && !feed ? (
            <div className="flex h-full">
              <LoadFailed title="事件列表加载失败" error={error} onRetry={retry} />
            </div>
          ) : (
            <DevlensFeedTable
              episodes={episodes}
              catalog={catalog}
              names={names}
              state={state}
              watched={watched}
              selectedId={selected?.id}
              loading={loading}
              emptyLabel={emptyLabel}
              emptyHint={emptyHint}
              isNew={isNew}
              onSelect={select}
              onToggleWatch={toggleWatch}
            />
          )}
        </ResizablePanel>
        <ResizableHandle />
        <ResizablePanel
          panelRef={sidePanel}
          defaultSize={LEAST_WIDTH}
          minSize={LEAST_WIDTH}
          className="overflow-y-auto border-l bg-card"
        >
          <div className={selected ? 'border-b p-3' : 'p-3'}>
            <Radar
              episodes={episodes}
              selected={selected?.id}
              state={state}
              symbolNames={names}
              detectors={catalog?.detectors}
              onSelect={select}
            />
          </div>
          {selected ? (
            <Details
              key={selected.id}
              episode={selected}
              isListed={isListed}
              catalog={catalog}
              names={names}
              state={state}
              onClose={() => select(undefined)}
            />
          ) : (
            <p className="px-3 pb-4 text-center text-muted-foreground">
              点击一行或雷达上的点，查看事件详情。
            </p>
          )}
        </ResizablePanel>
      </ResizablePanelGroup>
    </main>
  );
}
