import {
  DEFAULT_API_LIMITS,
  type OpenApiConsoleStatus,
  type OpenApiUsageOverview,
} from '@/http/public-api/public-api-contract';

/** Whole percents, 100 at most. */
export const quotaPercent = (used: number, limit: number): number =>
  limit > 0 ? Math.min(100, Math.round((used / limit) * 100)) : 0;

export function readUsageFigures(overview?: OpenApiUsageOverview, status?: OpenApiConsoleStatus) {
  const calls = overview?.today.count ?? status?.usage.today_count ?? 0;
  const successes = overview?.today.success ?? 0;
  const limits = overview?.limits ?? status?.limits ?? DEFAULT_API_LIMITS;
  return {
    calls,
    successes,
    failures: Math.max(0, calls - successes),
    latency: overview?.today.avg_latency_ms ?? 0,
    quota: limits.daily_quota,
    rateLimit: limits.rate_limit_per_minute,
  };
}
