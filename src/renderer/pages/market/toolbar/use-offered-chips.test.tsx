// @vitest-environment happy-dom
import { renderHook } from '@testing-library/react';
import { expect, it } from 'vitest';
import type { MarketRow } from '../data/live-market';
import { useMarketSettings } from '../settings';
import { useOfferedChips } from './use-offered-chips';

const row = (product: string, sector: string, exchange: string): MarketRow => ({ product, sector, exchange });
const HOME = [row('M', 'AG', 'DCE')];

it('gives up a choice whose chip has gone with its products', () => {
  useMarketSettings.setState({ selectedSector: 'OS', selectedExchange: 'DCE' });
  const { rerender } = renderHook(useOfferedChips, { initialProps: undefined as MarketRow[] | undefined });
  rerender([...HOME, row('CL', 'OS', 'NYMEX')]);
  expect(useMarketSettings.getState().selectedSector).toBe('OS');
  rerender(HOME);
  expect(useMarketSettings.getState()).toMatchObject({ selectedSector: '', selectedExchange: 'DCE' });
});
