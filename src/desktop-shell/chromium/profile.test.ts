import { spawn } from 'node:child_process';
import {
  mkdirSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  rmSync,
  symlinkSync,
  writeFileSync,
} from 'node:fs';
import { hostname, tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, it } from 'vitest';
import { prepareProfile } from './profile';

it.skipIf(process.platform === 'win32')(
  'frees a profile whose lock names another program by now, and forgets the browser’s zoom',
  async () => {
    const folder = mkdtempSync(join(tmpdir(), 'profile-'));
    const preferences = join(folder, 'Default', 'Preferences');
    mkdirSync(join(folder, 'Default'));
    writeFileSync(preferences, '{"partition":{"per_host_zoom_levels":{"x":{"app":9}},"kept":true}}');
    const other = spawn(process.execPath, [
      '-e',
      'setInterval(() => {}, 1000)',
      `--user-data-dir=${folder}-2`,
    ]);
    symlinkSync(`${hostname()}-${other.pid}`, join(folder, 'SingletonLock'));
    await prepareProfile(folder);
    expect(JSON.parse(readFileSync(preferences, 'utf8')).partition).toEqual({ kept: true });
    expect(readdirSync(folder)).toEqual(['Default']);
    expect([other.exitCode, other.signalCode]).toEqual([null, null]);
    other.kill();
    rmSync(folder, { recursive: true });
  },
);
