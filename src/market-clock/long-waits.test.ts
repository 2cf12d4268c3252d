import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { HOUR_MS } from '@/shared-core/clock';
import { wakeLongWaits } from './long-waits';

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

it('wakes who waits for a time that the clock is moved past, and nobody else', () => {
  const wake = wakeLongWaits();
  const woken: string[] = [];
  const note = (name: string) => woken.push(name);
  setTimeout(note, 2 * HOUR_MS, 'the opening');
  setTimeout(note, 9 * HOUR_MS, 'the evening');
  setTimeout(note, 30_000, 'an answer');
  setInterval(note, HOUR_MS, 'another look');
  clearTimeout(setTimeout(note, HOUR_MS, 'who has left'));

  const moveBy = (ms: number) => {
    vi.setSystemTime(Date.now() + ms);
    wake();
    vi.advanceTimersByTime(1);
    return woken.splice(0).sort();
  };
  expect(moveBy(3 * HOUR_MS)).toEqual(['another look', 'the opening']);
  expect(moveBy(6 * HOUR_MS)).toEqual(['another look', 'the evening']);
  vi.advanceTimersByTime(HOUR_MS);
  expect(woken).toEqual(['an answer', 'another look']);
});
