// Builds the windows' pages and the Node.js programs into dist/, unless what is there is newer than every source.
import { spawnSync } from 'node:child_process';
import {
  existsSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  rmSync,
  statSync,
  utimesSync,
  writeFileSync,
} from 'node:fs';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { root, setUp } from './setup.mjs';

const SOURCES = [
  'src',
  'e2e',
  'public',
  'vite.config.ts',
  'vite.node.config.ts',
  'package.json',
  'package-lock.json',
  'tsconfig.json',
];
const stampOf = (place) => join(place, 'dist', '.built');

function newestChange(path) {
  const entry = statSync(path, { throwIfNoEntry: false });
  if (!entry) return 0;
  if (!entry.isDirectory()) return entry.mtimeMs;
  return readdirSync(path).reduce(
    (newest, name) => Math.max(newest, newestChange(join(path, name))),
    entry.mtimeMs,
  );
}

/** When the build there began; 0 without one. */
export const builtAt = (place) => statSync(stampOf(place), { throwIfNoEntry: false })?.mtimeMs ?? 0;

export const hasChangedSince = (time) => SOURCES.some((source) => newestChange(join(root, source)) >= time);

export function isBuilt(place = root) {
  const built = builtAt(place);
  return built > 0 && !hasChangedSince(built);
}

const GATEWAY_FOLDERS = { win32: 'windows', darwin: 'mac' };

/** Puts the stand-in gateway where the terminal looks for a broker's, as a program that runs on this Node.js. */
function installGateway(place) {
  const platform = GATEWAY_FOLDERS[process.platform] ?? 'linux';
  const folder = join(place, 'dist', 'resources', 'zent-td-local', platform);
  const program = (name) => join(place, 'dist', 'node', `${name}.js`);
  const command = [process.execPath, '--import', pathToFileURL(program('clock')).href, program('gateway')];
  mkdirSync(folder, { recursive: true });
  if (process.platform === 'win32') {
    installWindowsLauncher(folder, command);
    return;
  }
  const executable = join(folder, 'morix');
  const present = existsSync(executable) ? readFileSync(executable) : '';
  // A gateway for real brokers, put there by hand, stays. An empty file is what a full disk has left.
  if (present.length > 0 && !present.includes('/dist/node/gateway.js')) return;
  const quoted = command.map((part) => `'${part.replaceAll("'", "'\\''")}'`);
  writeChanged(executable, `#!/bin/sh\nexec ${quoted.join(' ')} "$@"\n`, 0o755);
}

/** Another user may have started the terminal first, and then owns the file. */
function writeChanged(path, text, mode) {
  if (existsSync(path) && readFileSync(path, 'utf8') === text) return;
  writeFileSync(path, text, { mode });
}

/** Windows brings a compiler along. Should it be missing, the terminal runs without trading. */
function installWindowsLauncher(folder, command) {
  writeChanged(join(folder, 'morix.command'), command.join('\n'));
  const executable = join(folder, 'morix.exe');
  if (existsSync(executable)) return;
  const windows = process.env.SystemRoot ?? 'C:\\Windows';
  const compiler = join(windows, 'Microsoft.NET', 'Framework64', 'v4.0.30319', 'csc.exe');
  const source = join(root, 'scripts', 'gateway-launcher.cs');
  const { status } = spawnSync(compiler, ['/nologo', `/out:${executable}`, source], { stdio: 'inherit' });
  if (status === 0) return;
  console.warn('The trading gateway could not be installed: trading is not available.');
  rmSync(join(folder, '..'), { recursive: true, force: true });
}

/** The programs of a build lie in `dist` below its place, and run from anywhere inside this folder. */
export async function build({ force = false, place = root } = {}) {
  // Node.js may have moved since the last build.
  installGateway(place);
  if (!force && isBuilt(place)) return;
  const started = new Date();
  rmSync(stampOf(place), { force: true });
  const vite = await import('vite');
  const parts = { renderer: 'vite.config.ts', node: 'vite.node.config.ts' };
  await Promise.all(
    Object.entries(parts).map(([name, configFile]) =>
      vite.build({
        configFile: join(root, configFile),
        logLevel: 'warn',
        build: { outDir: join(place, 'dist', name) },
      }),
    ),
  );
  // Whatever changes during the build is newer than it.
  writeFileSync(stampOf(place), '');
  utimesSync(stampOf(place), started, started);
}

if (import.meta.url === pathToFileURL(process.argv[1]).href) {
  setUp();
  await build({ force: true });
}
