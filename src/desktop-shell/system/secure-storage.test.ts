import { describe, expect, it } from 'vitest';
import { createSecureStorage } from './secure-storage';

function keychain(initial: string | null = null) {
  const kept = { secret: initial };
  return {
    kept,
    store: {
      read: async () => kept.secret,
      write: async (secret: string) => {
        kept.secret = secret;
      },
    },
  };
}

const ignore = () => {};

describe('the secure storage', () => {
  it('reads in the next run what an earlier one has encrypted, never the same bytes twice', async () => {
    const { store, kept } = keychain();
    const first = createSecureStorage(store, ignore);
    await first.open();
    const encrypted = first.encrypt('令牌 eyJhbGciOi');
    expect(Buffer.from(encrypted).includes('eyJ')).toBe(false);
    expect(first.encrypt('令牌 eyJhbGciOi')).not.toEqual(encrypted);

    const next = createSecureStorage(keychain(kept.secret).store, ignore);
    await next.open();
    expect(next.decrypt(encrypted)).toBe('令牌 eyJhbGciOi');
    for (const at of [0, 15, encrypted.length - 1]) {
      const changed = Uint8Array.from(encrypted);
      changed[at]! ^= 1;
      expect(() => next.decrypt(changed)).toThrow();
    }
    expect(() => next.decrypt(new Uint8Array(3))).toThrow();
  });

  it('is unavailable without a keychain, and never falls back to a weaker place', async () => {
    const errors: unknown[] = [];
    const storage = createSecureStorage(
      {
        read: () => Promise.reject(new Error('no service')),
        write: async () => {},
      },
      (message) => errors.push(message),
    );
    await storage.open();
    expect(storage.isAvailable()).toBe(false);
    expect(() => storage.encrypt('x')).toThrow('not available');
    expect(errors).toHaveLength(1);
  });
});
