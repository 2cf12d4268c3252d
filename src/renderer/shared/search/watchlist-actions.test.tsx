// @vitest-environment happy-dom
import { act, cleanup, renderHook } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';
import { toast } from '@/components/toast/toast';
import { buildMonthChipModel } from './month-chip';
import { profilesOf } from './testing-profiles';
import { toWatchlistTarget } from './watch-identity';
import { useWatchlistActions } from './watchlist-actions';

afterEach(cleanup);

const [copper] = profilesOf(['cu', '沪铜', ['202509', '202512']]);
if (!copper) throw new Error('no product');

it('follows the front month by its product and others by themselves', async () => {
  // One month is watched from the start, so that one toggle adds and the other removes; the
  // removal rejects in order to reach the failure message.
  const source = {
    isAuthenticated: true,
    watchlistItems: [{ symbol: 'cu:202512' }],
    addWatchlistItem: vi.fn(async () => {}),
    removeWatchlistItem: vi.fn(() => Promise.reject(new Error('offline'))),
  };
  const failed = vi.spyOn(toast, 'error').mockReturnValue('');
  const { result } = renderHook(() => useWatchlistActions(source));
  // Reads `result.current` at each call, so that a check after a toggle sees the newest render.
  const chip = (month: string) =>
    buildMonthChipModel(copper, month, '202509', result.current.watchedSymbols, result.current.loadingItems);
  const toggle = (month: string) =>
    result.current.toggleWatchlistItem(toWatchlistTarget(copper), month, chip(month).watchMode);

  // The promise leaves a synchronous `act`, which lets the loading state be checked before the add
  // has settled.
  let done = Promise.resolve();
  act(() => {
    done = toggle('202509');
  });
  expect(chip('202509')).toMatchObject({ isFront: true, isLoading: true, isWatched: false });
  await act(() => done);
  expect(chip('202509').isLoading).toBe(false);
  // The front month goes by the bare product code, with 主力 in its name instead of a month.
  expect(source.addWatchlistItem).toHaveBeenCalledWith({
    symbol: 'cu',
    name: '沪铜:主力',
    sector: 'MT',
    exchange: 'SHFE',
  });

  // The item list stays as it was, so the chip is still watched, and its loading ends despite the
  // failure.
  await act(() => toggle('202512'));
  expect(source.removeWatchlistItem).toHaveBeenCalledWith('cu:202512');
  expect(failed).toHaveBeenCalledWith('操作失败', { description: '请稍后重试' });
  expect(chip('202512')).toMatchObject({ isWatched: true, isLoading: false });
  // The hook holds this same object, so the change counts without a new render.
  source.isAuthenticated = false;
  await act(() => toggle('202509'));
  expect(failed).toHaveBeenLastCalledWith('请先登录', expect.anything());
});
