import { type ChildProcess, spawn, spawnSync } from 'node:child_process';
import { createWriteStream, existsSync, type WriteStream } from 'node:fs';
import { mkdir, readFile, rm } from 'node:fs/promises';
import { createServer } from 'node:net';
import { delimiter, dirname, join } from 'node:path';
import { setTimeout as delay } from 'node:timers/promises';
import { formatLogFileTimestamp } from '../../host/log/log-file';
import { writeMainLog } from '../../host/log/main-log';
import { redactLogText } from '../../host/log/sanitize';
import type { DataPaths } from '../../host/storage/data-paths';
import { gatewayExecutable } from './gateway-folder';

const ctpTokenFileName = '.morix_token';
/** Virus scanners may look at the program first. */
const ctpGatewayReadyTimeoutMs = 30_000;
const ctpGatewayPollIntervalMs = 100;

const LIBRARY_PATHS: Partial<Record<NodeJS.Platform, string>> = {
  linux: 'LD_LIBRARY_PATH',
  darwin: 'DYLD_LIBRARY_PATH',
};

export interface GatewayExit {
  readonly code: number | null;
  readonly signal: string | null;
}

export interface CtpGatewayRuntime {
  readonly process: ChildProcess;
  readonly port: number;
  readonly token: string;
  readonly runtimeDir: string;
  readonly logPath: string;
  readonly exited: Promise<GatewayExit>;
}

export interface GatewayStartOptions {
  readonly gatewayDir: string;
  readonly paths: DataPaths;
  readonly resolveSitesCatalogPath: () => Promise<string>;
  /** Ends the start, and the process with it. */
  readonly signal: AbortSignal;
}

/** Starts the gateway on a free port and waits until it takes connections. A failed start leaves nothing behind. */
export async function startCtpGateway(options: GatewayStartOptions): Promise<CtpGatewayRuntime> {
  const { gatewayDir, paths, signal } = options;
  const executable = gatewayExecutable(gatewayDir);
  if (!existsSync(executable)) {
    throw new Error(
      `本地交易网关（morix）缺失：${executable}\n正式安装包带有代码签名；如果文件被杀毒软件隔离，请从隔离区恢复后重新启动应用。未签名的开发版本更容易被隔离。仍无法解决时请重新安装应用。`,
    );
  }
  const port = await getFreePort();
  const runtimeDir = paths.ctpDataRoot;
  await mkdir(runtimeDir, { recursive: true });
  await mkdir(paths.logDir, { recursive: true });
  const catalogPath = await options.resolveSitesCatalogPath();
  await removeToken(runtimeDir);
  signal.throwIfAborted();

  const logPath = join(paths.logDir, `morix-${formatLogFileTimestamp()}-${process.pid}.log`);
  const log = openGatewayLog(logPath);
  const child = spawn(
    executable,
    [
      ...['--install-root', gatewayDir],
      ...['--data-root', runtimeDir],
      ...['--sites-catalog', catalogPath],
      ...['-p', String(port)],
      ...['--listen-host', '127.0.0.1'],
    ],
    {
      cwd: runtimeDir,
      env: gatewayEnvironment(dirname(executable), paths),
      windowsHide: true,
      // Ctrl+C ends all programs of a terminal's group at once, and this one is needed until the app has logged out.
      detached: process.platform !== 'win32',
    },
  );
  const end = () => killCtpGateway(child);
  process.once('exit', end);
  child.once('exit', () => process.off('exit', end));
  const exited = new Promise<GatewayExit>((resolve) =>
    child.once('exit', (code, exitSignal) => resolve({ code, signal: exitSignal })),
  );
  const failed = new Promise<never>((_resolve, reject) => child.once('error', reject));
  child.stdout.setEncoding('utf8').on('data', (text) => appendCtpGatewayLog(log, toLine(text)));
  child.stderr.setEncoding('utf8').on('data', (text) => {
    appendCtpGatewayLog(log, toLine(text));
    writeMainLog('error', 'CTP gateway stderr', toLine(text));
  });
  child.once('close', () => log.end());

  try {
    const token = await Promise.race([waitForCtpGatewayToken(runtimeDir, child, signal), failed]);
    writeMainLog('info', 'CTP gateway started', { logPath, runtimeDir });
    return { process: child, port, token, runtimeDir, logPath, exited };
  } catch (error) {
    killCtpGateway(child);
    await removeToken(runtimeDir).catch(() => {});
    throw error;
  }
}

async function waitForCtpGatewayToken(
  runtimeDir: string,
  child: Pick<ChildProcess, 'exitCode'>,
  signal?: AbortSignal,
): Promise<string> {
  const startedAt = performance.now();
  while (performance.now() - startedAt < ctpGatewayReadyTimeoutMs) {
    if (child.exitCode !== null) throw new Error(`CTP gateway exited with code ${child.exitCode}`);
    const token = await readFile(join(runtimeDir, ctpTokenFileName), 'utf8').catch(() => '');
    if (token.trim()) return token.trim();
    await delay(ctpGatewayPollIntervalMs, undefined, { signal });
  }
  throw new Error('Timed out waiting for CTP gateway token');
}

export async function stopCtpGateway(gateway: CtpGatewayRuntime | undefined): Promise<void> {
  if (!gateway) return;
  killCtpGateway(gateway.process);
  await removeToken(gateway.runtimeDir);
}

function killCtpGateway(child: ChildProcess): void {
  if (child.killed) return;
  if (process.platform === 'win32' && child.pid !== undefined) {
    spawnSync('taskkill', ['/pid', String(child.pid), '/t', '/f'], { windowsHide: true });
  } else {
    child.kill('SIGTERM');
  }
}

function getFreePort(): Promise<number> {
  return new Promise((resolve, reject) => {
    const server = createServer();
    server.once('error', reject);
    server.listen(0, '127.0.0.1', () => {
      const address = server.address();
      const port = typeof address === 'object' ? address?.port : undefined;
      server.close(() => {
        if (port) resolve(port);
        else reject(new Error('Failed to allocate a local CTP gateway port'));
      });
    });
  });
}

function gatewayEnvironment(platformDir: string, paths: DataPaths): NodeJS.ProcessEnv {
  const environment = { ...process.env, ZENT_INSTRUMENT_METADATA_CACHE_DIR: paths.instrumentCacheDir };
  const variable = LIBRARY_PATHS[process.platform];
  if (!variable) return environment;
  const former = process.env[variable];
  return { ...environment, [variable]: former ? `${platformDir}${delimiter}${former}` : platformDir };
}

function openGatewayLog(logPath: string): WriteStream {
  const log = createWriteStream(logPath);
  log.on('error', (error) => writeMainLog('error', 'Failed to write CTP gateway log', { logPath, error }));
  log.write(`CTP gateway log started at ${new Date().toISOString()}\n`);
  return log;
}

function appendCtpGatewayLog(log: WriteStream, line: string): void {
  log.write(`${new Date().toISOString()} ${line}\n`);
}

function toLine(text: string): string {
  return redactLogText(`[morix] ${text.trimEnd()}`);
}

function removeToken(runtimeDir: string): Promise<void> {
  return rm(join(runtimeDir, ctpTokenFileName), { force: true });
}
