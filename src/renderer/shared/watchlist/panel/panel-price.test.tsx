// @vitest-environment happy-dom
import { render } from '@testing-library/react';
import { expect, test } from 'vitest';
import { PanelPriceCell } from './panel-cells';

test.each([
  [3500.5, 3500, '+0.01%3501'],
  [0, 3500, '----'],
  [3500, 0, '--3500'],
])('a price of %d after %d reads %s: what is not known yet is no zero', (close, preClose, text) => {
  const { container } = render(<PanelPriceCell id={1} close={close} preClose={preClose} decimals={0} />);
  expect(container.textContent).toBe(text);
});
