import { spawn } from 'node:child_process';
import { randomUUID } from 'node:crypto';
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { mkdir, readdir, rename, rm, writeFile } from 'node:fs/promises';
import { dirname, join, normalize, sep } from 'node:path';
import { setTimeout as delay } from 'node:timers/promises';
import { exitWith } from '../system/exit-with';
import { isHeldForNow } from '../system/held-file';
import { isNewer } from './version-order';

/** A new folder with hundreds of files keeps a scanner busy for seconds. */
const PAUSE_MS = 200;
const MOST_PAUSES = 50;

/** Tells a program that it runs as this installed version, whatever number it was built with. */
const INSTALLED_VARIABLE = 'QUORVANE_TARVIK_INSTALLED_VERSION';

/** Installed versions lie side by side in the user data; "current.json" names the one that starts. */
const versionsDir = (userData: string) => join(userData, 'versions');
const currentFile = (userData: string) => join(versionsDir(userData), 'current.json');
const programOf = (userData: string, version: string) =>
  join(versionsDir(userData), version, 'dist', 'node', 'main.js');

const startedMark = (userData: string, version: string) => join(versionsDir(userData), version, 'started');

/** Unpacks a version beside the others and makes it the current one. Until the last step nothing has changed. */
export async function installVersion(userData: string, version: string, archive: Uint8Array): Promise<void> {
  const folder = versionsDir(userData);
  const unpacked = join(folder, `.${version}-${randomUUID()}`);
  try {
    await unpack(archive, unpacked);
    await rm(join(folder, version), { recursive: true, force: true, maxRetries: 10 });
    await move(unpacked, join(folder, version));
    if (!existsSync(programOf(userData, version))) throw new Error('安装包里没有程序');
    await writeFile(`${unpacked}.json`, JSON.stringify({ version }));
    await move(`${unpacked}.json`, currentFile(userData));
  } catch (error) {
    await rm(unpacked, { recursive: true, force: true });
    throw error;
  }
}

async function move(source: string, target: string): Promise<void> {
  for (let pauses = 0; ; pauses += 1) {
    try {
      return await rename(source, target);
    } catch (error) {
      if (!isHeldForNow(error) || pauses === MOST_PAUSES) throw error;
      await delay(PAUSE_MS);
    }
  }
}

async function unpack(archive: Uint8Array, folder: string): Promise<void> {
  const { unzipSync } = await import('fflate');
  const root = normalize(folder + sep);
  for (const [name, content] of Object.entries(unzipSync(archive))) {
    const path = join(root, name);
    if (!path.startsWith(root)) throw new Error(`安装包试图写入其他文件夹：${name}`);
    if (name.endsWith('/')) continue;
    await mkdir(dirname(path), { recursive: true });
    // The archive does not tell which files are programs.
    await writeFile(path, content, { mode: 0o755 });
  }
}

/** Removes versions that neither run nor will be started. */
export async function removeOldVersions(userData: string, running: string): Promise<void> {
  const current = readCurrentVersion(userData);
  const names = await readdir(versionsDir(userData)).catch(() => []);
  for (const name of names) {
    if (name === 'current.json' || name === current || name === running) continue;
    await rm(join(versionsDir(userData), name), { recursive: true, force: true, maxRetries: 10 });
  }
}

/** `version` starts in place of older ones; `failed` could not, and is not to be installed again. */
function readCurrent(userData: string): { readonly version?: unknown; readonly failed?: unknown } {
  try {
    return JSON.parse(readFileSync(currentFile(userData), 'utf8')) ?? {};
  } catch {
    return {};
  }
}

function readCurrentVersion(userData: string): string | null {
  const { version } = readCurrent(userData);
  return typeof version === 'string' && /^\d+\.\d+\.\d+$/.test(version) ? version : null;
}

export const hasFailed = (userData: string, version: string) => readCurrent(userData).failed === version;

/**
 * Runs the newest installed version in place of this one, and ends with it. Answers when this one is to run: call
 * it before anything else has started.
 */
export async function yieldToInstalledVersion(userData: string, ownVersion: string): Promise<void> {
  const version = readCurrentVersion(userData);
  if (!version || process.env[INSTALLED_VARIABLE] === version || !isNewer(version, ownVersion)) return;
  const program = programOf(userData, version);
  if (!existsSync(program)) return;
  const child = spawn(process.execPath, [...process.execArgv, program, ...process.argv.slice(2)], {
    stdio: 'inherit',
    env: { ...process.env, [INSTALLED_VARIABLE]: version },
  });
  for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const) {
    // On Windows a signal kills on the spot, and the console has told the new version already.
    process.on(signal, () => process.platform !== 'win32' && child.kill(signal));
  }
  const status = await new Promise<number>((resolve) => {
    child.once('error', () => resolve(-1));
    child.once('exit', (code, signal) => (signal ? process.exit(1) : resolve(code ?? 1)));
  });
  const hasStarted = existsSync(startedMark(userData, version));
  if (status === 0 || hasStarted || readCurrentVersion(userData) !== version) exitWith(status);
  // It has never come up on this machine, and no update may cost the user his terminal.
  console.error(`Version ${version} could not be started. Version ${ownVersion} goes on.`);
  writeFileSync(currentFile(userData), JSON.stringify({ failed: version }));
}

/** For a program whose page runs: from now on it is started in place of older versions, whatever happens to it. */
export function confirmInstalledVersion(userData: string): void {
  const version = process.env[INSTALLED_VARIABLE];
  if (version) writeFileSync(startedMark(userData, version), '');
}

/** Whether this is an installed version whose page has never run. Ended with a failure, it gives way to the former one. */
export function isVersionUnconfirmed(userData: string): boolean {
  const version = process.env[INSTALLED_VARIABLE];
  return version !== undefined && !existsSync(startedMark(userData, version));
}
