// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { spreadsApi } from '@/http/spreads/spreads-api';
import { CalendarViews } from './CalendarViews';
import { useWatchlist } from './use-watchlist';

const rowOf = (near_month: number, far_month: number) => {
  const label = `0${near_month}-0${far_month}`;
  const family = { id: label, near_month, far_month, year_offset: 0, label };
  const product = { product_id: 'P', name: '棕榈油', symbol: 'P', exchange: 'DCE', sector: '油脂油料' };
  return { ...product, family, label, family_id: label, selected_year: 2026, state: 'ok', percentile: 60 };
};
const common = rowOf(5, 9);
const rare = rowOf(6, 7);
const meta = { snapshot_id: '1', live: null };

beforeEach(() => {
  vi.spyOn(spreadsApi, 'calendarCloud').mockImplementation(
    async (core) => ({ meta, items: core ? [common] : [common, rare], core_only: core }) as never,
  );
  vi.spyOn(spreadsApi, 'calendarDetail').mockRejectedValue(new Error('服务不可用'));
});
afterEach(() => {
  cleanup();
  vi.restoreAllMocks();
});

const Page = () => <CalendarViews watchlist={useWatchlist()} />;
const press = async (name: string | RegExp) => {
  const button = await screen.findByRole('button', { name });
  await act(async () => fireEvent.click(button));
};

it('leads back from the table of a product that could not be read', async () => {
  vi.spyOn(spreadsApi, 'calendarBoard').mockRejectedValue(new Error('服务不可用'));
  render(<Page />);
  await press(/^放大/);
  await screen.findByText('月份矩阵刷新暂时失败');
  await press('返回总览');
  await screen.findByRole('button', { name: /^放大/ });
});

it('shows a spread that was marked in the table of its product also when it is no common one', async () => {
  vi.spyOn(spreadsApi, 'calendarBoard').mockResolvedValue({ meta, items: [common, rare] } as never);
  render(<Page />);
  await press(/^放大/);
  await press(/06-07/);
  await press('关注');
  await press('返回总览');
  await press(/只看关注/);
  const card = await screen.findByRole('region', { name: '棕榈油' });
  expect(card.textContent).toContain('1组');

  // The choice of the common ones has only waited.
  await press(/只看关注/);
  expect(spreadsApi.calendarCloud).toHaveBeenLastCalledWith(true, expect.anything());
});
