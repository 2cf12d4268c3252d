import type { OpenApiConsoleDocs, OpenApiUsageOverview } from '@/http/public-api/public-api-contract';
import { cn } from '@/ui/cn';
import { KeyCard } from './KeyCard';
import { UsageTrendChart } from './UsageTrendChart';
import { quotaPercent, readUsageFigures } from './usage-figures';
import type { useApiKey } from './use-api-key';

const StatusMetric = ({ label, value }: { label: string; value: string | number | null }) => (
  <div className="min-w-0 rounded-lg border bg-card p-3">
    <p className="text-xs text-muted-foreground">{label}</p>
    <p className="mt-1 text-lg font-semibold whitespace-nowrap tabular-nums">{value ?? '-'}</p>
  </div>
);

function QuotaBar({ used, limit }: { used: number | null; limit: number }) {
  const percent = quotaPercent(used ?? 0, limit);
  return (
    <div className="flex flex-col gap-2">
      <p className="flex items-baseline justify-between">
        <span>今日额度</span>
        <span className="tabular-nums">
          {used ?? '-'} / {limit}{' '}
          {used !== null && <span className="text-xs text-muted-foreground">{percent}%</span>}
        </span>
      </p>
      <div className="h-1.5 overflow-hidden rounded-full bg-muted">
        <div
          className={cn(
            'h-full rounded-full transition-[width]',
            percent >= 90 ? 'bg-destructive' : 'bg-primary',
          )}
          style={{ width: `${percent}%` }}
        />
      </div>
    </div>
  );
}

interface Props {
  apiKey: ReturnType<typeof useApiKey>;
  overview: OpenApiUsageOverview | undefined;
  docs: OpenApiConsoleDocs | undefined;
}

export function OverviewPanel({ apiKey, overview, docs }: Props) {
  const figures = readUsageFigures(overview, apiKey.status.data, docs);
  return (
    <>
      <KeyCard apiKey={apiKey} />
      <div className="grid grid-cols-2 gap-3 @2xl:grid-cols-5">
        <StatusMetric label="今日调用" value={figures.calls} />
        <StatusMetric label="成功" value={figures.successes} />
        <StatusMetric label="失败" value={figures.failures} />
        <StatusMetric
          label="平均延迟"
          value={figures.latency === null ? null : `${Math.round(figures.latency)} ms`}
        />
        <StatusMetric label="每分钟上限" value={figures.rateLimit} />
      </div>
      <section className="flex flex-col gap-5 rounded-lg border bg-card p-4">
        <QuotaBar used={figures.calls} limit={figures.quota} />
        <h2 className="text-sm font-semibold">近 7 日调用量（次）</h2>
        <UsageTrendChart daily={overview?.daily ?? []} />
      </section>
    </>
  );
}
