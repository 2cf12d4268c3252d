// @vitest-environment happy-dom
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';
import type { GexHistorySeries } from '@/http/gamma/gamma-contract';
import { gexHistoryApi } from '@/http/gamma/gamma-queries';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { gexSymbolOf } from '../structure/gex-symbol';
import { GexHistoryPanel } from './GexHistoryPanel';

afterEach(() => {
  cleanup();
  vi.restoreAllMocks();
});

const DAYS = ['2026-03-13', '2026-03-16', '2026-03-17'];
const seriesOf = (expiry: string, version: string): GexHistorySeries => ({
  symbol: 'M',
  expiry,
  version,
  window: { from: DAYS[0], to: DAYS[2] },
  snapshots: DAYS.map((date) => ({ date, status: 'available', net_gex_bn: 1, strikes: [] })),
});

it('keeps the history and the days that are compared when a refresh fails', async () => {
  let version = 'v1';
  let isDown = false;
  vi.spyOn(gexHistoryApi, 'contracts').mockImplementation(async () => ({
    version,
    publication_status: 'published',
    contracts: [{ code: '2609', label: 'M2609', last_date: DAYS[2]! }],
  }));
  vi.spyOn(gexHistoryApi, 'snapshots').mockImplementation(async (_symbol, expiry) => {
    if (isDown) throw new Error('服务繁忙');
    return seriesOf(expiry, version);
  });
  const profile = { productUnd: 'M', exchange: 'DCE' } as ProductProfile;
  const queries = new QueryClient({ defaultOptions: { queries: { retryDelay: 0 } } });
  render(
    <QueryClientProvider client={queries}>
      <GexHistoryPanel symbol={gexSymbolOf(profile, '202609')} active />
    </QueryClientProvider>,
  );
  const dayA = async () => (await screen.findByRole('combobox', { name: 'A 对照日' })).textContent;
  const chart = await screen.findByRole('img', { name: /每日各行权价/ });
  fireEvent.click(screen.getByRole('button', { name: 'A 对照日' }));
  fireEvent.pointerMove(chart.parentElement!, { clientX: 100, clientY: 100 });
  fireEvent.click(chart.parentElement!);
  expect(await dayA()).toBe(DAYS[0]);

  // Even when the list of contracts has a new version, for which no days come.
  [version, isDown] = ['v2', true];
  fireEvent.click(screen.getByRole('button', { name: '刷新' }));
  await screen.findByRole('alert');
  expect(await dayA()).toBe(DAYS[0]);
});
