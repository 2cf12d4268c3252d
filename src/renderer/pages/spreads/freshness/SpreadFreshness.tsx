import { ChevronDownIcon } from 'lucide-react';
import type { SpreadMeta } from '@/http/spreads/spreads-contract';
import { cn } from '@/ui/cn';
import { Popover, PopoverContent, PopoverTrigger } from '@/ui/Popover';
import { SPREAD_POLL_SECONDS } from '../../../shared/spread-matrix/poll-in-turn';
import { freshnessOf, localTime, minuteTime } from './freshness';

const FreshnessRow = ({ label, value }: { label: string; value: string }) => (
  <div className="flex justify-between gap-4">
    <dt className="text-muted-foreground">{label}</dt>
    <dd className="font-mono">{value}</dd>
  </div>
);

interface Props {
  meta: SpreadMeta | undefined;
  lastSuccessAt: string | undefined;
  /** Why the last reading failed, if it did. */
  error: string;
}

/** How old the figures on the page are, and every time that went into that. */
export function SpreadFreshness({ meta, lastSuccessAt, error }: Props) {
  const { tone, text, isAlert } = freshnessOf(meta, error, Date.now());
  const live = meta?.live;
  const minute = live?.minute_through;
  const observed = meta?.observation_at;
  const note = live
    ? live.message ||
      `分钟聚合完成后发布；源录制缓冲与传输可能带来延迟。本页每${SPREAD_POLL_SECONDS}秒自动读取。`
    : `当前展示历史资料，本页每${SPREAD_POLL_SECONDS}秒检查可用更新。`;
  return (
    <div className="flex min-w-44 shrink-0 flex-col items-end">
      <p className="flex items-center gap-1.5 text-2xs text-muted-foreground">
        <span
          aria-hidden="true"
          className={cn('size-1.5 rounded-xs', tone === 'live' ? 'bg-primary-ink' : 'bg-muted-foreground')}
        />
        {live || meta?.is_live ? 'CTP分钟更新' : '数据观察'}
        <span
          className={cn(
            'rounded-sm border px-1',
            tone === 'live' && 'border-primary-ink text-primary-ink',
            isAlert && 'border-warning text-warning',
          )}
        >
          {text}
        </span>
      </p>
      <Popover>
        <PopoverTrigger className="group flex items-baseline gap-2 rounded-sm text-2xs text-muted-foreground hover:text-foreground">
          <span>
            {minute ? '最近完成分钟' : observed ? '观察时点' : '交易日'} · 时间明细
            <ChevronDownIcon className="ml-0.5 inline size-3 transition-transform group-data-[state=open]:rotate-180" />
          </span>
          <span className="font-mono text-base font-semibold text-foreground">
            {minute || observed ? minuteTime(minute || observed) : (meta?.snapshot_date ?? '—')}
          </span>
        </PopoverTrigger>
        <PopoverContent align="end" className="grid w-80 gap-2 text-2xs">
          <dl className="grid gap-1">
            <FreshnessRow label="实际交易日" value={meta?.snapshot_date ?? '—'} />
            <FreshnessRow label="最近源接收" value={localTime(live?.source_received_at)} />
            <FreshnessRow label="最近完成分钟" value={minuteTime(minute)} />
            <FreshnessRow label="统一观察时点" value={localTime(observed)} />
            <FreshnessRow label="发布到服务" value={localTime(live?.published_at)} />
            <FreshnessRow label="服务最近同步" value={localTime(live?.synced_at)} />
            <FreshnessRow label="本页成功读取" value={localTime(lastSuccessAt)} />
            <FreshnessRow label="历史库截至" value={meta?.history_through ?? '—'} />
          </dl>
          <p className="border-t pt-2 text-muted-foreground">{note}</p>
          {error && (
            <p className="text-muted-foreground">页面暂未读到新响应，当前仍显示上次成功读取的数据。</p>
          )}
        </PopoverContent>
      </Popover>
    </div>
  );
}
