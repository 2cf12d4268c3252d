// @vitest-environment happy-dom
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import type { ComponentProps } from 'react';
import { afterEach, expect, it, vi } from 'vitest';
import type { WatchlistItem } from '@/http/watchlist/watchlist-contract';
import { SymbolFilter } from './SymbolFilter';
import { profilesOf } from './testing-profiles';
import { tarvikSearchToolEntries } from './tool-entries';
import type { SymbolFilterData } from './use-symbol-filter-model';

afterEach(() => {
  cleanup();
  vi.unstubAllGlobals();
});

const data: SymbolFilterData = {
  profiles: [],
  sectorOptions: [],
  exchangeOptions: [],
  watchlistItems: [],
  isAuthenticated: true,
  addWatchlistItem: async () => {},
  removeWatchlistItem: async () => {},
};

type DialogProps = Partial<Extract<ComponentProps<typeof SymbolFilter>, { variant: 'omnisearch' }>>;

function openDialog(props: DialogProps): HTMLElement {
  render(
    <QueryClientProvider client={new QueryClient({ defaultOptions: { queries: { retry: false } } })}>
      <SymbolFilter
        variant="omnisearch"
        data={data}
        open
        onOpenChange={() => {}}
        onSelectTool={() => {}}
        toolEntries={tarvikSearchToolEntries}
        docEntries={[]}
        trigger={<button type="button">搜索</button>}
        {...props}
      />
    </QueryClientProvider>,
  );
  return screen.getByRole('combobox');
}

it('waits for the products, and finds pages without them once they have failed', async () => {
  let fail = () => {};
  vi.stubGlobal('fetch', () => new Promise((_, reject) => (fail = () => reject(new TypeError('offline')))));
  const onSelectTool = vi.fn();
  const field = openDialog({ onSelectTool });
  fireEvent.change(field, { target: { value: 'GEX 透镜' } });
  fireEvent.keyDown(field, { key: 'Enter' });
  expect(screen.queryByRole('option')).toBeNull();
  fail();
  await screen.findByText('品种加载失败');
  await screen.findByRole('option', { name: /GEX 透镜/ });
  const retry = screen.getByRole('button', { name: '重试' });
  fireEvent.keyDown(retry, { key: 'Enter' });
  expect(onSelectTool).not.toHaveBeenCalled();
  retry.focus();
  fireEvent.keyDown(retry, { key: 'Tab' });
  expect(document.activeElement).toBe(field);
  fireEvent.keyDown(field, { key: 'Enter' });
  expect(onSelectTool).toHaveBeenCalledWith('/gex/lens');
});

it('takes the product that is typed after two that share their letters', () => {
  const [silicon, silver, copper] = profilesOf(
    ['SI', '工业硅', ['202609']],
    ['SI', '美白银', ['202609']],
    ['CU', '沪铜', ['202609']],
  );
  const profiles = [
    { ...silicon!, symbolId: 'OPT_GFEX_SI' },
    { ...silver!, symbolId: 'OPT_COMEX_SI' },
    copper!,
  ];
  const onSelect = vi.fn();
  const field = openDialog({ data: { ...data, profiles }, onSelect });
  for (const value of ['si', 'cu']) fireEvent.change(field, { target: { value } });
  fireEvent.keyDown(field, { key: 'Enter' });
  expect(onSelect).toHaveBeenCalledWith({ productUnd: 'CU', expiration: '202609' });
});

it('steps past a month that is followed for itself and as the front month', () => {
  const profiles = profilesOf(['CU', '沪铜', ['202609']], ['AU', '沪金', ['202610']]);
  const watchlistItems = ['CU', 'CU:202609', 'AU'].map((symbol) => ({
    symbol,
    name: symbol,
  })) as WatchlistItem[];
  const onSelect = vi.fn();
  const field = openDialog({ data: { ...data, profiles, watchlistItems }, onSelect });
  for (const name of ['品种合约', '自选']) fireEvent.click(screen.getByRole('button', { name }));
  for (const key of ['ArrowDown', 'ArrowDown', 'ArrowDown', 'Enter']) fireEvent.keyDown(field, { key });
  expect(onSelect).toHaveBeenCalledWith({ productUnd: 'AU', expiration: '202610' });
});
