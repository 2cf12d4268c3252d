/*
 * Builds the routes through which a user gets, replaces and looks into their own API key. Each
 * personal route for keys and usage finds the user's access in the key ring. The usage routes then
 * ask the call records by the access id and not by the key, so counts and logs carry on when the
 * key is replaced. The routes keep no state themselves: changes go to the key ring, and the
 * answers are shaped from what it and the usage records return.
 */
import {
  CONSOLE_PATHS,
  DEFAULT_API_LIMITS,
  type OpenApiConsoleDocs,
  type OpenApiConsoleStatus,
  type OpenApiUsageLogsPage,
  type OpenApiUsageOverview,
} from '@/http/public-api/public-api-contract';
import { formatTime } from '@/shared-core/clock';
import type { User } from '../account/account-book';
import { ServiceFailure } from '../failure';
import { sumOf } from '../figures';
import { open, personal, type Route } from '../route';
import type { ApiCall } from './call-log';
import type { ApiAccess, KeyRing } from './key-ring';
import type { ApiUsage } from './usage';

const MOST_DAYS = 90;
const LARGEST_PAGE = 200;

const logItem = (call: ApiCall) => ({
  time: formatTime(call.time),
  request_path: call.path,
  status_code: call.status,
  latency_ms: call.latencyMs,
  error_code: call.errorCode,
  request_id: call.requestId,
});

/**
 * Missing, non-numeric and zero text all give the usual value, because Number(null) is 0 and both
 * 0 and NaN are falsy. Other numbers are rounded down and held between 1 and `most`: with a usual
 * 7 and a most of 90, "3.9" gives 3, "-5" gives 1 and "500" gives 90.
 */
const wholeNumber = (text: string | null, usual: number, most: number) =>
  Math.min(most, Math.max(1, Math.floor(Number(text)) || usual));

/** The console of the public API: a user's key, and what was done with it. */
export function consoleRoutes(
  keys: KeyRing,
  usage: ApiUsage,
  describe: (origin: string) => OpenApiConsoleDocs,
): Route[] {
  const callerOf = (user: User) => keys.of(user)?.id ?? '';
  const statusOf = (access: ApiAccess | undefined): OpenApiConsoleStatus => ({
    has_key: access !== undefined,
    eligible: true,
    api_key: access ? { api_key: access.key } : null,
    usage: { today_count: access ? usage.today(access.id).length : 0 },
    limits: DEFAULT_API_LIMITS,
  });
  // The argument is what `provide` or `replace` has just stored, so the status in the answer
  // already shows the new key.
  const withKey = (access: ApiAccess) => ({ ...statusOf(access), plaintext_api_key: access.key });

  return [
    open('GET', CONSOLE_PATHS.docs, ({ origin }) => describe(origin)),
    personal('GET', CONSOLE_PATHS.status, ({ user }) => statusOf(keys.of(user))),
    personal('POST', CONSOLE_PATHS.key, ({ user }) => withKey(keys.provide(user))),
    personal('POST', CONSOLE_PATHS.refreshKey, ({ user }) => withKey(keys.replace(user))),
    personal('GET', CONSOLE_PATHS.overview, ({ user, query }): OpenApiUsageOverview => {
      const caller = callerOf(user);
      const today = usage.today(caller);
      // Without calls the sum is 0 and the divisor 1, so the average is 0 and not NaN. Latencies
      // of 4, 5 and 5 give 4.666…, which is rounded to 4.7 below.
      const latency = sumOf(today, ({ latencyMs }) => latencyMs) / Math.max(1, today.length);
      return {
        today: {
          count: today.length,
          success: today.filter(({ status }) => status < 400).length,
          avg_latency_ms: Math.round(latency * 10) / 10,
        },
        limits: DEFAULT_API_LIMITS,
        daily: usage.daily(caller, wholeNumber(query.get('days'), 7, MOST_DAYS)),
      };
    }),
    personal('GET', CONSOLE_PATHS.logs, ({ user, query }): OpenApiUsageLogsPage => {
      const route = query.get('route_key');
      // The route filter comes before the page is cut, so `total` counts the matching calls of all
      // pages.
      const calls = usage
        .between(callerOf(user), query.get('from_date') ?? '', query.get('to_date') ?? '')
        .filter((call) => !route || call.route === route);
      const size = wholeNumber(query.get('page_size'), 20, LARGEST_PAGE);
      // Pages count from 1: page 3 of size 20 starts at index 40. A page past the end gives no
      // items but still the right total.
      const first = (wholeNumber(query.get('page'), 1, Number.MAX_SAFE_INTEGER) - 1) * size;
      return { items: calls.slice(first, first + size).map(logItem), total: calls.length, page_size: size };
    }),
    personal('GET', CONSOLE_PATHS.pendingOAuth, refuseClient),
    personal('POST', CONSOLE_PATHS.approveOAuth, refuseClient),
    personal('POST', CONSOLE_PATHS.denyOAuth, refuseClient),
  ];
}

/** No MCP client can ask to be let in here: the simulation has nothing that it could connect to. */
function refuseClient(): never {
  throw new ServiceFailure(404, '没有等待授权的 MCP 客户端');
}
