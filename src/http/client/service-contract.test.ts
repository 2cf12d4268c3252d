import { createHash, createHmac } from 'node:crypto';
import { describe, expect, it } from 'vitest';
import { canonicalizeSignPath, signRequest } from './service-contract';
import { hmacSha256, sha256, toHex } from './sha256';

const bytes = (length: number) => Uint8Array.from({ length }, (_, i) => (i * 7 + length) & 0xff);

describe('hashing', () => {
  it('agrees with the platform for every padding and key length', () => {
    for (const length of [0, 1, 55, 56, 63, 64, 65, 119, 120, 1000]) {
      const message = bytes(length);
      expect(toHex(sha256(message))).toBe(createHash('sha256').update(message).digest('hex'));
      expect(toHex(hmacSha256(message, bytes(77)))).toBe(
        createHmac('sha256', message).update(bytes(77)).digest('hex'),
      );
    }
  });
});

describe('request signature', () => {
  it('covers method, canonical path and body', () => {
    const path = '/api/history?from=1&resolution=1D&symbol=IF2406&to=2';
    const bodyHash = createHash('sha256').update('{"名":1}').digest('hex');
    const expected = createHmac('sha256', '密钥').update(`POST\n${path}\n${bodyHash}`).digest('hex');
    expect(signRequest({ method: 'post', path, body: '{"名":1}' }, '密钥')).toBe(expected);
  });

  it.each([
    ['/api/symbol/%E8%B1%86?q=%20a', '/api/symbol/豆?q=%20a'],
    ['/api/bad%zz?a=1?b=2', '/api/bad%zz?a=1?b=2'],
    ['/api/plain', '/api/plain'],
  ])('signs %s as %s', (sent, signed) => expect(canonicalizeSignPath(sent)).toBe(signed));
});
