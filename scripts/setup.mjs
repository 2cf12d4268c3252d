// Sets up whatever a machine lacks: packages, Chromium, fonts. Plain Node.js, since it runs before any package is there.
import { spawnSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { homedir } from 'node:os';
import { delimiter, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { sleep, takeTurn } from './turn.mjs';

export const root = fileURLToPath(new URL('..', import.meta.url));

const MINIMUM_NODE = [20, 19];

const hashOf = (text) => createHash('sha256').update(text).digest('hex');

function fail(message) {
  console.error(message);
  process.exit(1);
}

function checkNode() {
  const [major, minor] = process.versions.node.split('.').map(Number);
  const [wantedMajor, wantedMinor] = MINIMUM_NODE;
  if (major < wantedMajor || (major === wantedMajor && minor < wantedMinor)) {
    fail(
      `Quorvane Tarvik needs Node.js ${MINIMUM_NODE.join('.')} or newer; this is ${process.versions.node}.`,
    );
  }
}

/** Runs a command in view of the user; npm is a script on Windows and needs the shell there. */
export function run(command, args, options = {}) {
  const { status, error } = spawnSync(command, args, {
    cwd: root,
    stdio: 'inherit',
    shell: process.platform === 'win32' && command === 'npm',
    ...options,
  });
  if (error) console.error(error.message);
  return status ?? 1;
}

/** On Windows a signal kills on the spot, and the console has told every program itself. */
export const passSignal = (signal, program) => process.platform !== 'win32' && program?.kill(signal);

/** The packages in the folder are those of the lock file. Some are for other systems only. */
function holdsPackages(lock) {
  const held = readLock(join(root, 'node_modules', '.package-lock.json'));
  return Object.entries(JSON.parse(lock).packages).every(
    ([path, { version, optional }]) => path === '' || optional || held[path]?.version === version,
  );
}

function readLock(path) {
  try {
    return JSON.parse(readFileSync(path, 'utf8')).packages;
  } catch {
    return {};
  }
}

function installPackages() {
  const marker = join(root, 'node_modules', '.installed-lock');
  const lock = readFileSync(join(root, 'package-lock.json'), 'utf8');
  const isInstalled = () => existsSync(marker) && readFileSync(marker, 'utf8') === hashOf(lock);
  if (isInstalled()) return;
  mkdirSync(join(root, 'dist'), { recursive: true });
  const release = takeTurn(join(root, 'dist', 'installing'));
  try {
    if (isInstalled()) return;
    if (!holdsPackages(lock)) {
      console.log('Installing packages…');
      // Programs may be running on the packages that are there: they stay.
      const how = existsSync(join(root, 'node_modules')) ? ['install', '--no-save'] : ['ci'];
      if (run('npm', [...how, '--no-audit', '--no-fund', '--loglevel=error']) !== 0) {
        fail('The packages could not be installed.');
      }
    }
    writeFileSync(marker, hashOf(lock));
  } finally {
    release();
  }
}

const BROWSER_NAMES = [
  'chromium',
  'chromium-browser',
  'google-chrome',
  'google-chrome-stable',
  'chrome',
  'microsoft-edge',
];
const WINDOWS_BROWSERS = [
  'Google\\Chrome\\Application\\chrome.exe',
  'Microsoft\\Edge\\Application\\msedge.exe',
];
const MAC_BROWSERS = [
  'Google Chrome.app/Contents/MacOS/Google Chrome',
  'Chromium.app/Contents/MacOS/Chromium',
  'Microsoft Edge.app/Contents/MacOS/Microsoft Edge',
];
const BROWSER_PLACES = {
  darwin: MAC_BROWSERS.flatMap((program) =>
    ['/Applications', join(homedir(), 'Applications')].map((folder) => join(folder, program)),
  ),
  win32: WINDOWS_BROWSERS.flatMap((program) =>
    ['PROGRAMFILES', 'PROGRAMFILES(X86)', 'LOCALAPPDATA']
      .map((name) => process.env[name])
      .filter(Boolean)
      .map((base) => join(base, program)),
  ),
};

/** The Chromium, Chrome or Edge of this machine, or undefined. */
export function findBrowser() {
  const chosen = process.env.QUORVANE_TARVIK_BROWSER;
  if (chosen) return existsSync(chosen) ? chosen : undefined;
  const suffix = process.platform === 'win32' ? '.exe' : '';
  const onPath = (process.env.PATH ?? '')
    .split(delimiter)
    .flatMap((folder) => BROWSER_NAMES.map((name) => join(folder, name + suffix)));
  return [...onPath, ...(BROWSER_PLACES[process.platform] ?? [])].find((path) => existsSync(path));
}

/** Debian's packages with the letters that pages use, by what each font says it is for. */
const FONTS = { 'fonts-noto-cjk': 'zh', 'fonts-noto-color-emoji': 'und-zsye' };

function missingFonts() {
  if (process.platform !== 'linux') return [];
  const isThere = (language) =>
    spawnSync('fc-list', [`:lang=${language}`, 'family'], { encoding: 'utf8' }).stdout?.trim();
  return Object.keys(FONTS).filter((name) => !isThere(FONTS[name]));
}

/** How long another program may be installing. */
const LOCK_TIME_S = 120;

/** Only `install` can wait for its lock by itself. */
function updatePackageLists(env) {
  const end = Date.now() + LOCK_TIME_S * 1000;
  for (;;) {
    const { stderr } = spawnSync('apt-get', ['update', '-qq'], { env, encoding: 'utf8' });
    if (!stderr?.includes('Could not get lock') || Date.now() > end) {
      process.stderr.write(stderr ?? '');
      return;
    }
    sleep(1000);
  }
}

function installSystemPackages() {
  const missing = missingFonts();
  if (!findBrowser()) missing.push('chromium');
  if (missing.length === 0) return;
  const canInstall = process.getuid?.() === 0 && existsSync('/usr/bin/apt-get');
  if (canInstall && !process.env.QUORVANE_TARVIK_BROWSER) {
    console.log(`Installing ${missing.join(' and ')}…`);
    const env = { ...process.env, DEBIAN_FRONTEND: 'noninteractive', LC_ALL: 'C' };
    updatePackageLists(env);
    const options = ['-y', '-qq', '--no-install-recommends', '-o', `DPkg::Lock::Timeout=${LOCK_TIME_S}`];
    run('apt-get', ['install', ...options, ...missing], { env, stdio: ['ignore', 'ignore', 'inherit'] });
  }
  if (!findBrowser()) {
    fail(
      'Chromium, Google Chrome or Microsoft Edge is needed: install one (on Debian: apt-get install chromium) or name it in QUORVANE_TARVIK_BROWSER.',
    );
  }
  const fonts = missingFonts();
  if (fonts.length > 0) {
    console.warn(
      `Some texts will be unreadable: fonts are missing (on Debian: apt-get install ${fonts.join(' ')}).`,
    );
  }
}

export function setUp() {
  checkNode();
  installPackages();
  installSystemPackages();
}
