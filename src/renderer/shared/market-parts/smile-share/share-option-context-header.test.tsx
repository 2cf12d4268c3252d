// @vitest-environment happy-dom
import { cleanup, render, screen } from '@testing-library/react';
import { afterEach, expect, it } from 'vitest';
import { ShareOptionContextHeader } from './ShareOptionContextHeader';

afterEach(cleanup);

it.each([
  ['1234.5', undefined, '1,234.50'],
  ['3012.4567', 0, '3,012.46'],
  ['3.42', 3, '3.420'],
  [undefined, 3, '—'],
])('writes the price %s with the decimals of its tick (%s): %s', (underlyingPrice, priceDecimals, text) => {
  render(
    <ShareOptionContextHeader
      eyebrow=""
      productName=""
      underlyingPrice={underlyingPrice}
      priceDecimals={priceDecimals}
    />,
  );
  expect(screen.getByText('标的价格').nextSibling?.textContent).toBe(text);
});
