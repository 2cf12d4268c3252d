// @vitest-environment happy-dom
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { renderHook } from '@testing-library/react';
import { createElement, type ReactNode } from 'react';
import { expect, it } from 'vitest';
import type { GexLiveStructure } from '@/http/gamma/gamma-contract';
import { gexQueries } from '@/http/gamma/gamma-queries';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { gexSymbolOf } from '../structure/gex-symbol';
import { useNetTrack } from './use-net-track';

const DATE = '2026-03-18';
/**
 * The hook builds its query keys from this symbol, so the days stored below must use the same
 * product, date and exchange.
 */
const symbol = gexSymbolOf({ productUnd: 'M', exchange: 'DCE' } as ProductProfile, '202609');
const frame = (clock: string, net: number) => ({
  ts: `${DATE} ${clock}:00`,
  spot: 1,
  call_wall: null,
  put_wall: null,
  gamma_flip: null,
  net_gex_bn: net,
});

it('follows the month whose day is there, or all months with gamma together', () => {
  // Stored days never become stale, so the hook reads them from the cache without fetching.
  const queries = new QueryClient({ defaultOptions: { queries: { staleTime: Number.POSITIVE_INFINITY } } });
  // The second month has no value at 09:00, which shows that a month joins the sum only from its
  // first value on.
  const days = { 202609: [frame('09:00', 1), frame('09:05', 2)], 202701: [frame('09:05', 5)] };
  for (const [expiry, frames] of Object.entries(days)) {
    const { queryKey } = gexQueries.replay(symbol.productOpt, DATE, { expiry, exchange: 'DCE' });
    queries.setQueryData(queryKey, frames);
  }
  // 202611 has no gamma and no stored day; the hook must leave it out of its queries.
  const expiries = [...Object.keys(days), '202611'].map((code) => ({ code, has_gamma: code !== '202611' }));
  const trackOf = (frames?: (typeof days)[202609]) =>
    renderHook(
      () =>
        useNetTrack({
          symbol,
          date: DATE,
          allMonths: { expiries } as GexLiveStructure,
          enabled: true,
          frames,
          frame: null,
        }),
      {
        wrapper: ({ children }: { children: ReactNode }) =>
          createElement(QueryClientProvider, { client: queries }, children),
      },
    ).result.current;
  // With frames given the hook asks for no months, and the values stay those of the one month.
  expect(trackOf(days[202609])).toMatchObject({ points: [{ v: 1 }, { v: 2 }], isSummed: false });
  // At 09:05 both months have a value: 2 + 5 = 7.
  expect(trackOf()).toMatchObject({ points: [{ v: 1 }, { v: 7 }], isSummed: true });
});
