// @vitest-environment happy-dom
import { render } from '@testing-library/react';
import { expect, test } from 'vitest';
import { PanelPriceCell } from './panel-cells';

// In the first case 0.5 / 3500 is about 0.014%, shown as +0.01%, and 3500.5 rounds to 3501 without
// decimals. In the second, both change and price are dashes, which makes four in a row.
test.each([
  [3500.5, 3500, '+0.01%3501'],
  [0, 3500, '----'],
  [3500, 0, '--3500'],
])('a price of %d after %d reads %s: what is not known yet is no zero', (close, preClose, text) => {
  const { container } = render(<PanelPriceCell id="1" close={close} preClose={preClose} decimals={0} />);
  expect(container.textContent).toBe(text);
});

test('a price that rises is coloured, that of another month is not', () => {
  const cell = (id: string, close: number) => (
    <PanelPriceCell id={id} close={close} preClose={3500} decimals={0} />
  );
  // The same id keeps the indicator mounted, so 3501 is compared with 3500; the id with 202611
  // replaces it, and 3600 has nothing to rise from.
  const { container, rerender } = render(cell('7:M:202609', 3500));
  const changed = () => container.querySelectorAll('[data-instance-id] .text-zent-red').length;
  rerender(cell('7:M:202609', 3501));
  expect(changed()).toBe(1);
  rerender(cell('7:M:202611', 3600));
  expect(changed()).toBe(0);
});
