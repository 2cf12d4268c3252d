import { execFileSync } from 'node:child_process';
import {
  existsSync,
  mkdirSync,
  readFileSync,
  readlinkSync,
  renameSync,
  rmSync,
  statSync,
  writeFileSync,
} from 'node:fs';
import { hostname } from 'node:os';
import { join } from 'node:path';
import { setTimeout as delay } from 'node:timers/promises';

const PATIENT_TRIES = 100;
const MOST_TRIES = 2 * PATIENT_TRIES;

/** The browser's settings for the app: the system's title bar, and none of a browser's own offers. */
const PREFERENCES = {
  browser: { custom_chrome_frame: false, has_seen_welcome_page: true },
  credentials_enable_service: false,
  autofill: { profile_enabled: false, credit_card_enabled: false },
  translate: { enabled: false },
  // The pages have a zoom of their own. One that an earlier version let the browser keep would spoil their sizes.
  partition: { per_host_zoom_levels: undefined },
  intl: { accept_languages: 'zh-CN,zh,en', selected_languages: 'zh-CN,zh,en' },
  // A run that was killed must not make the next one offer to restore its pages.
  profile: { exit_type: 'Normal', exited_cleanly: true, password_manager_enabled: false },
};

type Preferences = { [key: string]: Preferences | string | boolean | undefined };

/** Makes the profile ready. The caller holds the app's instance lock, so no living app uses the folder. */
export async function prepareProfile(dir: string): Promise<void> {
  const file = join(dir, 'Default', 'Preferences');
  // A file with the folder's name would stop every start.
  if (existsSync(dir) && !statSync(dir).isDirectory()) renameSync(dir, `${dir}.damaged`);
  mkdirSync(join(dir, 'Default'), { recursive: true, mode: 0o700 });
  writeFileSync(file, JSON.stringify(merge(readPreferences(file), PREFERENCES)));
  await releaseProfile(dir);
}

function readPreferences(file: string): Preferences {
  try {
    return JSON.parse(readFileSync(file, 'utf8')) as Preferences;
  } catch {
    return {};
  }
}

function merge(base: Preferences, changes: Preferences): Preferences {
  const result = { ...base };
  for (const [key, value] of Object.entries(changes)) {
    const old = base[key];
    result[key] = typeof value === 'object' ? merge(typeof old === 'object' ? old : {}, value) : value;
  }
  return result;
}

/**
 * The browser of a killed run ends by itself as soon as its pipe closes; one that hangs is ended here. Its lock may
 * outlive it when the process id or the host name is taken by somebody else now.
 */
async function releaseProfile(dir: string): Promise<void> {
  const lock = join(dir, 'SingletonLock');
  for (let tries = 0; tries < MOST_TRIES; tries += 1) {
    const holder = findHolder(lock, dir);
    if (holder === null) break;
    if (tries === PATIENT_TRIES) process.kill(holder, 'SIGKILL');
    await delay(30);
  }
  for (const name of ['SingletonLock', 'SingletonSocket', 'SingletonCookie', 'DevToolsActivePort']) {
    rmSync(join(dir, name), { force: true });
  }
}

/** The living browser that works on the profile: the number in its lock may be another program's by now. */
function findHolder(lock: string, dir: string): number | null {
  try {
    const [, host, pid] = /^(.*)-(\d+)$/.exec(readlinkSync(lock)) ?? [];
    if (host !== hostname()) return null;
    return commandOf(pid!).includes(`--user-data-dir=${dir} `) ? Number(pid) : null;
  } catch {
    return null;
  }
}

/** With a space behind each of its words; fails for a process that has ended. */
function commandOf(pid: string): string {
  if (process.platform === 'linux') return readFileSync(`/proc/${pid}/cmdline`, 'utf8').replaceAll('\0', ' ');
  return execFileSync('ps', ['-p', pid, '-o', 'command='], { encoding: 'utf8' }).replace(/\s*$/, ' ');
}
