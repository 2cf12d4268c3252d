// @vitest-environment happy-dom
import { act, cleanup, render } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';
import { TarvikToaster } from './TarvikToaster';
import { toast } from './toast';

afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

it('turns a progress notice into its result, also when that comes while the notice is leaving', () => {
  vi.useFakeTimers();
  const pass = (milliseconds: number) => act(() => vi.advanceTimersByTime(milliseconds));
  const shown = () =>
    [...document.querySelectorAll('[data-sonner-toast] [data-title]')]
      .map(({ textContent }) => textContent)
      // The library remembers what earlier files of this process have shown.
      .filter((text) => text?.startsWith('委托'));

  render(<TarvikToaster />);
  toast.loading('委托提交中', { id: 'order' });
  pass(100);
  toast.info('委托已提交', { id: 'order' });
  pass(100);
  expect(shown()).toEqual(['委托已提交']);

  pass(4950);
  toast.error('委托被拒', { id: 'order' });
  pass(1000);
  expect(shown()).toEqual(['委托被拒']);
  pass(5000);
  expect(shown()).toEqual([]);
});
