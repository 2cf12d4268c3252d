// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { spreadsApi } from '@/http/spreads/spreads-api';
import type { CalendarSpreadRow, SpreadMeta } from '@/http/spreads/spreads-contract';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { SpreadsWorkbench } from '../SpreadsWorkbench';

const profile = { symbolId: 'P', productAlias: '棕榈油', productUnd: 'P', exchange: 'DCE' } as ProductProfile;
const meta = { snapshot_id: '1', live: null } as SpreadMeta;
const product = { id: 'P', name: '棕榈油', symbol: 'p', exchange: 'DCE', tier_counts: {} };
const rowOf = (near: string, far: string, spread: number) =>
  ({
    family_id: `${near}-${far}`,
    near_contract: near,
    far_contract: far,
    label: '',
    state: 'ok',
    percentile: 82.46,
    spread,
    reference_years: 7,
    selected_year: 2026,
  }) as CalendarSpreadRow;

beforeEach(() => {
  const items = [rowOf('p2601', 'p2605', 1), rowOf('p2605', 'p2609', 165), rowOf('p2609', 'p2701', 3)];
  vi.spyOn(spreadsApi, 'calendarProducts').mockResolvedValue({ meta, items: [product] });
  vi.spyOn(spreadsApi, 'calendarBoard').mockResolvedValue({ meta, product, items });
  vi.spyOn(spreadsApi, 'calendarDetail').mockRejectedValue(new Error('快照已变化'));
  vi.spyOn(spreadsApi, 'intercommodityCloud').mockRejectedValue(new Error('服务不可用'));
});
afterEach(() => {
  cleanup();
  vi.restoreAllMocks();
});

const legs = () => screen.getAllByRole('button', { name: / − / }).map((button) => button.textContent?.trim());

it('studies the spreads of the month on the screen, those that begin with it first', async () => {
  render(<SpreadsWorkbench context={{ profile, expiration: '202605' }} />);
  await screen.findByText('快照已变化');
  expect(legs()).toEqual(['p2605 − p2609', 'p2601 − p2605']);
  expect(spreadsApi.calendarDetail).toHaveBeenCalledWith('p2605-p2609', 2026, expect.anything());
  expect(screen.getAllByText('82.5%')).toHaveLength(2);
  fireEvent.click(screen.getByRole('button', { name: '刷新' }));
  expect(spreadsApi.calendarBoard).toHaveBeenCalledTimes(2);
  expect(spreadsApi.calendarDetail).toHaveBeenCalledTimes(2);

  fireEvent.click(screen.getByRole('checkbox', { name: '仅含主图月份' }));
  expect(legs()).toHaveLength(3);
  fireEvent.click(screen.getByRole('radio', { name: '跨品种同月' }));
  await screen.findByText('价差来源读取失败：服务不可用');
});

it('says so when its product is not among those with spreads', async () => {
  render(<SpreadsWorkbench context={{ profile: { ...profile, exchange: 'SHFE' }, expiration: '202605' }} />);
  await screen.findByText(/价差目录未匹配到当前品种与交易所/);
  expect(spreadsApi.calendarBoard).not.toHaveBeenCalled();
});
