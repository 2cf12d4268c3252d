// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { MemoryRouter, useLocation } from 'react-router';
import { afterEach, expect, it, vi } from 'vitest';
import { TarvikLink } from './TarvikLink';

// The stubbed electronAPI is a global, so it would reach later tests if it stayed.
afterEach(() => {
  cleanup();
  vi.unstubAllGlobals();
});

/**
 * An output element has the implicit role "status", by which the test finds the current path.
 */
const Route = () => <output>{useLocation().pathname}</output>;

// The capitals in the first address check that the scheme is matched regardless of case.
it.each([
  ['HTTPS://example.com/a', '/', ['HTTPS://example.com/a']],
  ['/chart/light', '/chart/light', []],
])('opens %s where it belongs', (href, route, outside) => {
  // Has to return a promise, since the link calls catch on the result.
  const openExternalUrl = vi.fn(() => Promise.resolve(true));
  vi.stubGlobal('electronAPI', { openExternalUrl });
  const link = (onClick?: (event: { preventDefault: () => void }) => void) => (
    <MemoryRouter>
      <Route />
      <TarvikLink href={href} onClick={onClick}>
        link
      </TarvikLink>
    </MemoryRouter>
  );
  const { rerender } = render(link((event) => event.preventDefault()));
  fireEvent.click(screen.getByText('link'));
  expect([screen.getByRole('status').textContent, openExternalUrl.mock.calls.flat()]).toEqual(['/', []]);
  // The same router stays mounted, so the second click starts from '/' again, now without a
  // handler that prevents it.
  rerender(link());
  fireEvent.click(screen.getByText('link'));
  expect([screen.getByRole('status').textContent, openExternalUrl.mock.calls.flat()]).toEqual([
    route,
    outside,
  ]);
});
