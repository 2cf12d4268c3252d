// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, expect, it } from 'vitest';
import { VOLATILITY_COLUMNS } from './ranking-columns';

afterEach(cleanup);

it.each([
  [null, '--'],
  [0, '0%'],
  [61.4, '61%'],
])('gives the percentile %s with the change of a volatility as %s', async (atmv_percentile, shown) => {
  const change = VOLATILITY_COLUMNS.find(({ key }) => key === 'atmv_1dchg');
  render(change?.render({ product: 'OP', atmv_1dchg: 1.2, atmv_percentile }, 0));
  fireEvent.pointerMove(screen.getByRole('button'));
  expect((await screen.findByRole('tooltip')).textContent).toBe(`当前隐波百分位: ${shown}`);
});
