import { existsSync, readFileSync } from 'node:fs';
import { dirname, join, resolve } from 'node:path';
import { writeMainLog } from '../../host/log/main-log';
import { replaceFile } from '../../host/storage/files';
import { resolveRuntimeSitesCatalogFilters, type SitesCatalogFilters } from './catalog-filters';

const CATALOG_FILE = 'sites.catalog.json';
const FETCH_TIMEOUT_MS = 8000;

/** Neither the service nor an earlier run has a list of the brokers' sites. */
export class SitesCatalogUnavailableError extends Error {
  override readonly name = 'SitesCatalogUnavailableError';
}

export interface SitesCatalogOptions {
  /** The gateway's data folder. */
  readonly dataRoot: string;
  readonly resourcesDir: string;
  readonly isPackaged: boolean;
  /** Empty when there is no service. */
  readonly webOrigin: string;
  /** Ends the wait for the service. */
  readonly signal: AbortSignal;
}

/**
 * Yields the file that tells the gateway of the brokers' sites: as the service has them now, else as it had them
 * when it was last reached. The entries are the gateway's business.
 */
export async function resolveSitesCatalogPath(options: SitesCatalogOptions): Promise<string> {
  const { dataRoot, webOrigin, signal } = options;
  const destDir = join(dataRoot, 'sites-catalog');
  const filters = resolveSitesCatalogFilters(options);
  if (!webOrigin) {
    throw new SitesCatalogUnavailableError(
      '启动需拉取 /api/tarvik/sites-catalog，缺少 NEXT_PUBLIC_API_BASE_URL',
    );
  }
  try {
    const path = await fetchSitesCatalogFromApi(destDir, webOrigin, fetch, filters, signal);
    writeMainLog('info', 'CTP site catalog fetched from API', { webOrigin, path, filters });
    return path;
  } catch (cause) {
    signal.throwIfAborted();
    const cachePath = join(destDir, CATALOG_FILE);
    writeMainLog('warn', 'CTP site catalog API failed', { error: cause, cachePath, filters });
    try {
      const path = readCachedSitesCatalog(cachePath);
      writeMainLog('warn', 'CTP site catalog API failed, using cached file', { error: cause, path });
      return path;
    } catch (error) {
      throw new SitesCatalogUnavailableError((error as Error).message, { cause });
    }
  }
}

function resolveSitesCatalogFilters(options: SitesCatalogOptions): SitesCatalogFilters {
  const defaultFiltersFile = resolveDefaultFiltersFile(options);
  return resolveRuntimeSitesCatalogFilters({
    argv: process.argv.slice(2),
    env: process.env,
    ...(defaultFiltersFile && { defaultFiltersFile }),
    resolveFilePath: (path) => resolve(path),
  });
}

function resolveDefaultFiltersFile({ resourcesDir, isPackaged }: SitesCatalogOptions): string | undefined {
  const appDir = dirname(resourcesDir);
  const candidates = isPackaged
    ? [join(resourcesDir, 'sites-catalog-filters.json')]
    : [appDir, dirname(appDir), process.cwd()].map((folder) =>
        join(folder, 'config', 'sites-catalog-filters', 'default.json'),
      );
  return candidates.find(existsSync);
}

export function buildSitesCatalogUrl(baseUrl: string, filters: SitesCatalogFilters): string {
  const { company_ids, site_id, is_simulation } = filters;
  const query = new URLSearchParams();
  if (company_ids?.length) query.set('company_ids', company_ids.join(','));
  if (site_id) query.set('site_id', site_id);
  if (is_simulation !== undefined) query.set('is_simulation', String(is_simulation));
  const address = `${baseUrl.replace(/\/$/, '')}/api/tarvik/sites-catalog`;
  return query.size > 0 ? `${address}?${query}` : address;
}

export async function fetchSitesCatalogFromApi(
  destDir: string,
  baseUrl: string,
  request: typeof fetch,
  filters: SitesCatalogFilters,
  ending?: AbortSignal,
): Promise<string> {
  const timeout = AbortSignal.timeout(FETCH_TIMEOUT_MS);
  const signal = ending ? AbortSignal.any([ending, timeout]) : timeout;
  const response = await request(buildSitesCatalogUrl(baseUrl, filters), { signal });
  if (!response.ok) throw new Error(`sites-catalog HTTP ${response.status}`);
  const entries = unwrapPackedCatalog(await response.json());
  const path = join(destDir, CATALOG_FILE);
  replaceFile(path, `${JSON.stringify(entries)}\n`);
  return path;
}

export function unwrapPackedCatalog(reply: unknown): string[] {
  const { code, message, result } = (reply ?? {}) as Record<string, unknown>;
  if (code !== 0 || !Array.isArray(result)) {
    throw new Error(typeof message === 'string' && message ? message : 'sites-catalog 响应无效');
  }
  if (result.length === 0) throw new Error('sites-catalog 为空');
  if (!isPackedCatalog(result)) throw new Error('sites-catalog 必须是非空字符串数组');
  return result;
}

/** Yields the path again once the file has proved usable. */
export function readCachedSitesCatalog(path: string): string {
  let text: string;
  try {
    text = readFileSync(path, 'utf8');
  } catch (cause) {
    throw new Error('需要联网获取站点目录后才能启动。本机还没有成功缓存过的站点文件。', { cause });
  }
  let entries: unknown;
  try {
    entries = JSON.parse(text);
  } catch {
    // No better than a file with nothing in it.
  }
  if (!isPackedCatalog(entries)) throw new Error('本机还没有可用的站点缓存。');
  return path;
}

function isPackedCatalog(value: unknown): value is string[] {
  return (
    Array.isArray(value) &&
    value.length > 0 &&
    value.every((entry) => typeof entry === 'string' && entry !== '')
  );
}
