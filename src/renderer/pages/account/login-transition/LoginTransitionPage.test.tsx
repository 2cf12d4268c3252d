// @vitest-environment happy-dom
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { cleanup, render, screen, waitFor } from '@testing-library/react';
import { MemoryRouter, Route, Routes, useNavigate } from 'react-router';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { addTarvikBreadcrumb } from '@/analytics/breadcrumbs';
import { configureClientLogger } from '@/analytics/client-logger';
import { RouterProvider } from '../../../ground/navigation/navigation';
import { useAuthStore } from '../../../ground/session/auth-store';
import {
  isLoginTransitionAuthGuardActive,
  useLoginTransitionFlow,
} from '../../../ground/session/login-transition-flow';
import { LoginTransitionPage } from './LoginTransitionPage';

/**
 * What happened, in order; the stubs for the window and the sound both write here.
 */
const steps: string[] = [];
let revealAppWindow: () => Promise<void>;

function Page() {
  const navigate = useNavigate();
  const navigation = {
    push: navigate,
    // Goes through the memory router, so the page's own navigation decides which of the routes
    // below is shown.
    replace: (to: string) => navigate(to, { replace: true }),
    back: vi.fn(),
  };
  return (
    <RouterProvider navigation={navigation} pathname="/login-transition" searchParams={new URLSearchParams()}>
      <LoginTransitionPage />
    </RouterProvider>
  );
}

/**
 * A new query client for each render keeps cached answers from passing between tests.
 */
const open = () =>
  render(
    <QueryClientProvider client={new QueryClient({ defaultOptions: { queries: { retry: false } } })}>
      <MemoryRouter initialEntries={['/login-transition']}>
        <Routes>
          <Route path="/login-transition" element={<Page />} />
          <Route path="/login" element="login page" />
          <Route path="/market" element="market page" />
        </Routes>
      </MemoryRouter>
    </QueryClientProvider>,
  );

beforeEach(() => {
  steps.length = 0;
  revealAppWindow = async () => void steps.push('revealed');
  // The wrapper looks `revealAppWindow` up when it is called, so a test can still swap the
  // function after this stub is in place.
  vi.stubGlobal('electronAPI', { revealAppWindow: () => revealAppWindow(), writeLog: async () => {} });
  // Every media query matches, the one for reduced motion included, which brings the entrance down
  // from 3 seconds to 120 ms.
  vi.stubGlobal('matchMedia', () => ({ matches: true, addEventListener() {}, removeEventListener() {} }));
  vi.spyOn(HTMLMediaElement.prototype, 'play').mockImplementation(async () => void steps.push('sound'));
  configureClientLogger({ addBreadcrumb: addTarvikBreadcrumb, getElectronApi: () => null });
  // The flow lives in a store outside the component tree, so unmounting alone would leave a
  // transition to the next test.
  useLoginTransitionFlow.getState().reset();
});
afterEach(() => {
  cleanup();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

describe('the way from the login to the first page', () => {
  it('reveals the window, plays, and opens the market, also without a canvas to draw on', async () => {
    useAuthStore.getState().setUser({ id: 1 });
    open();
    await screen.findByText('market page');
    // The sound must not start before the window is shown.
    expect(steps).toEqual(['revealed', 'sound']);
    // The flow is emptied only after a paint that follows the navigation, hence the wait.
    await waitFor(() => expect(useLoginTransitionFlow.getState().current).toBeNull());
    // The guard outlasts the transition itself: `current` is already null here.
    expect(isLoginTransitionAuthGuardActive()).toBe(true);
  });

  it('goes on when the window cannot be revealed', async () => {
    vi.spyOn(console, 'error').mockImplementation(() => {});
    // A failed reveal ends the animation before it began, and the page goes straight on to its
    // target.
    revealAppWindow = () => Promise.reject(new Error('no window'));
    useAuthStore.getState().setUser({ id: 1 });
    open();
    await screen.findByText('market page');
    // Neither step is recorded, since the hook returns before it gets to the sound.
    expect(steps).toEqual([]);
  });

  it('leads back to the login when nobody is signed in', async () => {
    // The redirect needs a session that is neither loading nor authenticated.
    useAuthStore.getState().clearUser();
    open();
    await screen.findByText('login page');
  });
});
