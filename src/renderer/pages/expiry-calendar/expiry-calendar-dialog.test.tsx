// @vitest-environment happy-dom
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';
import { ExpiryCalendarDialog } from './ExpiryCalendarDialog';

afterEach(() => {
  cleanup();
  vi.restoreAllMocks();
});

it('shows no month without expiries when it could not load them', async () => {
  vi.spyOn(globalThis, 'fetch').mockRejectedValue(new TypeError('Failed to fetch'));
  render(
    <QueryClientProvider client={new QueryClient({ defaultOptions: { queries: { retry: false } } })}>
      <ExpiryCalendarDialog trigger={<button type="button">日历</button>} />
    </QueryClientProvider>,
  );
  fireEvent.click(screen.getByText('日历'));
  expect(await screen.findByText('到期日加载失败')).toBeTruthy();
  expect(screen.getByRole('button', { name: '重试' })).toBeTruthy();
  expect(screen.queryByText('周日')).toBeNull();
});
