// @vitest-environment happy-dom
import type { DragEndEvent } from '@dnd-kit/core';
import { act, cleanup, renderHook } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { useWatchlistReorder } from './use-watchlist-reorder';

afterEach(cleanup);

test('a new row may be dropped elsewhere, though the service has named it during the drag', () => {
  const M = { id: 1, symbol: 'M' };
  const reorder = vi.fn(async () => {});
  const { result, rerender } = renderHook(({ items }) => useWatchlistReorder(items, reorder), {
    initialProps: { items: [M, { id: -5, symbol: 'SR' }] },
  });
  // Taken before the rename, as in a real drag: active is SR and over is M.
  const [over, active] = result.current.sortableIds.map((id) => ({ id }));
  const named = { id: 2, symbol: 'SR' };
  // The id changes from -5 to 2 while the symbol stays, so SR is still found at index 1 and moves
  // to 0. The saved list must hold the renamed object, not the one from the start of the drag.
  rerender({ items: [M, named] });
  act(() => result.current.onDragEnd({ active, over } as DragEndEvent));
  expect(reorder).toHaveBeenCalledExactlyOnceWith([named, M]);
});
