// @vitest-environment happy-dom
import { cleanup, render } from '@testing-library/react';
import { afterEach, expect, it } from 'vitest';
import { PriceWithChange } from './PriceWithChange';

afterEach(cleanup);

// The text content joins the percentage and the price, so `+1.5%7` is a change of +1.5% above a
// price of 7.
it.each([
  [1.5, '+1.5%7'],
  [-0.5, '-0.5%7'],
  [0, '0%7'],
  [1.23456, '+1.2346%7'],
])('shows a change of %s above the price', (change, text) => {
  expect(render(<PriceWithChange value={7} changePercentageNumber={change} />).container.textContent).toBe(
    text,
  );
});
