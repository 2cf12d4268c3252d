// @vitest-environment happy-dom
import { cleanup, render } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';
import { OverviewContent } from './OverviewContent';

const watchlist = vi.hoisted(() => ({
  items: [] as object[],
  isLoading: false,
  error: null as string | null,
  refetch: vi.fn(),
}));
vi.mock('../../watchlist/account-watchlist', () => ({ useWatchlist: () => watchlist }));

afterEach(cleanup);

const failed = '加载自选失败';

it.each([
  ['products', { total: 60, isEmpty: false }, null, '沪铜'],
  ['filters that none passes', { total: 60, isEmpty: true }, null, '没有符合筛选条件的品种'],
  ['no products at all', { total: 0, isEmpty: true, emptyText: '暂无仓单数据' }, null, '暂无仓单数据'],
  ['a watchlist that failed to load', { total: 60, isEmpty: true }, failed, '加载自选失败重试'],
])('says what there is to see: %s', (_name, content, error, text) => {
  watchlist.error = error;
  const { container } = render(
    <OverviewContent activeTab="watchlist" {...content}>
      沪铜
    </OverviewContent>,
  );
  expect(container.textContent).toBe(text);
});

it('goes by the last watchlist when that can only not be renewed', () => {
  Object.assign(watchlist, { items: [{ symbol: 'cu2605' }], error: failed });
  const { container } = render(
    <OverviewContent activeTab="watchlist" total={60} isEmpty={false}>
      沪铜
    </OverviewContent>,
  );
  expect(container.textContent).toBe('自选刷新失败，仍按上次的自选显示重试沪铜');
});
