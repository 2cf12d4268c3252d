// @vitest-environment happy-dom
import { cleanup, fireEvent, render, renderHook } from '@testing-library/react';
import type { ReactNode } from 'react';
import { afterEach, expect, it, vi } from 'vitest';
import { RouterProvider } from '../../ground/navigation/navigation';
import { profilesOf } from '../../shared/search/testing-profiles';
import { useWatchlistAdjacentNavigation } from './use-watchlist-adjacent-navigation';
import { WatchlistNavShortcuts } from './WatchlistNavShortcuts';

const PROFILES = profilesOf(
  ['AU', '沪金', ['202706']],
  ['CU', '沪铜', ['202705']],
  ['M', '豆粕', ['202709']],
);
const ITEMS = PROFILES.map(({ productUnd }, id) => ({ id, symbol: productUnd, name: productUnd }));
const watched = vi.hoisted(() => ({ items: [] as unknown[] }));
vi.mock('../../shared/watchlist/account-watchlist', () => ({ useWatchlist: () => watched }));
vi.mock('../../shared/products/product-runtime', () => ({
  useProductProfiles: () => PROFILES,
  productStore: { getState: () => ({ profile: PROFILES[1], expiration: '202705' }) },
}));

const routerAt =
  (pathname: string, push: () => void) =>
  ({ children }: { children: ReactNode }) => (
    <RouterProvider
      navigation={{ push, replace: push, back: push }}
      pathname={pathname}
      searchParams={new URLSearchParams()}
    >
      {children}
    </RouterProvider>
  );

afterEach(cleanup);

it.each([
  [
    'a page that names its product',
    '/chart/light/AU2706',
    ITEMS,
    '/chart/light/CU2705',
    '/chart/light/M2709',
  ],
  [
    'a page that shows the shared one',
    '/strategy/builder',
    ITEMS,
    '/strategy/builder/M2709',
    '/strategy/builder/AU2706',
  ],
  ['a page without a product', '/market', ITEMS, '/chart/light/AU2706', '/chart/light/M2709'],
  ['there with the shared one alone', '/market', [ITEMS[1]], '/chart/light/CU2705', '/chart/light/CU2705'],
])('leads from %s', (_name, pathname, items, next, previous) => {
  watched.items = items;
  const push = vi.fn();
  const { result } = renderHook(useWatchlistAdjacentNavigation, { wrapper: routerAt(pathname, push) });
  expect(result.current.canNavigate).toBe(true);
  result.current.navigateAdjacent('next');
  result.current.navigateAdjacent('prev');
  expect(push.mock.calls).toEqual([[next], [previous]]);
});

it('turns no page behind an open dialog', () => {
  watched.items = ITEMS;
  const push = vi.fn();
  const view = render(<WatchlistNavShortcuts />, { wrapper: routerAt('/chart/light/AU2706', push) });
  const press = () => fireEvent.keyDown(document.body, { key: 'ArrowDown', code: 'ArrowDown', altKey: true });
  view.rerender(
    <>
      <WatchlistNavShortcuts />
      <div role="dialog" />
    </>,
  );
  press();
  expect(push).not.toHaveBeenCalled();
  view.rerender(<WatchlistNavShortcuts />);
  press();
  expect(push).toHaveBeenCalledExactlyOnceWith('/chart/light/CU2705');
});
