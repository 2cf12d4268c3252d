import { expect, it } from 'vitest';
import { readOverview, readStatus } from '@/http/public-api/read-console';
import { readUsageFigures } from './usage-figures';

it.each([
  [{ daily_quota: 0, rate_limit_per_minute: 300 }, { daily_quota: 20_000 }, [0, 300]],
  [{ daily_quota: null }, { daily_quota: 20_000 }, [20_000, 600]],
  [undefined, undefined, [8000, 600]],
])('takes a limit from the first answer that names it: %o, %o', (used, held, limits) => {
  const overview = readOverview({ limits: used } as never);
  const status = readStatus({ limits: held } as never);
  const docs = { default_daily_quota: 8000, default_rate_limit_per_minute: 600 };
  const { quota, rateLimit } = readUsageFigures(overview, status, docs);
  expect([quota, rateLimit]).toEqual(limits);
});
