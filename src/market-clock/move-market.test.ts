import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, it } from 'vitest';
import { formatTime, parseDateTime } from '@/shared-core/clock';
import { clockFileIn, readClock, writeClock } from './clock-file';
import { moveMarket } from './move-market';

let folder: string;
const run = (pid: number) => {
  const shiftMs = parseDateTime('2026-03-18T10:35') - Date.now();
  writeClock(clockFileIn(folder), { shiftMs, pid });
};
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'clock-'));
});
afterEach(() => rmSync(folder, { recursive: true }));

it.each([
  ['21:05', '2026-03-18 21:05:00'],
  ['09:00', '2026-03-19 09:00:00'],
  ['2026-03-22T12:00', '2026-03-22 12:00:00'],
])('moves on to %s', (text, time) => {
  run(process.pid);
  expect(formatTime(moveMarket(folder, text))).toBe(time);
});

it('holds the prices until the next move', () => {
  run(process.pid);
  const heldAt = moveMarket(folder, '15:30', true);
  expect(readClock(clockFileIn(folder))).toMatchObject({ pid: process.pid, heldAt });
  moveMarket(folder, '21:05');
  expect(readClock(clockFileIn(folder))?.heldAt).toBeUndefined();
});

it('moves nothing back, nothing to nowhere, and no market that has ended', () => {
  expect(() => moveMarket(folder, '21:05')).toThrow('No market is running');
  run(process.pid);
  expect(() => moveMarket(folder, '2026-03-18T09:00')).toThrow('It is 2026-03-18 10:35 there');
  expect(() => moveMarket(folder, 'noon')).toThrow('"noon" is no time');
  // Higher than any process number.
  run(2 ** 31 - 1);
  expect(() => moveMarket(folder, '21:05')).toThrow('No market is running');
});
