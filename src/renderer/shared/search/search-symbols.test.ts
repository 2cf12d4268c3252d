/*
 * Checks how a query becomes results, and how results and the watchlist become the rows of a
 * picker. Most cases run small made-up products against the real tool and document entries, so
 * edits to those entries can change the expected counts and titles. The later blocks test the row
 * builders and the stepping by keyboard on the same products or on bare rows.
 */
import { describe, expect, it } from 'vitest';
import { tarvikSearchDocEntries } from './doc-entries';
import { buildCatalogRows, buildOmnisearchRows } from './list-rows';
import { getNextResultIndex } from './result-rows';
import { getResultExpiration, searchSymbols } from './search-symbols';
import { profilesOf } from './testing-profiles';
import { buildSearchToolEntries, tarvikSearchToolEntries } from './tool-entries';
import { buildWatchEntries } from './watch-entries';

/**
 * `c` is part of both `cu` and `bc`, so finding it isn't enough: the order counts. SR has no
 * months and must still be found.
 */
const PROFILES = profilesOf(
  ['bc', '国际铜', ['202509']],
  ['cu', '沪铜', ['202509', '202512']],
  ['c', '玉米', ['202509']],
  ['SR', '白糖', [], ''],
  ['IM', '中证1000', ['202509']],
);
const search = (query: string, scope?: Parameters<typeof searchSymbols>[4]) =>
  searchSymbols(PROFILES, tarvikSearchToolEntries, tarvikSearchDocEntries, query, scope);

describe('the search', () => {
  // Covers codes, Chinese names, full pinyin and initials. zhongzheng1000 fits the contract
  // pattern as product `zhongzheng` with month `1000`; no product has that code, so the search
  // falls back to names and finds IM.
  it.each([
    ['cu', 'cu'],
    ['沪铜', 'cu'],
    ['hutong', 'cu'],
    ['ht', 'cu'],
    ['ym', 'c'],
    ['sr', 'SR'],
    ['zhongzheng1000', 'IM'],
  ])('puts first for %s the product %s', (query, product) => {
    expect(search(query)[0]).toMatchObject({ id: `profile:${product}` });
  });

  it('puts a code before a name with these initials', () => {
    // Each name has the other product's code as its initials, so both queries match both products
    // and only the ranking decides.
    const products = profilesOf(['CJ', '红枣', ['202605']], ['HZ', '纯碱', ['202605']]);
    expect(['cj', 'hz'].map((query) => searchSymbols(products, [], [], query)[0]?.id)).toEqual([
      'profile:CJ',
      'profile:HZ',
    ]);
  });

  // cu2601 names a known product with an unlisted month and finds nothing, with no fallback to
  // names. cu512 fails earlier: three digits count for CZCE alone, and the name search then finds
  // nothing.
  it.each([
    ['cu2512', ['profile:cu 202512']],
    [' CU2509 ', ['profile:cu 202509']],
    ['cop2509', []],
    ['cu2601', []],
    ['cu512', []],
  ])('reads the contract code %s', (query, found) => {
    const products = search(query, 'profile');
    expect(products.map((result) => `${result.id} ${getResultExpiration(result)}`)).toEqual(found);
  });

  it('reads the contract codes of Zhengzhou, which have three digits', () => {
    // 202601 shortens to 2601, which ends with both 601 and 2601. No listed month ends with 603.
    const sugar = profilesOf(['SR', '白糖', ['202509', '202601']]);
    const months = ['sr601', 'SR2601', 'sr603'].map((query) =>
      searchSymbols(sugar, [], [], query).map(getResultExpiration),
    );
    expect(months).toEqual([['202601'], ['202601'], []]);
  });

  it('finds nothing without a question, and everything of a chosen kind', () => {
    expect(search('  ')).toEqual([]);
    const counts = (['profile', 'tool', 'tutorial', 'faq'] as const).map(
      (scope) => search(' ', scope).length,
    );
    // A blank query with a scope is neither filtered nor cut at five. The 5 is the length of
    // `PROFILES`; the other numbers follow the real entries and change with them.
    expect(counts).toEqual([5, 23, 10, 7]);
  });

  it('shows five of a kind among others', () => {
    // The query is the name of the group that holds all seven questions, so the limit for mixed
    // results cuts seven to five.
    expect(search('常见问题').map(({ kind }) => kind)).toEqual(Array(5).fill('faq'));
    expect(search('GEX')[0]).toMatchObject({ kind: 'tool', tool: { title: 'GEX 透镜' } });
  });
});

