import type { DevlensEpisode } from '@/http/deviations/deviations-contract';

export type FilterKey = 'all' | 'live' | 'closed' | 'watch';

export const FILTER_TABS: readonly { key: FilterKey; label: string }[] = [
  { key: 'all', label: '全部' },
  { key: 'live', label: '仍观察到' },
  { key: 'closed', label: '已结束观察' },
  { key: 'watch', label: '收藏' },
];

/** What stands where no event passes. */
export const EMPTY_TEXTS: Readonly<Record<FilterKey, readonly [label: string, hint: string]>> = {
  all: ['暂无定价偏差事件', '扫描到新的事件后会出现在这里。'],
  live: ['当前没有仍在观察的事件', '可在“全部”中查看已经结束的事件。'],
  closed: ['暂无已结束的事件', '事件不再出现后会移到这里。'],
  watch: ['当前没有收藏的事件', '点击每行末尾的星标即可收藏；扫描结果中已没有的事件不再显示。'],
};

/** An event stays under "仍观察到" while its quotes are late: its row says what can't be confirmed. */
export const filterEpisodes = (
  episodes: readonly DevlensEpisode[],
  filter: FilterKey,
  watched: ReadonlySet<string>,
) =>
  episodes.filter(({ id, status }) => {
    if (filter === 'live') return status !== 'closed';
    if (filter === 'closed') return status === 'closed';
    return filter === 'all' || watched.has(id);
  });
