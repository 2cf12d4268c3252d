// @vitest-environment happy-dom
import { act, renderHook } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import { useOverviewRefresh } from './use-overview-refresh';

it('calls the figures old until the network is back', async () => {
  vi.spyOn(console, 'warn').mockReturnValue();
  const refresh = vi.fn(async () => {});
  const query = { dataUpdatedAt: 7, isRefetchError: false, data: {}, error: null };
  const { result } = renderHook(() => useOverviewRefresh({ interval: 30, refresh, query }));
  refresh.mockRejectedValueOnce(new Error('网络请求失败'));
  await act(() => result.current.onRetry());
  expect(result.current.outdatedSince).toBe(7);
  await act(async () => window.dispatchEvent(new Event('online')));
  expect(result.current.outdatedSince).toBeNull();
});