it('offers each page once, below the entry that lists it', () => {
  // The same page under two different parents stays twice; a repeat under one parent, as with
  // `twice` below, is dropped.
  const byTitle = tarvikSearchToolEntries.filter(({ title }) => title === '期限结构总览');
  expect(byTitle.map(({ group }) => group)).toEqual(['波动率', '期货']);
  const twice = { title: 'B', href: '/b' };
  expect(buildSearchToolEntries([{ title: 'A', href: '/a', children: [twice, twice] }])).toMatchObject([
    { id: '/b', group: 'A', keywords: ['A', 'B', ' b'] },
  ]);
});

describe('the rows of a picker', () => {
  const byCode = new Map(PROFILES.map((profile) => [profile.productUnd, profile]));
  // Plain `c` follows the front month and takes 202509 from its product. `zn` is missing from the
  // products, so its front month can't be resolved and the entry drops out, while `zn:202503`
  // carries its own month and stays.
  const watchEntries = buildWatchEntries(byCode, [
    { symbol: 'c', name: '玉米:主力' },
    { symbol: 'cu:202503', name: '沪铜:2503' },
    { symbol: 'zn', name: '沪锌:主力' },
    { symbol: 'zn:202503', name: '沪锌:2503' },
  ]);
  const catalog = { mode: 'sector', facet: '', query: '', readsContractCodes: true, watchEntries } as const;

  it('keep the month of a contract code, within the chosen filter', () => {
    const rows = buildCatalogRows({ ...catalog, query: 'cu2512', profiles: PROFILES });
    expect(rows).toMatchObject([{ profile: { productUnd: 'cu' }, expiration: '202512' }]);
    expect(buildCatalogRows({ ...catalog, query: 'cu2512', facet: 'AG', profiles: PROFILES })).toEqual([]);
  });

  it('list what is followed in its own order, also what the catalogue has lost', () => {
    expect(watchEntries.map((entry) => [entry.productAlias, entry.expiration, entry.watchMode])).toEqual([
      ['玉米', '202509', 'front'],
      ['沪铜', '202503', 'fixed'],
      ['沪锌', '202503', 'fixed'],
    ]);
    // In this mode neither the facet nor the empty product list removes a row. The pinyin `hu`
    // begins 沪铜 and 沪锌 but not 玉米.
    const rows = buildCatalogRows({ ...catalog, mode: 'watch', query: 'hu', facet: 'AG', profiles: [] });
    expect(rows.map((row) => row.kind === 'watch' && row.entry.productAlias)).toEqual(['沪铜', '沪锌']);
  });

  it('have a heading for each kind that was found', () => {
    const tools = tarvikSearchToolEntries;
    const ask = (query: string) => buildOmnisearchRows({ mode: 'all', query, profiles: PROFILES, tools });
    expect(ask('gex').filter(({ kind }) => kind === 'section')).toMatchObject([{ label: '工具' }]);
    expect(ask('')).toEqual([]);
  });

  it('are stepped through without the headings, up to the ends', () => {
    // Headings stand at 0 and 2. Down from 1 therefore lands on 3, down from 3 stays there, and up
    // from 1 stays at 1.
    const rows = ['section', 'tool', 'section', 'profile'].map((kind) => ({ kind }));
    const step = (from: number | null, direction: 'up' | 'down') => getNextResultIndex(from, direction, rows);
    expect([step(null, 'down'), step(null, 'up'), step(1, 'down'), step(3, 'down'), step(1, 'up')]).toEqual([
      1, 3, 3, 3, 1,
    ]);
    // A step may start on a heading; a list of nothing but headings gives null.
    expect([step(0, 'down'), getNextResultIndex(null, 'up', rows.slice(0, 1))]).toEqual([1, null]);
  });
});
