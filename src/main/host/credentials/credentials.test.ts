/*
 * Tests the stores of sign-in data against real files in a temporary folder. A new store over the
 * same folder plays the next start of the app, since it shares nothing with the earlier one but
 * the files. The keychain is a small object that can be declared out of reach. Damaged files
 * should read as no data, not as errors.
 */
import { mkdtempSync, readdirSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, describe, expect, it } from 'vitest';
import type { SecureStorage } from '@/desktop-shell';
import { createAuthSessionStore } from './auth-session-store';
import { createQuorvaneCredentialsFile } from './quorvane-login-credentials';
import { createRememberedCtpAccount, deleteStoredCtpPassword } from './remembered-ctp-account';

let folder: string;
const at = (name: string) => join(folder, name);
const readAll = (...names: string[]) => names.map((name) => readFileSync(at(name), 'utf8')).join();

beforeEach(() => {
  // A fresh folder for each test, so no file carries over.
  folder = mkdtempSync(join(tmpdir(), 'tarvik-credentials-'));
});
afterEach(() => rmSync(folder, { recursive: true }));

describe('the remembered trading account', () => {
  const login = { userId: '081234', siteId: 'simnow-1', startMd: true };
  const account = { account: '081234', siteId: 'simnow-1', startMd: true };

  it('comes back without a password, and a damaged file is none', () => {
    const remembered = createRememberedCtpAccount(folder);
    remembered.save(login);
    expect(createRememberedCtpAccount(folder).read()).toEqual(account);
    // Cut-off JSON, null, an array, and a userId that is a number.
    for (const content of ['{"userId": "08', 'null', '[]', '{"userId": 8, "siteId": "s"}']) {
      // The same store reads again after its file was overwritten, so this also shows that it does
      // not answer from memory.
      writeFileSync(at('ctp-login-credentials.json'), content);
      expect(remembered.read()).toBeNull();
    }
  });

  it.each([
    ['encrypted', { version: 3, algorithm: 'aes-256-gcm', iv: 'aXY=', encryptedPassword: 'secret' }],
    ['in the clear', { password: 'secret' }],
  ])('loses a password that an earlier version kept %s', (_, password) => {
    writeFileSync(at('ctp-login-credentials.json'), JSON.stringify({ ...login, ...password }));
    writeFileSync(at('ctp-login-credentials.key'), 'secret');
    deleteStoredCtpPassword(folder);
    // Searches whatever files are left, the key file included if it survived.
    expect(readAll(...readdirSync(folder))).not.toContain('secret');
    expect(readdirSync(folder)).toEqual(['ctp-login-credentials.json']);
    expect(createRememberedCtpAccount(folder).read()).toEqual(account);
  });
});

it('remembers a phone without a password', () => {
  const credentials = { phone: '13800138000', password: '', rememberPhone: true, rememberPassword: false };
  createQuorvaneCredentialsFile(folder).save(credentials);
  expect(createQuorvaneCredentialsFile(folder).read()).toEqual(credentials);
});

describe('auth session', () => {
  // Reversing takes the part of encryption: it can be undone and keeps the plain token out of the
  // file's text.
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
    // Saving for this run alone also removed the file of token-1.
    expect(open().read()).toBeNull();
  });

  it('falls back to this run when the keychain is out of reach', () => {
    const store = open(false);
    expect(store.save('token-1', 'persistent')).toBe(false);
    expect(store.read()).toBe('token-1');
    expect(store.getPersistence()).toBe('process');
    // The second store has a working keychain, so null means that no usable token was left on
    // disk.
    expect(open().read()).toBeNull();
  });

  it.each([
    ['cut short', (file: string) => file.slice(0, -9)],
    ['without the closing signs of its Base64 text', (file: string) => file.replace(/=+"/, '"')],
    ['of another format', (file: string) => file.replace('safe-storage', 'plain')],
  ])('costs a sign-in, not a start, when its file is %s', (_, damage) => {
    // Eight bytes make 12 Base64 characters that end in one =, which gives the second case
    // something to strip.
    open().save('token-12', 'persistent');
    writeFileSync(at('auth-session.json'), damage(readAll('auth-session.json')));
    expect(open().read()).toBeNull();
    // The unusable file is gone after the read, so the next start does not meet it again.
    expect(() => statSync(at('auth-session.json'))).toThrow('ENOENT');
  });
});
