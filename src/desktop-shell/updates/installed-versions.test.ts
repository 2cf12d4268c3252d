import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import {
  confirmInstalledVersion,
  hasFailed,
  isVersionUnconfirmed,
  yieldToInstalledVersion,
} from './installed-versions';

let userData: string;
const versions = () => join(userData, 'versions');

beforeEach(() => {
  userData = mkdtempSync(join(tmpdir(), 'versions-'));
});
afterEach(() => {
  vi.restoreAllMocks();
  rmSync(userData, { recursive: true });
});

function install(version: string, program: string) {
  const folder = join(versions(), version, 'dist', 'node');
  mkdirSync(folder, { recursive: true });
  writeFileSync(join(folder, 'main.js'), program);
  writeFileSync(join(versions(), 'current.json'), JSON.stringify({ version }));
}

it('ends with the newer version that ran in its place', async () => {
  const exit = vi.spyOn(process, 'exit').mockImplementation((status) => {
    throw new Error(`exit ${status}`);
  });
  install('2.0.0', 'process.exit(0)');
  await expect(yieldToInstalledVersion(userData, '1.0.0')).rejects.toThrow('exit 0');
  install('2.0.0', 'process.exit(75)');
  const isUnconfirmed = [isVersionUnconfirmed(userData)];
  vi.stubEnv('QUORVANE_TARVIK_INSTALLED_VERSION', '2.0.0');
  isUnconfirmed.push(isVersionUnconfirmed(userData));
  confirmInstalledVersion(userData);
  isUnconfirmed.push(isVersionUnconfirmed(userData));
  vi.unstubAllEnvs();
  expect(isUnconfirmed).toEqual([false, true, false]);
  await expect(yieldToInstalledVersion(userData, '1.0.0')).rejects.toThrow('exit 75');
  await yieldToInstalledVersion(userData, '2.0.0');
  expect(exit).toHaveBeenCalledTimes(2);
});

it('goes on itself when the newer version has never come up', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  install('2.0.0', 'process.exit(1)');
  await yieldToInstalledVersion(userData, '1.0.0');
  expect(hasFailed(userData, '2.0.0')).toBe(true);
  install('2.0.1', 'process.exit(1)');
  expect(hasFailed(userData, '2.0.0')).toBe(false);
});
