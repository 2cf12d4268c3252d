// @vitest-environment happy-dom
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';
import type { OiBundle } from '@/http/panorama/panorama-contract';
import { oiQueries } from '@/http/panorama/panorama-queries';
import { useOiStore } from './data/panorama-store';
import { HeaderStats } from './header/HeaderStats';
import { OiPanoramaSession } from './OiPanoramaSession';

afterEach(() => {
  cleanup();
  vi.unstubAllGlobals();
});

const day: OiBundle = {
  trading_day: 'd1',
  symbols: ['M', 'A'],
  names_cn: ['豆粕', '豆一'],
  sector_names: [],
  frames: [{ ts: 1, last: [3000, 4000], chg_pct: [1, -1] }],
};

it('says why there is nothing, tries again, and keeps the figures when a refresh fails', async () => {
  const replies = [
    new Response('{"error":{"message":"数据准备中"}}', { status: 503 }),
    new Response(null),
    new Response(JSON.stringify(day)),
    new Response(null, { status: 502 }),
  ];
  vi.stubGlobal('fetch', async () => replies.shift());
  const client = new QueryClient();
  const page = render(
    <QueryClientProvider client={client}>
      <OiPanoramaSession>
        <HeaderStats />
      </OiPanoramaSession>
    </QueryClientProvider>,
  );
  await screen.findByText('数据准备中');
  fireEvent.click(screen.getByText('重试'));
  await screen.findByText('暂无持仓数据');
  fireEvent.click(screen.getByText('重试'));
  await screen.findByText(/品种 2/);

  await client.fetchQuery({ ...oiQueries.panorama(), staleTime: 0 }).catch(() => {});
  expect((await screen.findByRole('alert')).textContent).toContain('刷新失败');
  expect(screen.getByText(/品种 2/)).toBeTruthy();

  useOiStore.getState().select({ kind: 'symbol', symbol: 'M' });
  page.unmount();
  expect(useOiStore.getState().selected, 'every visit starts afresh').toBeNull();
});
