import type { DevlensEpisode, DevlensFeed } from '@/http/deviations/deviations-contract';
import { SECOND_MS } from '@/shared-core/clock';

/** What the service's scan is doing. */
export const LABELS = {
  live: '扫描正常',
  stale: '行情更新延迟',
  closed: '休市 / 非交易时段',
  preparing: '数据准备中',
  unavailable: '连接暂不可用',
} as const;

export type DisplayState = keyof typeof LABELS;

const isLabelled = (state: string | null): state is DisplayState => Object.hasOwn(LABELS, state ?? '');

/** Seconds since the newest price that the scan has used. */
export function ageNow(feed: DevlensFeed | undefined, now: number): number | undefined {
  const tick = feed?.as_of.last_tick_ms ?? undefined;
  return tick === undefined ? undefined : Math.max(0, Math.floor((now - tick) / SECOND_MS));
}

export function displayState(
  feed: DevlensFeed | undefined,
  now: number,
  threshold: number,
  isUnavailable: boolean,
): DisplayState {
  if (isUnavailable) return 'unavailable';
  if (!feed) return 'preparing';
  const { state } = feed.as_of;
  const age = ageNow(feed, now);
  if (state === 'live') return age !== undefined && age <= threshold ? 'live' : 'stale';
  return isLabelled(state) ? state : 'stale';
}

type Observed = Pick<DevlensEpisode, 'status'>;

/** Only a running scan knows what can still be seen. */
export const isCurrent = ({ status }: Observed, state: DisplayState) => state === 'live' && status === 'live';

export function episodeLabel({ status }: Observed, state: DisplayState): string {
  if (state !== 'live') return status === 'closed' ? '末次已结束观察 · 非实时' : '末次观测 · 当前无法确认';
  if (status === 'closed') return '本轮未再观察到';
  return status === 'live' ? '仍观察到' : '当前无法确认';
}

export function shortEpisodeLabel(episode: Observed, state: DisplayState): string {
  if (isCurrent(episode, state)) return '仍观察到';
  return state === 'live' && episode.status === 'closed' ? '未再观察到' : '当前无法确认';
}

/** For a text, or for a badge with a border. */
export const episodeStatusClassName = (episode: Observed, state: DisplayState) =>
  isCurrent(episode, state) ? 'border-down text-down' : 'text-muted-foreground';
