// @vitest-environment happy-dom
import { act, render } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';
import { TarvikToaster } from '@/components/toast/TarvikToaster';
import { tellOfLegsLeftOut } from './legs-left-out';

afterEach(() => vi.useRealTimers());

it('still tells after an hour which leg the strategy has lost, and of the last one alone', () => {
  vi.useFakeTimers();
  render(<TarvikToaster />);
  const tell = (name: string) => {
    act(() => void tellOfLegsLeftOut([name]));
    // What has run out takes a moment more to fade away.
    for (const time of [3_600_000, 1000, 1000]) act(() => vi.advanceTimersByTime(time));
    return [...document.querySelectorAll('[data-sonner-toast] [data-description]')].map(
      ({ textContent }) => textContent,
    );
  };
  expect(tell('cu2604C84000')).toEqual(['cu2604C84000 已到期或暂无行情']);
  expect(tell('cu2605P80000')).toEqual(['cu2605P80000 已到期或暂无行情']);
});
