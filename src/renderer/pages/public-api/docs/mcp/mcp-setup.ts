/** Where MCP clients connect. */
export const mcpEndpoint = (apiOrigin: string): string => `${apiOrigin}/mcp`;

/** What a client's settings file takes; with a key for clients that can't sign in by the browser. */
export function mcpConfiguration(apiOrigin: string, key?: string): string {
  const server = { type: 'streamableHttp', url: mcpEndpoint(apiOrigin) };
  const quorvane = key ? { ...server, headers: { Authorization: `Bearer ${key}` } } : server;
  return JSON.stringify({ mcpServers: { quorvane } }, null, 2);
}

/** One line for an agent, which then reads the steps on the service's own page. */
export const buildMcpInstallPrompt = (siteOrigin: string): string =>
  `阅读 ${siteOrigin.replace(/\/$/, '')}/public-api/mcp，按文档步骤帮我安装并自检 Quorvane Public API MCP`;
