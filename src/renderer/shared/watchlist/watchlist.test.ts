import { expect, it } from 'vitest';
import { normalizeProductProfile } from '@/shared-core/products/product-profile';
import { pickAdjacentWatchlistEntry, resolveWatchlistEntries } from './watchlist-entry';
import { buildCollapsibleWatchlistOptions, buildWatchlistProductFilterOptions } from './watchlist-options';

const M = normalizeProductProfile({
  symbol: 'OPT_DCE_M',
  product_und: 'M',
  product_alias: '豆粕',
  exps: [{ exp: '202509' }],
});
const profiles = M ? [M] : [];
const items = [
  { symbol: 'M', name: '豆粕:主力' },
  { symbol: 'M:202511', name: '豆粕:2511' },
  { symbol: 'CU', name: '沪铜:主力' },
];
const entries = resolveWatchlistEntries(items, profiles);

it('resolves front months by the catalogue and fixed ones by themselves', () => {
  expect(entries.map(({ resolvedSymbol, watchMode }) => [resolvedSymbol, watchMode])).toEqual([
    ['M:202509', 'front'],
    ['M:202511', 'fixed'],
    ['', 'front'],
  ]);
});

it.each([
  ['M2509', 'next', 'M:202511'],
  ['M202511', 'next', 'CU'],
  ['CU', 'next', 'M'],
  ['M2509', 'previous', 'CU'],
  ['ZZ2509', 'previous', 'CU'],
  ['ZZ2509', 'next', 'M'],
])('goes from %s to the %s entry', (current, direction, symbol) => {
  expect(pickAdjacentWatchlistEntry(entries, current, direction)?.item.symbol).toBe(symbol);
});

it('stays when there is nowhere to go', () => {
  expect(
    pickAdjacentWatchlistEntry(entries.slice(0, 2), 'M', 'next', { matchMode: 'productUnd' }),
  ).toBeNull();
  expect(pickAdjacentWatchlistEntry([], 'M2509', 'next')).toBeNull();
});

it('offers each watched product once', () => {
  const options = buildWatchlistProductFilterOptions(items, profiles);
  expect(options.map((option) => option.label)).toEqual(['全部', '豆粕', '沪铜']);
});

it('collapses a long list around the selected product', () => {
  const products = Array.from({ length: 10 }, (_, i) => ({ value: `P${i}`, label: `P${i}` }));
  const options = [{ value: '', label: '全部' }, ...products];
  const shown = (selectedValue: string, expanded: boolean, visibleOptionLimit: number) =>
    buildCollapsibleWatchlistOptions({ options, selectedValue, expanded, visibleOptionLimit }).map(
      (o) => o.label,
    );
  expect(shown('P7', false, 5)).toEqual(['全部', 'P0', 'P1', 'P2', 'P3', 'P4', 'P7', '更多(+4)']);
  expect(shown('', true, 5).at(-1)).toBe('收起');
  expect(shown('', false, 0.5)).toEqual(['全部', 'P0', '更多(+9)']);
  expect(shown('', false, 10)).toHaveLength(11);
});
