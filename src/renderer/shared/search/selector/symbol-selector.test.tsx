// @vitest-environment happy-dom
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { DesktopSymbolSelectProvider, useDesktopSymbolSelectHandler } from '../symbol-channels';
import { profilesOf } from '../testing-profiles';
import type { SymbolFilterData } from '../use-symbol-filter-model';
import { DesktopSymbolSelector, type SymbolSelectorProps } from './DesktopSymbolSelector';

/**
 * The empty last value leaves SR without a front month, so even its only month is followed by its
 * number.
 */
const profiles = profilesOf(
  ['cu', '沪铜', ['202509', '202512']],
  ['c', '玉米', ['202511']],
  ['SR', '白糖', ['202601'], ''],
);
const addWatchlistItem = vi.fn(async () => {});
/**
 * The empty watchlist leaves each star unset, so a click on it leads to `addWatchlistItem`.
 */
const data: SymbolFilterData = {
  profiles,
  sectorOptions: [],
  exchangeOptions: [],
  watchlistItems: [],
  isAuthenticated: true,
  addWatchlistItem,
  removeWatchlistItem: async () => {},
};

// All tests share the mock, so calls from an earlier one would otherwise count in the next.
beforeEach(() => addWatchlistItem.mockClear());
afterEach(cleanup);

/**
 * Holds the handler from the latest render, so that a test can call it from outside React as the
 * search would.
 */
let searchChooses: ReturnType<typeof useDesktopSymbolSelectHandler>;
function GlobalSearch() {
  searchChooses = useDesktopSymbolSelectHandler();
  return null;
}

type Page = Partial<SymbolSelectorProps> & { name: string };
/**
 * `name` is the key: a selector keeps its registration across redraws under the same name and
 * unmounts when its name is left out. The queries are disabled, so nothing is fetched.
 */
const draw = (...pages: Page[]) => (
  <QueryClientProvider client={new QueryClient({ defaultOptions: { queries: { enabled: false } } })}>
    <DesktopSymbolSelectProvider>
      <GlobalSearch />
      {pages.map(({ name, ...page }) => (
        <DesktopSymbolSelector key={name} data={data} {...page} />
      ))}
    </DesktopSymbolSelectProvider>
  </QueryClientProvider>
);

it('gives the products of the global search to the selector that came last', () => {
  const [first, second, anew] = [vi.fn(), vi.fn(), vi.fn()];
  const corn = { productUnd: 'c', expiration: '202511' };
  const { rerender } = render(draw({ name: 'a', onSelect: first }, { name: 'b', onSelect: second }));
  // Only the handler of `a` changes. It must not register anew, or it would overtake `b`; hence
  // the counts 0, 1, 0.
  rerender(draw({ name: 'a', onSelect: anew }, { name: 'b', onSelect: second }));
  act(() => searchChooses?.(corn));
  expect([first, second, anew].map((handler) => handler.mock.calls.length)).toEqual([0, 1, 0]);
  // With `b` gone, `a` is the last one left, and its newest handler is called, not the one it
  // registered with.
  rerender(draw({ name: 'a', onSelect: anew }));
  act(() => searchChooses?.(corn));
  expect(anew).toHaveBeenCalledWith(corn);
  // Still mounted but without a handler, `a` gives up its registration, and the search gets null.
  rerender(draw({ name: 'a' }));
  expect(searchChooses).toBeNull();
});

it('chooses by keyboard what the text says, and nothing while a text is being composed', () => {
  const onSelect = vi.fn();
  // The page shows corn, so the copper chosen below can only come from the typed text.
  render(draw({ name: 'a', onSelect, activeProfile: profiles[1] }));
  fireEvent.keyDown(document.body, { key: 'k', ctrlKey: true });
  const field = screen.getByRole('textbox');
  expect(document.activeElement).toBe(field);
  fireEvent.change(field, { target: { value: 'c' } });
  // Browsers report key code 229 while an input method handles the key; this Enter confirms the
  // composition and must not choose a row.
  fireEvent.keyDown(field, { key: 'Enter', keyCode: 229 });
  expect(onSelect).not.toHaveBeenCalled();
  fireEvent.change(field, { target: { value: 'cu' } });
  fireEvent.keyDown(field, { key: 'Enter' });
  // Copper has two months; the bare code opens 202509, its default.
  expect(onSelect.mock.calls).toEqual([[{ productUnd: 'cu', expiration: '202509' }]]);
  expect(screen.queryByRole('textbox')).toBeNull();
});

// 202509 is copper's front month, so the symbol is the bare code and the name says 主力. Another
// month, or a product without a front month, gives code and month, as in `cu:202512`.
it.each([
  [0, '202509', '关注 主力', 'cu', '沪铜:主力'],
  [0, '202512', '关注 202512', 'cu:202512', '沪铜:2512'],
  [2, '202601', '关注 202601', 'SR:202601', '白糖:2601'],
])('follows of product %i the month %s', (index, currentExpiration, label, symbol, name) => {
  render(draw({ name: 'a', activeProfile: profiles[index], currentExpiration }));
  fireEvent.click(screen.getByRole('button', { name: label }));
  // Checked straight after the click, so the item must be added before anything is awaited.
  expect(addWatchlistItem).toHaveBeenCalledWith(expect.objectContaining({ symbol, name }));
});
