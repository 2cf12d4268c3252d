// @vitest-environment happy-dom
import { act, cleanup, renderHook } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';
import { openApiConsoleApi } from '@/http/public-api/console-api';
import type { OpenApiConsoleStatus } from '@/http/public-api/public-api-contract';
import { useAuthStore } from '../../../../ground/session/auth-store';
import { useFillKey } from './use-fill-key';

// The hook is rendered outside the application, so navigation is replaced by an empty object.
vi.mock('../../../../ground/navigation/navigation', () => ({ useNavigation: () => ({}) }));
afterEach(() => {
  cleanup();
  vi.restoreAllMocks();
});

// Each case gives what is typed after the click and the keys that onKey should then have received.
it.each([
  ['', ['qt_own']],
  ['qt_typed', []],
])('fills a late key in only where nothing was typed since the click: "%s"', async (typed, filledIn) => {
  useAuthStore.getState().setUser({ id: 1 });
  // Replaced by the promise's own resolve, so the test decides when the status arrives.
  let answer = (_status: OpenApiConsoleStatus) => {};
  vi.spyOn(openApiConsoleApi, 'getStatus').mockReturnValue(new Promise((resolve) => (answer = resolve)));
  const onKey = vi.fn();
  const { result, rerender } = renderHook(({ key }) => useFillKey(key, onKey), {
    initialProps: { key: '' },
  });
  // The click happens while the key is still empty, and the request stays open.
  await act(async () => void result.current.fillKey());
  // Stands for typing: the hook sees the new key before the answer comes.
  rerender({ key: typed });
  await act(async () => answer({ eligible: true, plaintext_api_key: 'qt_own' } as OpenApiConsoleStatus));
  // Flattening turns one call with 'qt_own' into ['qt_own'] and no call into [].
  expect(onKey.mock.calls.flat()).toEqual(filledIn);
});
