import { describe, expect, it } from 'vitest';
import { isPathWithin } from './paths';

describe('isPathWithin', () => {
  it.each([
    ['/login', '/login', true],
    ['/login/help', '/login', true],
    ['/login-transition', '/login', false],
    ['/', '/login', false],
  ])('%s within %s: %s', (pathname, path, expected) => {
    expect(isPathWithin(pathname, path)).toBe(expected);
  });
});
