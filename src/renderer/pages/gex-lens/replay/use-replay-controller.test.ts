// @vitest-environment happy-dom
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { act, renderHook } from '@testing-library/react';
import { createElement, type ReactNode } from 'react';
import { expect, it, vi } from 'vitest';
import { gexQueries } from '@/http/gamma/gamma-queries';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { gexSymbolOf } from '../structure/gex-symbol';
import { useGexReplayController } from './use-replay-controller';

const DATE = '2026-03-18';
const symbol = gexSymbolOf({ productUnd: 'M', exchange: 'DCE' } as ProductProfile, '202609');
const frames = ['09:00', '09:05', '09:10'].map((clock) => ({ ts: `${DATE} ${clock}:00` }));

it('shows an event that was looked up before the day had come, unless the user has gone on', async () => {
  vi.stubGlobal('fetch', () => new Promise(() => {}));
  const client = new QueryClient();
  const wrapper = ({ children }: { children: ReactNode }) =>
    createElement(QueryClientProvider, { client }, children);
  const open = () =>
    renderHook(() => useGexReplayController({ enabled: true, symbol, date: DATE }), { wrapper }).result;
  const [staying, leaving] = [open(), open()];
  for (const { current } of [staying, leaving]) act(() => current.seekToTs('09:04:00'));
  act(() => leaving.current.goLive());
  expect(staying.current.frame).toBeNull();

  const { queryKey } = gexQueries.replay(symbol.productOpt, DATE, { expiry: '202609', exchange: 'DCE' });
  client.setQueryData(queryKey, frames as never);
  const moments = () => [staying, leaving].map(({ current }) => current.frame?.ts);
  await vi.waitFor(() => expect(moments()).toEqual([frames[1]?.ts, undefined]));
  vi.unstubAllGlobals();
});
