// @vitest-environment happy-dom
import { act, cleanup, render } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';
import { RemainingTime } from './RemainingTime';

afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

it('runs on to the expiry without any other news, and promises nothing after it', () => {
  // Twenty minutes before the contract's last moment, which is 15:00 at UTC+8.
  vi.useFakeTimers({ now: Date.parse('2026-05-15T14:40:00+08:00') });
  const { container } = render(<RemainingTime expiry="20260515" label="剩余 " />);
  expect(container.textContent).toBe('剩余 20分钟');
  // Leaves 59 seconds, which still show as one minute.
  act(() => vi.advanceTimersByTime(19 * 60_000 + 1000));
  expect(container.textContent).toBe('剩余 1分钟');
  // Now one second past the expiry, so the label goes as well.
  act(() => vi.advanceTimersByTime(60_000));
  expect(container.textContent).toBe('已过期');
});
