// @vitest-environment happy-dom
import { act, cleanup, render, screen } from '@testing-library/react';
import { afterEach, expect, it } from 'vitest';
import { DocumentTitle } from '../../ground/navigation/DocumentTitle';
import { useAuthStore } from '../../ground/session/auth-store';
import { PlatformSharedPagesRuntimeProvider } from './PlatformSharedPagesRuntimeProvider';
import type { SharedPagesRuntime } from './runtime';
import { getSharedPagesRuntime, SharedPagesRuntimeProvider } from './runtime';
import { createStoreFacade } from './store-facade';

afterEach(cleanup);

/**
 * The cast lets a record with nothing but an origin pass for the full runtime; other members read
 * as undefined.
 */
const runtime = (publicWebOrigin: string) => ({ publicWebOrigin }) as SharedPagesRuntime;

/**
 * Reads the installed copy while rendering, so it would throw if the provider installed its value
 * only in an effect.
 */
const Origin = () => <p>{getSharedPagesRuntime().publicWebOrigin}</p>;

/**
 * Made before a provider exists, which works because the facade looks the store up only on use.
 */
const useSession = createStoreFacade('useAuthStore');
const Phone = () => <p>{useSession(({ user }) => user?.phone ?? 'nobody')}</p>;

it('is there for plain functions from the first render on, and outlives an older provider', () => {
  const provider = (origin: string) => (
    <SharedPagesRuntimeProvider value={runtime(origin)}>
      <Origin />
    </SharedPagesRuntimeProvider>
  );
  const older = render(provider('https://one.example'));
  expect(screen.getByText('https://one.example')).toBeTruthy();
  const newer = render(provider('https://two.example'));
  // The older cleanup finds the newer value installed and leaves it alone.
  older.unmount();
  expect(getSharedPagesRuntime().publicWebOrigin).toBe('https://two.example');
  newer.unmount();
  expect(getSharedPagesRuntime).toThrow();
});

it('lets a page use a store of the runtime like one of its own, in components and outside', () => {
  render(
    <PlatformSharedPagesRuntimeProvider>
      <Phone />
    </PlatformSharedPagesRuntimeProvider>,
  );
  expect(screen.getByText('nobody')).toBeTruthy();
  const user = { phone: '13800000000' } as NonNullable<ReturnType<typeof useSession.getState>['user']>;
  act(() => useSession.setState({ user }));
  expect(screen.getByText('13800000000')).toBeTruthy();
  // Identity shows that the facade wrote to the application's own store, not to a copy.
  expect(useAuthStore.getState().user).toBe(user);
  // The store outlives the test, so the user is taken out again, and while the provider is still
  // mounted: afterwards the facade would throw.
  act(() => useSession.setState({ user: null }));
});

it('puts the code before the title and takes it away again', () => {
  document.title = 'Quorvane';
  const { rerender, unmount } = render(<DocumentTitle code="IF" />);
  expect(document.title).toBe('Quorvane');
  rerender(<DocumentTitle code="IF" activeProfile={{}} />);
  expect(document.title).toBe('IF | Quorvane');
  // A new code must replace the old prefix, not stack up as "AU | IF | Quorvane".
  rerender(<DocumentTitle code="AU" activeProfile={{}} />);
  expect(document.title).toBe('AU | Quorvane');
  unmount();
  expect(document.title).toBe('Quorvane');
});
