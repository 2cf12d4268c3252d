import { http } from '../client/api-client';
import {
  CONSOLE_PATHS,
  type OpenApiConsoleDocs,
  type OpenApiConsoleStatus,
  type OpenApiUsageLogsPage,
  type OpenApiUsageOverview,
  type UsageLogFilter,
} from './public-api-contract';
import { readDocs, readLogs, readOverview, readStatus } from './read-console';

/** What a signed-in user does with the key to the public data API. These calls carry the session, not the key. */
export const openApiConsoleApi = {
  getDocs: async () => readDocs(await http<OpenApiConsoleDocs | null>({ path: CONSOLE_PATHS.docs })),
  getStatus: async () => readStatus(await http<OpenApiConsoleStatus>({ path: CONSOLE_PATHS.status })),
  generateKey: async () =>
    readStatus(await http<OpenApiConsoleStatus>({ path: CONSOLE_PATHS.key, method: 'POST' })),
  /** The old key stops working. */
  refreshKey: async () =>
    readStatus(await http<OpenApiConsoleStatus>({ path: CONSOLE_PATHS.refreshKey, method: 'POST' })),
  getUsageOverview: async (days = 7) =>
    readOverview(await http<OpenApiUsageOverview>({ path: CONSOLE_PATHS.overview, params: { days } })),
  getUsageLogs: async ({ route_key, ...filter }: UsageLogFilter) =>
    readLogs(
      await http<OpenApiUsageLogsPage>({
        path: CONSOLE_PATHS.logs,
        params: { ...filter, route_key: route_key || undefined },
      }),
    ),
  /** What an MCP client asks to be let in for, and the user's answer. */
  getMcpOAuthPending: (requestId: string) =>
    http<unknown>({ path: CONSOLE_PATHS.pendingOAuth, params: { request_id: requestId } }),
  approveMcpOAuth: (requestId: string) => answerMcpOAuth(CONSOLE_PATHS.approveOAuth, requestId),
  denyMcpOAuth: (requestId: string) => answerMcpOAuth(CONSOLE_PATHS.denyOAuth, requestId),
};

const answerMcpOAuth = (path: string, requestId: string) =>
  http<unknown>({ path, method: 'POST', body: { request_id: requestId } });

/** The whole key of an account; undefined when it has none. */
export const resolveConsoleApiKey = (status: OpenApiConsoleStatus): string | undefined =>
  status.plaintext_api_key?.trim() || status.api_key?.api_key?.trim() || undefined;
