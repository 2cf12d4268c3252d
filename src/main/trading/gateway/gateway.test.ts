import { mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { dataPathsOf } from '../../host/storage/data-paths';
import { resolveRuntimeSitesCatalogFilters } from './catalog-filters';
import { gatewayExecutable } from './gateway-folder';
import { startCtpGateway, stopCtpGateway } from './gateway-process';
import {
  buildSitesCatalogUrl,
  fetchSitesCatalogFromApi,
  readCachedSitesCatalog,
  resolveSitesCatalogPath,
  unwrapPackedCatalog,
} from './sites-catalog';

let folder: string;

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'gateway-'));
  for (const level of ['info', 'warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue();
});
afterEach(() => {
  rmSync(folder, { recursive: true, force: true });
  vi.restoreAllMocks();
});

describe.skipIf(process.platform === 'win32')('the gateway program', () => {
  const ending = new AbortController();

  /** Runs the lines instead of the real program, in its place and with its arguments. */
  function start(program: string, signal = ending.signal) {
    const gatewayDir = join(folder, 'zent-td-local');
    const executable = gatewayExecutable(gatewayDir);
    mkdirSync(dirname(executable), { recursive: true });
    writeFileSync(executable, `#!/bin/sh\n${program}\n`, { mode: 0o755 });
    const paths = dataPathsOf(join(folder, 'data'));
    mkdirSync(paths.ctpDataRoot, { recursive: true });
    writeFileSync(join(paths.ctpDataRoot, '.morix_token'), 'of-an-earlier-run');
    return startCtpGateway({
      gatewayDir,
      paths,
      signal,
      resolveSitesCatalogPath: async () => 'catalog.json',
    });
  }

  it('is ready with its token, and gone when it is stopped', async () => {
    const gateway = await start('echo "$@"; echo " t0ken " > .morix_token; exec sleep 60');
    expect(gateway.token).toBe('t0ken');
    // It leads a group of its own: Ctrl+C in the app's terminal doesn't reach it.
    expect(process.kill(-gateway.process.pid!, 0)).toBe(true);
    const args = `--sites-catalog catalog.json -p ${gateway.port} --listen-host 127.0.0.1`;
    await vi.waitFor(() => expect(readFileSync(gateway.logPath, 'utf8')).toContain(args));
    await stopCtpGateway(gateway);
    expect(await gateway.exited).toEqual({ code: null, signal: 'SIGTERM' });
    expect(() => readFileSync(join(gateway.runtimeDir, '.morix_token'))).toThrow('ENOENT');
  });

  it('is gone with the app, however that ends', async () => {
    const before = process.listeners('exit');
    const gateway = await start('echo t0ken > .morix_token; exec sleep 60');
    for (const end of process.listeners('exit')) if (!before.includes(end)) end(1);
    await gateway.exited;
    expect(process.listeners('exit')).toEqual(before);
  });

  it('that ends before it is ready fails the start', async () => {
    await expect(start('exit 3')).rejects.toThrow('CTP gateway exited with code 3');
  });

  it('does not outlive an app that quits during the start', async () => {
    const quitting = new AbortController();
    const pidFile = join(folder, 'pid');
    const starting = start(`echo $$ > ${pidFile}; exec sleep 60`, quitting.signal);
    await vi.waitFor(() => expect(readFileSync(pidFile, 'utf8')).toMatch(/\d+\n/));
    quitting.abort();
    await expect(starting).rejects.toThrow();
    const pid = Number(readFileSync(pidFile, 'utf8'));
    await vi.waitFor(() => expect(() => process.kill(pid, 0)).toThrow('ESRCH'));
  });
});

describe('the filters of the sites catalog', () => {
  const fileContent = { company_ids: ['x,y', 3], site_id: 'S', other: 1 };

  it.each([
    [[], {}, { company_ids: ['x', 'y', '3'], site_id: 'S' }],
    [['--company-ids', ' a, b,a ,,c'], {}, { company_ids: ['a', 'b', 'c'], site_id: 'S' }],
    [['--company-ids='], { QUORVANE_TARVIK_SITE_ID: '' }, {}],
    [
      ['--site-id=T', '--dev'],
      { QUORVANE_TARVIK_SITE_ID: '' },
      { company_ids: ['x', 'y', '3'], site_id: 'T' },
    ],
    [['--company-ids=', '--is-simulation=TRUE'], {}, { site_id: 'S', is_simulation: true }],
    [['--is-simulation=yes'], {}, 'is_simulation 无效: yes'],
    [['--is-simulation='], {}, '--is-simulation 需要 true 或 false'],
    [['--site-id', '--company-ids'], {}, '--site-id 需要值'],
    [['--sites-catalog-filters', 'missing.json'], {}, '无法读取 sites-catalog filters'],
  ])('%j with %j', (argv, env, expected) => {
    const defaultFiltersFile = join(folder, 'default.json');
    writeFileSync(defaultFiltersFile, JSON.stringify(fileContent));
    const resolve = () =>
      resolveRuntimeSitesCatalogFilters({
        argv,
        env,
        defaultFiltersFile,
        resolveFilePath: (path) => join(folder, path),
      });
    if (typeof expected === 'string') expect(resolve).toThrow(expected);
    else expect(resolve()).toEqual(expected);
  });

  it('travel in the address', () => {
    expect(buildSitesCatalogUrl('https://q/', { company_ids: ['a', 'b'], is_simulation: false })).toBe(
      'https://q/api/tarvik/sites-catalog?company_ids=a%2Cb&is_simulation=false',
    );
  });
});

describe('the sites catalog', () => {
  const reply = (body: unknown) => async () => Response.json(body);

  it('is kept for times without a service, and never replaced by a bad reply', async () => {
    const fetchWith = (body: unknown) => fetchSitesCatalogFromApi(folder, 'https://q', reply(body), {});
    const path = await fetchWith({ code: 0, result: ['packed'] });
    await expect(fetchWith({ code: 0, result: [] })).rejects.toThrow('sites-catalog 为空');
    expect(readFileSync(readCachedSitesCatalog(path), 'utf8')).toBe('["packed"]\n');
    writeFileSync(path, '[""]');
    expect(() => readCachedSitesCatalog(path)).toThrow('本机还没有可用的站点缓存。');
  });

  it('keeps no app waiting that quits', async () => {
    vi.spyOn(globalThis, 'fetch').mockImplementation(
      (_address, request) =>
        new Promise((_resolve, reject) => {
          request?.signal?.addEventListener('abort', () => reject(new Error('aborted')));
        }),
    );
    const quitting = new AbortController();
    const places = { dataRoot: folder, resourcesDir: folder, isPackaged: true, webOrigin: 'https://q' };
    const resolving = resolveSitesCatalogPath({ ...places, signal: quitting.signal });
    quitting.abort();
    await expect(resolving).rejects.toBe(quitting.signal.reason);
  });

  it.each([
    [{ code: 7, message: '维护中' }, '维护中'],
    [null, 'sites-catalog 响应无效'],
    [{ code: 0, result: ['a', 1] }, 'sites-catalog 必须是非空字符串数组'],
  ])('refuses %j', (body, message) => {
    expect(() => unwrapPackedCatalog(body)).toThrow(message);
  });
});
