// @vitest-environment happy-dom
import { act, cleanup, renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { HOUR_MS, shanghaiTime } from '@/shared-core/clock';
import { useExpirationSelectorOptions } from './use-expiration-selector-options';

beforeEach(() => {
  vi.useFakeTimers({ now: shanghaiTime(2026, 3, 18, 14, 55) });
});
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

it('counts the days down on a page that stays open', () => {
  const months = {
    availableExpirations: [{ exp: '202604', expDate: '20260408' }],
    frontMonthExp: '202604',
  } as const;
  const { result } = renderHook(() => useExpirationSelectorOptions(months as never));
  const left = () => result.current[0]?.remainingLabel;
  expect(left()).toBe('21天');
  act(() => void vi.advanceTimersByTime(18 * HOUR_MS));
  expect(left()).toBe('20天');
});
