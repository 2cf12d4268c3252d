// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';
import { spreadsApi } from '@/http/spreads/spreads-api';
import { PairViews } from './PairViews';

afterEach(() => {
  cleanup();
  vi.restoreAllMocks();
});

const product = (symbol: string) => ({ name: symbol, symbol, exchange: 'DCE' });
const pairs = [
  { id: 'Y-P', product_a: product('Y'), product_b: product('P'), unit: '元/吨', sector: '油脂油料' },
  { id: 'M-RM', product_a: product('M'), product_b: product('RM'), unit: '元/吨', sector: '油脂油料' },
];
const items = pairs.map(({ id }) => ({
  ...{ pair_id: id, family_id: `${id}:5`, actual_delivery_month: 202605, delivery_month: 5 },
  ...{ state: 'ok', percentile: 60, spread: 1, selected_year: 2026 },
}));

it('leads to the pair or spread in the matrix that the user has asked for', async () => {
  const seen: (string | null)[] = [];
  vi.spyOn(Element.prototype, 'scrollIntoView').mockImplementation(function (this: Element) {
    seen.push(this.getAttribute('aria-label') ?? this.textContent);
  });
  const cloud = { meta: { snapshot_id: '1', live: null }, items, pairs };
  vi.spyOn(spreadsApi, 'intercommodityCloud').mockResolvedValue(cloud as never);
  vi.spyOn(spreadsApi, 'intercommodityDetail').mockRejectedValue(new Error('服务不可用'));
  const press = (name: string | RegExp) =>
    act(async () => fireEvent.click(screen.getByRole('button', { name })));

  render(<PairViews />);
  await screen.findByText('Y − P', { selector: 'h3' });
  await press(/^Y − P 2026年5月/);
  await press('放大M − RM同月对照');
  expect(seen.at(-1)).toMatch(/^M − RM/);

  // Also where the filter had hidden it.
  fireEvent.change(screen.getByRole('textbox', { name: '搜索' }), { target: { value: 'rm' } });
  await act(async () => {});
  expect(screen.queryByRole('button', { name: /^Y − P/ })).toBeNull();
  await press('在矩阵中定位');
  expect(seen.at(-1)).toMatch(/^Y − P 2026年5月/);
});
