// @vitest-environment happy-dom
import { act, cleanup, renderHook } from '@testing-library/react';
import { afterEach, expect, it } from 'vitest';
import type { KlineSeries } from '../../../shared/candles/loader/kline-series';
import { usePricePrompt } from './use-price-prompt';

afterEach(cleanup);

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
