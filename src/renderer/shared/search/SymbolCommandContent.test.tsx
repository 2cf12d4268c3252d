// @vitest-environment happy-dom
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';
import { SymbolFilter } from './SymbolFilter';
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

it('waits for the products, and finds pages without them once they have failed', async () => {
  let fail = () => {};
  vi.stubGlobal('fetch', () => new Promise((_, reject) => (fail = () => reject(new TypeError('offline')))));
  const onSelectTool = vi.fn();
  render(
    <QueryClientProvider client={new QueryClient({ defaultOptions: { queries: { retry: false } } })}>
      <SymbolFilter
        variant="omnisearch"
        data={data}
        open
        onOpenChange={() => {}}
        onSelectTool={onSelectTool}
        toolEntries={tarvikSearchToolEntries}
        docEntries={[]}
        trigger={<button type="button">搜索</button>}
      />
    </QueryClientProvider>,
  );
  const field = screen.getByRole('combobox');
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
