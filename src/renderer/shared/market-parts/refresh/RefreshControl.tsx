import { CircleIcon, RefreshCwIcon, TimerIcon } from 'lucide-react';
import { useState } from 'react';
import { cn } from '@/ui/cn';
import { Popover, PopoverAnchor, PopoverContent, PopoverTrigger } from '@/ui/Popover';
import { Switch } from '@/ui/Switch';
import { CLOSED_TONE, ClosedLabel } from './ClosedLabel';
import type { RefreshControlState } from './refresh-state';

interface Props {
  state: RefreshControlState;
  onRefresh: () => unknown;
  onToggleAutoRefresh: () => void;
  /** Stands in a toolbar, without a shadow of its own. */
  embedded?: boolean;
  className?: string;
}

const TONES = {
  live: 'bg-card',
  stale: 'border-destructive/40 bg-destructive-soft text-destructive',
  'market-closed': CLOSED_TONE,
} as const;

/** How current the data are, and when they are asked for again. */
export function RefreshControl({
  state,
  onRefresh,
  onToggleAutoRefresh,
  embedded = false,
  className,
}: Props) {
  const [open, setOpen] = useState(false);
  const { status, mode, loading, isAutoEnabled } = state;
  const isClosed = status === 'market-closed';
  const isAutoLive = status === 'live' && isAutoEnabled;
  const isManual = mode === 'manual';
  const actionLabel = {
    cooldown: '查看刷新冷却状态',
    manual: state.refreshButtonAriaLabel,
    auto: '自动刷新设置',
  };
  const ActionIcon = loading || isManual ? RefreshCwIcon : TimerIcon;
  const tone = isAutoLive ? 'text-down' : status === 'stale' ? 'text-destructive' : undefined;

  return (
    <Popover open={open} onOpenChange={setOpen}>
      <PopoverAnchor asChild>
        <div
          className={cn(
            'inline-flex h-7 items-stretch overflow-hidden rounded-full border',
            TONES[status],
            !isClosed && 'min-w-26',
            !embedded && 'shadow-raised',
            className,
          )}
        >
          <PopoverTrigger
            type="button"
            aria-label={state.triggerAriaLabel}
            className={cn('flex min-w-0 flex-1 items-center gap-1.5 px-2.5', tone)}
          >
            {isClosed && !loading ? (
              <ClosedLabel />
            ) : (
              <>
                <CircleIcon
                  aria-hidden="true"
                  className={cn('size-1.5 shrink-0 fill-current', status === 'live' && 'text-down')}
                />
                <span className="truncate tabular-nums">{state.displayText}</span>
              </>
            )}
          </PopoverTrigger>
          {mode !== 'closed' && (
            <button
              type="button"
              aria-label={actionLabel[mode]}
              disabled={isManual && !state.canManualRefresh}
              onClick={() => {
                setOpen(!isManual);
                if (isManual) void onRefresh();
              }}
              className={cn(
                'flex w-7 items-center justify-center border-l',
                isAutoLive ? 'border-down/30 text-down' : 'text-muted-foreground hover:text-foreground',
              )}
            >
              <ActionIcon className={cn('size-3.5', loading && 'animate-spin')} />
            </button>
          )}
        </div>
      </PopoverAnchor>
      <PopoverContent align="end" sideOffset={10} className="flex w-56 flex-col gap-2.5">
        {state.cooldownLabel && (
          <div className="flex items-center justify-between gap-2">
            手动刷新
            <span className="text-muted-foreground tabular-nums">{state.cooldownLabel}</span>
          </div>
        )}
        <div className="flex items-center gap-1.5">
          <TimerIcon aria-hidden="true" className="size-3.5 text-muted-foreground" />
          自动刷新
          <span className={cn('ml-auto', tone ?? 'text-muted-foreground')}>{state.autoRefreshLabel}</span>
          <Switch
            aria-label={isAutoEnabled ? '关闭自动刷新' : '开启自动刷新'}
            checked={isAutoEnabled}
            disabled={!state.canToggleAuto}
            onCheckedChange={onToggleAutoRefresh}
          />
        </div>
      </PopoverContent>
    </Popover>
  );
}
