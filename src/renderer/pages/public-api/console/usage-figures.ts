import {
  DEFAULT_API_LIMITS,
  type OpenApiConsoleStatus,
  type OpenApiUsageOverview,
} from '@/http/public-api/public-api-contract';

/** Whole percents, 100 at most. */
export const quotaPercent = (used: number, limit: number): number =>
  limit > 0 ? Math.min(100, Math.round((used / limit) * 100)) : 0;

export function readUsageFigures(overview?: OpenApiUsageOverview, status?: OpenApiConsoleStatus) {
  const calls = overview?.today.count ?? status?.usage.today_count ?? null;
  const successes = overview?.today.success ?? null;
  const limits = overview?.limits ?? status?.limits ?? DEFAULT_API_LIMITS;
  return {
    calls,
    successes,
    failures: calls === null || successes === null ? null : Math.max(0, calls - successes),
    latency: overview?.today.avg_latency_ms ?? null,
    quota: limits.daily_quota,
    rateLimit: limits.rate_limit_per_minute,
  };
}
