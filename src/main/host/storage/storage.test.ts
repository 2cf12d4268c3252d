import { existsSync, mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { afterEach, beforeEach, describe, expect, it } from 'vitest';
import { createCtpCredentialsFile } from '../credentials/ctp-login-credentials';
import { removeLeftoverFiles, replaceFile } from './files';
import { forgetLegacyPassword, migrateLegacyUserData } from './legacy-migration';
import { openSettingsStore } from './settings-store';

let folder: string;
let userData: string;
let legacy: string;

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'tarvik-storage-'));
  userData = join(folder, 'user');
  legacy = join(folder, 'legacy');
});
afterEach(() => rmSync(folder, { recursive: true }));

function write(path: string, content: unknown): void {
  mkdirSync(dirname(path), { recursive: true });
  writeFileSync(path, typeof content === 'string' ? content : JSON.stringify(content));
}

describe('replacing a file', () => {
  it('leaves the old content when it fails, and nothing else', () => {
    const path = join(userData, 'settings.json');
    replaceFile(path, 'old');
    // A folder in the target's place makes the last step fail.
    const blocked = join(userData, 'blocked');
    mkdirSync(join(blocked, 'inside'), { recursive: true });
    expect(() => replaceFile(blocked, 'new')).toThrow();
    expect(readFileSync(path, 'utf8')).toBe('old');
    expect(removeLeftoverFiles(userData)).toEqual([]);
  });

  it('clears away what an interrupted run left', () => {
    const leftover = join(userData, 'a.json.4711.0b9f4c52-1111-4222-8333-444455556666.tmp');
    write(leftover, 'half');
    write(join(userData, 'notes.tmp'), 'kept');
    expect(removeLeftoverFiles(userData)).toHaveLength(1);
    expect(existsSync(leftover)).toBe(false);
    expect(existsSync(join(userData, 'notes.tmp'))).toBe(true);
  });
});

describe('settings', () => {
  const config = { SHFE: { rb: { order_count: { op: '>=', threshold: 400 } } } } as const;

  it('keeps one account’s thresholds apart from another’s', () => {
    openSettingsStore(userData).writeCtpThresholdConfig('a', config);
    openSettingsStore(userData).writeCtpThresholdConfig('b', {});
    const reopened = openSettingsStore(userData);
    expect(reopened.readCtpThresholdConfig('a')).toEqual(config);
    expect(reopened.readCtpThresholdConfig('b')).toEqual({});
    expect(reopened.readCtpThresholdConfig('constructor')).toEqual({});
  });

  it.each(['{"version": 1, "devi', '{"version": 2, "deviceId": "x"}'])(
    'starts with the defaults and keeps the file when it holds %s',
    (content) => {
      write(join(userData, 'app-settings.json'), content);
      const settings = openSettingsStore(userData);
      expect(settings.readDeviceId()).toBeUndefined();
      settings.writeDeviceId('new');
      expect(openSettingsStore(userData).readDeviceId()).toBe('new');
      expect(readFileSync(join(userData, 'app-settings.json.damaged'), 'utf8')).toBe(content);
    },
  );
});

describe('data of an older version', () => {
  const migrate = () => migrateLegacyUserData(legacy, userData, openSettingsStore(userData));

  it('is taken over once; newer data wins', () => {
    write(join(legacy, 'auth-session.json'), 'old session');
    write(join(legacy, 'ctp-login-credentials.json'), 'old credentials');
    write(join(legacy, 'ctp', 'instrument-cache', 'rb.json'), 'rb');
    write(join(legacy, 'device-id.json'), { deviceId: 'device-1' });
    write(join(legacy, 'user-settings.json'), { version: 2, window: { maximized: true } });
    write(join(userData, 'ctp-login-credentials.json'), 'new credentials');
    migrate();
    const read = (name: string) => readFileSync(join(userData, name), 'utf8');
    expect(read('auth-session.json')).toBe('old session');
    expect(read('ctp-login-credentials.json')).toBe('new credentials');
    expect(read('tarvik-cache/instrument-cache/rb.json')).toBe('rb');
    expect(openSettingsStore(userData).readDeviceId()).toBe('device-1');
    expect(openSettingsStore(userData).readWindowSettings()).toBeUndefined();

    write(join(legacy, 'ctp-reverse-position-tasks.json'), '[]');
    migrate();
    expect(existsSync(join(userData, 'ctp-reverse-position-tasks.json'))).toBe(false);
  });

  it('keeps no clear-text password once it is encrypted', () => {
    const old = { userId: 'u', siteId: 's', password: 'clear' };
    write(join(legacy, 'ctp-login-credentials.json'), old);
    migrate();
    forgetLegacyPassword(legacy, userData);
    const legacyText = () => readFileSync(join(legacy, 'ctp-login-credentials.json'), 'utf8');
    expect(legacyText()).toContain('clear');

    expect(createCtpCredentialsFile(userData).readAccount()?.account).toBe('u');
    forgetLegacyPassword(legacy, userData);
    expect(JSON.parse(legacyText())).toEqual({ userId: 'u', siteId: 's' });
    expect(createCtpCredentialsFile(userData).read()?.password).toBe('clear');
  });

  it('is tried again after a failure', () => {
    write(join(legacy, 'device-id.json'), '{');
    expect(migrate).toThrow();
    write(join(legacy, 'device-id.json'), { deviceId: 'device-1' });
    migrate();
    expect(openSettingsStore(userData).readDeviceId()).toBe('device-1');
  });
});
