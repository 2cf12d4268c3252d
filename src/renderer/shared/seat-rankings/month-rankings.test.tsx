// @vitest-environment happy-dom
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { act, render } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import { initApiClient } from '@/http/client/api-client';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { MonthRankings } from './MonthRankings';

it('follows the newest day while it stays on the screen', async () => {
  vi.useFakeTimers();
  const asked: (string | null)[] = [];
  let newestDay = '2026-05-14';
  vi.stubGlobal('fetch', async (url: string) => {
    const day = new URL(url).searchParams.get('day');
    if (!day) {
      const products = [{ product: 'M', codes: ['m2609'] }];
      return Response.json({ code: 0, result: { products, last_trading_day: newestDay } });
    }
    asked.push(day);
    return Response.json({ code: 0, result: { data: { futureName: '豆粕', tradingDay: day } } });
  });
  initApiClient({ baseURL: 'http://service.test/api', enableClientTicket: false });
  const profile = { productUnd: 'M', productOpt: 'M' } as ProductProfile;
  render(
    <QueryClientProvider client={new QueryClient()}>
      <MonthRankings kind="future" direction="C" profile={profile} expiration="202609" />
    </QueryClientProvider>,
  );
  await act(() => vi.advanceTimersByTimeAsync(1000));
  newestDay = '2026-05-15';
  await act(() => vi.advanceTimersByTimeAsync(6 * 60_000));
  expect(asked).toEqual(['2026-05-14', '2026-05-15']);
});
