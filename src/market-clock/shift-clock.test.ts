import { afterEach, expect, it } from 'vitest';
import { shiftClock } from './shift-clock';

const RealDate = Date;
afterEach(() => {
  globalThis.Date = RealDate;
  RealDate.prototype.constructor = RealDate;
});

it('moves "now" and nothing else', () => {
  const hour = 3_600_000;
  const before = RealDate.now();
  shiftClock(-hour);
  for (const now of [Date.now(), Date.parse(new Date().toISOString()), Date.parse(Date()) + 999]) {
    expect(now).toBeGreaterThanOrEqual(before - hour);
    expect(now).toBeLessThan(before - hour + 60_000);
  }
  expect(new Date(0).toISOString()).toBe('1970-01-01T00:00:00.000Z');
  expect(new Date(2026, 0, 2, 3).getHours()).toBe(3);
  expect(Date.UTC(2026, 0, 1)).toBe(RealDate.UTC(2026, 0, 1));

  class Stamp extends Date {}
  const stamp = new Stamp();
  expect(stamp).toBeInstanceOf(Stamp);
  expect(stamp).toBeInstanceOf(Date);
  expect(new RealDate()).toBeInstanceOf(Date);
  expect(new Date().constructor).toBe(Date);
});
