import { afterEach, expect, it, vi } from 'vitest';
import { initApiClient } from '../client/api-client';
import { openApiConsoleApi } from './console-api';

const { getUsageLogs, getMcpOAuthPending, approveMcpOAuth, denyMcpOAuth } = openApiConsoleApi;
const days = { from_date: '2026-03-12', to_date: '2026-03-18', page: 1, page_size: 20 };
const DAYS_QUERY = 'from_date=2026-03-12&to_date=2026-03-18&page=1&page_size=20';

afterEach(() => vi.unstubAllGlobals());

it.each([
  [() => getUsageLogs({ ...days, route_key: '' }), 'GET', `usage-logs?${DAYS_QUERY}`, ''],
  [() => getMcpOAuthPending('r1'), 'GET', 'mcp-oauth/pending?request_id=r1', ''],
  [() => approveMcpOAuth('r1'), 'POST', 'mcp-oauth/approve', '{"request_id":"r1"}'],
  [() => denyMcpOAuth('r1'), 'POST', 'mcp-oauth/deny', '{"request_id":"r1"}'],
])('asks as the service expects it: %s', async (ask, method, address, body) => {
  const request = vi.fn<typeof fetch>(async () => new Response('{"code":0,"result":{}}'));
  vi.stubGlobal('fetch', request);
  initApiClient({ baseURL: 'http://service/api', enableClientTicket: false });
  await ask();
  const [url, options] = request.mock.calls[0]!;
  expect([options?.method, url, options?.body ?? '']).toEqual([
    method,
    `http://service/api/openapi-console/${address}`,
    body,
  ]);
});
