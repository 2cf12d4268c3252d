// @vitest-environment happy-dom
import { act, cleanup, renderHook } from '@testing-library/react';
import type { PointerEvent } from 'react';
import { afterEach, expect, it, vi } from 'vitest';
import type { KlineSeries } from '../../../shared/candles/loader/kline-series';
import { usePricePrompt } from './use-price-prompt';

afterEach(() => {
  cleanup();
  vi.useRealTimers();
  vi.restoreAllMocks();
});

it('offers no order at a price that was settled on for another contract', () => {
  const [copper, steel] = ['cu2610', 'rb2610'].map((instrumentId) => ({ instrumentId }) as KlineSeries);
  const { result, rerender } = renderHook((series) => usePricePrompt(series, 'candlestick'), {
    initialProps: copper!,
  });
  const pick = { price: 80_000, right: 0, y: 0 };
  act(() => result.current.lock(pick));
  expect(result.current.locked).toEqual(pick);
  rerender(steel!);
  expect(result.current.locked).toBeNull();
});

it('takes a pointer that rests beside a label for no hand that reaches for it', () => {
  vi.useFakeTimers();
  const label = document.createElement('div');
  label.dataset.chartLabel = '';
  vi.spyOn(document, 'elementFromPoint').mockReturnValue(label);
  const { result } = renderHook(() => usePricePrompt({} as KlineSeries, 'candlestick'));
  const { areaProps, isReaching } = result.current;
  const pointAt = (target: Element) => areaProps.onPointerMoveCapture({ target } as unknown as PointerEvent);
  const staysThere = () => {
    vi.advanceTimersByTime(60_000);
    return isReaching.getSnapshot();
  };
  pointAt(document.body);
  expect(isReaching.getSnapshot()).toBe(true);
  expect(staysThere()).toBe(false);
  pointAt(label);
  expect(staysThere()).toBe(true);
});
