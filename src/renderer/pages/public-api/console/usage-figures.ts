import {
  type ApiLimits,
  DEFAULT_API_LIMITS,
  type OpenApiConsoleDocs,
  type OpenApiConsoleStatus,
  type OpenApiUsageOverview,
} from '@/http/public-api/public-api-contract';

/** Whole percents, 100 at most. */
export const quotaPercent = (used: number, limit: number): number =>
  limit > 0 ? Math.min(100, Math.round((used / limit) * 100)) : 0;

export function readUsageFigures(
  overview?: OpenApiUsageOverview,
  status?: OpenApiConsoleStatus,
  docs?: OpenApiConsoleDocs,
) {
  const calls = overview?.today.count ?? status?.usage.today_count ?? null;
  const successes = overview?.today.success ?? null;
  const limitOf = (name: keyof ApiLimits): number =>
    overview?.limits[name] ?? status?.limits[name] ?? docs?.[`default_${name}`] ?? DEFAULT_API_LIMITS[name];
  return {
    calls,
    successes,
    failures: calls === null || successes === null ? null : Math.max(0, calls - successes),
    latency: overview?.today.avg_latency_ms ?? null,
    quota: limitOf('daily_quota'),
    rateLimit: limitOf('rate_limit_per_minute'),
  };
}
