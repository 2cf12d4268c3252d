// @vitest-environment happy-dom
import { act, renderHook } from '@testing-library/react';
import { expect, it } from 'vitest';
import { getWatchlistPageSelect } from '../../watchlist/page-select';
import { createOverviewSettings } from '../overview/overview-settings';
import { usePinnedProduct } from './use-pinned-product';

it('shows a product of the watchlist alone, and leaves the filters as they were', () => {
  const useSettings = createOverviewSettings('test-settings');
  const { result } = renderHook(() => usePinnedProduct(useSettings()));
  const pick = () => act(() => getWatchlistPageSelect()?.('CU:202605'));
  const now = () => [result.current.pinned, result.current.settings.selectedSector];
  act(() => result.current.settings.setSelectedSector('AG'));

  pick();
  expect(now()).toEqual(['CU', '']);
  act(() => result.current.unpin());
  expect(now()).toEqual(['', 'AG']);

  pick();
  act(() => result.current.settings.setSelectedSector('AG'));
  expect(now()).toEqual(['', 'AG']);

  pick();
  act(() => result.current.settings.setSelectedSector('MT'));
  expect(now()).toEqual(['', 'MT']);
});
