// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { ProductVirtualRow } from '../products/selector/ProductVirtualRow';
import { MonthWatchChip } from '../search/rows/MonthWatchChip';
import { SearchResultRowShell } from '../search/rows/SearchResultRowShell';
import { WatchlistButton } from '../search/rows/WatchlistButton';
import { profilesOf } from '../search/testing-profiles';

// Unmounts the last picker, or getByRole could find several buttons with a matching name.
afterEach(cleanup);

const [copper] = profilesOf(['cu', '沪铜', ['202512']]);
const toggle = vi.fn();
const state = { expiration: '202512', isFront: false, isWatched: false, isLoading: false, onToggle: toggle };

/**
 * Both handlers are the same mock, so a click counts whichever of the two it reaches.
 */
const selector = () => (
  <ProductVirtualRow profile={copper!} choice={{ productOnly: false }} onPick={toggle} onPickFront={toggle} />
);

test.each([
  ['a month of the search', /2512/, () => <MonthWatchChip {...state} />],
  ['a star', /关注/, () => <WatchlistButton {...state} />],
  ['a followed month', /沪铜/, () => <SearchResultRowShell label="沪铜" onSelect={toggle} />],
  ['a month of the selector', /2512/, selector],
  ['a product of the selector', /沪铜/, selector],
])('a double click on %s counts once, and the next click again', (_what, name, Picker) => {
  // The mock is shared by all cases, so earlier calls must be cleared before counting.
  toggle.mockClear();
  render(<Picker />);
  const button = screen.getByRole('button', { name });
  // In browsers detail holds the running click count, so 1 and then 2 imitate a double click.
  for (const detail of [1, 2]) fireEvent.click(button, { detail });
  expect(toggle).toHaveBeenCalledTimes(1);
  // A detail of 1 begins a new click; a picker that ignored everything after its first click would
  // stay at one call.
  fireEvent.click(button, { detail: 1 });
  expect(toggle).toHaveBeenCalledTimes(2);
});
