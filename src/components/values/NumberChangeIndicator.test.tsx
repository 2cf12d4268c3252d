// @vitest-environment happy-dom
import { cleanup, render } from '@testing-library/react';
import { afterEach, expect, it } from 'vitest';
import { NumberChangeIndicator } from './NumberChangeIndicator';

afterEach(cleanup);

/** The text with what rose in [brackets] and what fell in {braces}. */
function read(container: Element): string {
  const digits = [...container.querySelectorAll('span span')].map(({ textContent, className }) => {
    if (className.includes('red')) return `[${textContent}]`;
    return className.includes('green') ? `{${textContent}}` : textContent;
  });
  return digits.join('').replace(/\]\[|\}\{/g, '') || (container.textContent ?? '');
}

it.each<[string, unknown[], string[]]>([
  ['the last digit', [12.34, 12.35, 12.34], ['12.34', '12.3[5]', '12.3{4}']],
  ['an added digit', [12.3, 12.35], ['12.3', '12.3[5]']],
  ['every digit', [99.5, 100.1], ['99.5', '[100.1]']],
  ['less than the precision', [12.341, 12.344], ['12.34', '12.34']],
  ['over a zero', [10.5, 0, 10.6], ['10.5', '0', '10.[6]']],
  ['from a zero', [0, 5, 6], ['0', '5', '[6]']],
  ['kept while nothing changes', [1, 2, '2'], ['1', '[2]', '[2]']],
  ['no numbers', [null, 'x', Number.NEGATIVE_INFINITY], ['0', 'NaN', '∞']],
])('colours %s', (_name, values, shown) => {
  const { container, rerender } = render(<NumberChangeIndicator value={values[0]} />);
  const seen = [read(container)];
  for (const value of values.slice(1)) {
    rerender(<NumberChangeIndicator value={value} />);
    seen.push(read(container));
  }
  expect(seen).toEqual(shown);
});

it('shows what changed while no cell of the same id was drawn, with an arrow', () => {
  render(<NumberChangeIndicator id="watchlist-price-m2605" value={3912} />).unmount();
  const { container } = render(
    <NumberChangeIndicator id="watchlist-price-m2605" value={3911} showChangeIndicator />,
  );
  expect(read(container)).toBe('391{1↓}');
});
