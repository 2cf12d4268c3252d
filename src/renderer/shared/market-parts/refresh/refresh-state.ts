import { MINUTE_MS, SECOND_MS } from '@/shared-core/clock';

/** So long after a refresh the data count as current. */
const REFRESH_STATUS_EXPIRE_MS = 2 * MINUTE_MS;

interface RefreshControlInput {
  /** In seconds. */
  cooldownDuration: number;
  isAutoEnabled: boolean;
  isTradingHours: boolean;
  lastManualRefreshTimestamp: number;
  /** Empty before the first refresh. */
  lastRefreshTime: string;
  lastRefreshTimestamp: number;
  loading: boolean;
  nextAutoRefreshTimestamp: number;
  nowTimestamp: number;
}

export interface RefreshControlState {
  status: 'live' | 'stale' | 'market-closed';
  mode: 'auto' | 'cooldown' | 'manual' | 'closed';
  loading: boolean;
  isAutoEnabled: boolean;
  displayText: string;
  autoRefreshLabel: string;
  cooldownLabel: string | null;
  triggerAriaLabel: string;
  refreshButtonAriaLabel: string;
  canManualRefresh: boolean;
  canToggleAuto: boolean;
}

const secondsUntil = (moment: number, now: number) => Math.max(0, Math.ceil((moment - now) / SECOND_MS));

export const isRefreshLive = (lastRefresh: number, now: number) =>
  lastRefresh > 0 && now - lastRefresh < REFRESH_STATUS_EXPIRE_MS;

/** Seconds until the next refresh by hand is taken. */
export const remainingCooldown = (lastManualRefresh: number, cooldown: number, now: number) =>
  lastManualRefresh > 0 ? secondsUntil(lastManualRefresh + cooldown * SECOND_MS, now) : 0;

/** Everything that the control says, and what can be done with it. */
export function getRefreshControlState(input: RefreshControlInput): RefreshControlState {
  const { isAutoEnabled, isTradingHours, loading, lastRefreshTimestamp, nowTimestamp: now } = input;
  const isLive = isAutoEnabled || isRefreshLive(lastRefreshTimestamp, now);
  const status = !isTradingHours ? 'market-closed' : isLive ? 'live' : 'stale';
  const cooldown = remainingCooldown(input.lastManualRefreshTimestamp, input.cooldownDuration, now);
  const countdown = isAutoEnabled ? secondsUntil(input.nextAutoRefreshTimestamp, now) : 0;
  const isClosed = status === 'market-closed';
  const mode = isClosed ? 'closed' : isAutoEnabled ? 'auto' : cooldown > 0 ? 'cooldown' : 'manual';
  const canManualRefresh = mode === 'manual' && !loading;

  const staleText = () =>
    lastRefreshTimestamp > 0
      ? `延迟 ${Math.max(0, Math.floor((now - lastRefreshTimestamp) / MINUTE_MS))} 分钟`
      : '尚未刷新';
  const displayText = (() => {
    if (loading) return '刷新中';
    if (isClosed) return '休市';
    if (status === 'stale') return staleText();
    return mode === 'auto' ? `${countdown}s` : input.lastRefreshTime;
  })();
  const refreshButtonAriaLabel = (() => {
    if (canManualRefresh) return '刷新一次';
    if (isClosed) return '休市中，无法刷新';
    if (loading) return '刷新中';
    return isAutoEnabled ? '自动刷新运行中' : `已刷新，${cooldown}s 后可再次刷新`;
  })();
  const triggerAriaLabel = (() => {
    if (isClosed) return '刷新状态：休市，刷新暂停';
    if (loading) return '刷新状态：刷新中';
    return isAutoEnabled ? `刷新状态：自动刷新，${countdown} 秒后刷新` : `刷新状态：${displayText}`;
  })();

  return {
    status,
    mode,
    loading,
    isAutoEnabled,
    displayText,
    autoRefreshLabel: isClosed ? '已暂停' : isAutoEnabled ? '已开启' : '未开启',
    cooldownLabel: mode === 'cooldown' ? `${cooldown}s 后可再次手动刷新` : null,
    triggerAriaLabel,
    refreshButtonAriaLabel,
    canManualRefresh,
    canToggleAuto: !isClosed && (isAutoEnabled || !loading),
  };
}
