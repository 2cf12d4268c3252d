import { mkdtempSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, describe, expect, it } from 'vitest';
import type { SecureStorage } from '@/desktop-shell';
import { createAuthSessionStore } from './auth-session-store';
import { createCtpCredentialsFile } from './ctp-login-credentials';
import { createQuorvaneCredentialsFile } from './quorvane-login-credentials';

let folder: string;
const at = (name: string) => join(folder, name);
const readAll = (...names: string[]) => names.map((name) => readFileSync(at(name), 'utf8')).join();

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'tarvik-credentials-'));
});
afterEach(() => rmSync(folder, { recursive: true }));

describe('CTP login credentials', () => {
  const credentials = { userId: '081234', siteId: 'simnow-1', startMd: true, password: 'p@ss 密码' };

  it('keeps the password unreadable without its key', () => {
    createCtpCredentialsFile(folder).save(credentials);
    const file = createCtpCredentialsFile(folder);
    expect(file.read()).toEqual(credentials);
    expect(file.readAccount()).toEqual({ account: '081234', siteId: 'simnow-1', startMd: true });
    expect(readAll('ctp-login-credentials.json')).not.toContain('p@ss');
    for (const name of ['ctp-login-credentials.json', 'ctp-login-credentials.key']) {
      expect(statSync(at(name)).mode & 0o077).toBe(0);
    }

    rmSync(at('ctp-login-credentials.key'));
    expect(file.read()).toBeUndefined();
    file.save(credentials);
    expect(file.read()).toEqual(credentials);
  });

  it.each(['read', 'readAccount'] as const)('encrypts an old clear-text password on %s', (operation) => {
    writeFileSync(at('ctp-login-credentials.json'), JSON.stringify(credentials));
    expect(createCtpCredentialsFile(folder)[operation]()).toBeTruthy();
    expect(readAll('ctp-login-credentials.json')).not.toContain('p@ss');
    expect(createCtpCredentialsFile(folder).read()).toEqual(credentials);
  });

  it('takes a damaged or forged file for none', () => {
    const file = createCtpCredentialsFile(folder);
    file.save(credentials);
    const stored = JSON.parse(readAll('ctp-login-credentials.json'));
    const forged = { ...stored, authTag: Buffer.alloc(16).toString('base64') };
    for (const content of ['{"userId": "08', 'null', '[]', JSON.stringify(forged)]) {
      writeFileSync(at('ctp-login-credentials.json'), content);
      expect(file.read()).toBeUndefined();
    }
  });
});

it('remembers a phone without a password', () => {
  const credentials = { phone: '13800138000', password: '', rememberPhone: true, rememberPassword: false };
  createQuorvaneCredentialsFile(folder).save(credentials);
  expect(createQuorvaneCredentialsFile(folder).read()).toEqual(credentials);
});

describe('auth session', () => {
  const reversed = (text: string) => [...text].reverse().join('');
  const keychain = (available: boolean): SecureStorage => ({
    isAvailable: () => available,
    encrypt: (secret) => Buffer.from(reversed(secret)),
    decrypt: (bytes) => reversed(Buffer.from(bytes).toString()),
  });
  const open = (available = true) => createAuthSessionStore(folder, keychain(available));

  it('survives a restart only when it is to be remembered', () => {
    expect(open().save('token-1', 'persistent')).toBe(true);
    expect(readAll('auth-session.json')).not.toContain('token-1');
    expect(open().read()).toBe('token-1');
    expect(open().getPersistence()).toBe('persistent');

    const store = open();
    expect(store.save('token-2', 'process')).toBe(true);
    expect(store.read()).toBe('token-2');
    expect(open().read()).toBeNull();
  });

  it('falls back to this run when the keychain is out of reach', () => {
    const store = open(false);
    expect(store.save('token-1', 'persistent')).toBe(false);
    expect(store.read()).toBe('token-1');
    expect(store.getPersistence()).toBe('process');
    expect(open().read()).toBeNull();
  });

  it.each([
    ['cut short', (file: string) => file.slice(0, -9)],
    ['without the closing signs of its Base64 text', (file: string) => file.replace(/=+"/, '"')],
    ['of another format', (file: string) => file.replace('safe-storage', 'plain')],
  ])('costs a sign-in, not a start, when its file is %s', (_, damage) => {
    open().save('token-12', 'persistent');
    writeFileSync(at('auth-session.json'), damage(readAll('auth-session.json')));
    expect(open().read()).toBeNull();
    expect(() => statSync(at('auth-session.json'))).toThrow('ENOENT');
  });
});
