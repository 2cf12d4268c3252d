// @vitest-environment happy-dom
import '../startup/configure-logger';
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import type { ReactNode } from 'react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { RouterProvider } from '../../ground/navigation/navigation';
import { useAuthStore } from '../../ground/session/auth-store';
import { CtpTradingProvider } from '../trading/CtpTradingProvider';
import { RootLayout } from './RootLayout';

const shown = vi.hoisted(() => ({ detachedTabId: null as string | null }));
vi.mock('../../ground/window/detached-tab', () => ({
  get DETACHED_TAB_ID() {
    return shown.detachedTabId;
  },
}));

const navigation = { push: vi.fn(), replace: vi.fn(), back: vi.fn() };
const { setUser, clearUser } = useAuthStore.getState();

beforeEach(() => {
  vi.stubGlobal('requestIdleCallback', () => 0);
  vi.stubGlobal('cancelIdleCallback', () => {});
  navigation.replace.mockClear();
  useAuthStore.setState(useAuthStore.getInitialState());
});
afterEach(cleanup);

function renderLayout(page: ReactNode = <p>page</p>) {
  render(
    <QueryClientProvider client={new QueryClient({ defaultOptions: { queries: { enabled: false } } })}>
      <RouterProvider navigation={navigation} pathname="/market" searchParams={new URLSearchParams()}>
        <CtpTradingProvider>
          <RootLayout>{page}</RootLayout>
        </CtpTradingProvider>
      </RouterProvider>
    </QueryClientProvider>,
  );
}

it('shows no page before the first account check has ended', () => {
  renderLayout();
  expect(screen.queryByText('page')).toBeNull();
  expect(navigation.replace).not.toHaveBeenCalled();
});

it('leaves for the login when the user is gone', () => {
  act(() => setUser({ id: 7 }));
  renderLayout();
  act(clearUser);
  expect(screen.queryByText('page')).toBeNull();
  expect(navigation.replace).toHaveBeenCalledWith('/login');
});

it('gives a detached tab no sidebar', () => {
  act(() => setUser({ id: 7 }));
  shown.detachedTabId = '1';
  renderLayout();
  shown.detachedTabId = null;
  expect(screen.getByText('page')).toBeTruthy();
  expect(screen.queryByLabelText('产品页面')).toBeNull();
});

it('zooms its page by key, and keeps that for its user', () => {
  act(() => setUser({ id: 7 }));
  renderLayout();
  const press = (key: string) => {
    fireEvent.keyDown(document.body, { key, ctrlKey: true });
    return localStorage.getItem('quorvane-tarvik-content-zoom:7');
  };
  expect(['-', '-', '+', '=', '=', '0'].map(press)).toEqual(['0.9', '0.8', '0.9', '1', '1.1', '1.1']);
  localStorage.clear();
});

function CrashingPage(): never {
  throw new Error('no data');
}

it('keeps the way to other pages when a page crashes', () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  act(() => setUser({ id: 7 }));
  renderLayout(<CrashingPage />);
  expect(screen.getByText('页面发生错误')).toBeTruthy();
  fireEvent.click(screen.getByRole('button', { name: 'GEX' }));
  expect(navigation.push).toHaveBeenCalledWith('/gex');
  vi.restoreAllMocks();
});
