import { expect, test } from 'vitest';
import { normalizeProductProfile, type ProductProfile } from '@/shared-core/products/product-profile';
import { buildExchangeFacets, buildSectorFacets, type Facet, listProducts } from './list-products';
import { isProductSelected } from './product-choice';
import { resizeSelector } from './resize-selector';

const product = (productUnd: string, productAlias: string, sector: string, exchange: string) =>
  normalizeProductProfile({
    symbol: `OPT_${exchange}_${productUnd}`,
    product_und: productUnd,
    product_alias: productAlias,
    sector,
    exchange,
    exps: [{ exp: '202702' }, { exp: '202704' }],
  }) as ProductProfile;

const PROFILES = [
  product('m', '豆粕', 'AG', 'DCE'),
  product('a', '豆一', 'AG', 'DCE'),
  product('au', '黄金', 'MT', 'SHFE'),
  product('al', '沪铝', 'MT', 'SHFE'),
  product('cu', '沪铜', 'MT', 'SHFE'),
];
const exchangeLabels = new Map([['SHFE', '上海期货交易所']]);
const ALL: Facet = { key: 'sector', value: null };

test.each([
  ['a', ALL, ['a', 'al', 'au', 'm']],
  ['豆', ALL, ['m', 'a']],
  [' AU ', ALL, ['au']],
  ['dp', ALL, ['m']],
  ['hulv', ALL, ['al']],
  ['上海期货', ALL, ['al', 'cu', 'au']],
  ['', { key: 'exchange', value: 'DCE' }, ['m', 'a']],
  ['', { key: 'sector', value: 'MT' }, ['al', 'cu', 'au']],
  ['zz', ALL, []],
] satisfies [string, Facet, string[]][])('finds for "%s" in %o', (query, facet, expected) => {
  const listed = listProducts({ profiles: PROFILES, facet, query, exchangeLabels, isSelected: () => false });
  expect(listed.map(({ productUnd }) => productUnd)).toEqual(expected);
});

test('puts selected products before others, but not before a better match', () => {
  const choice = { productOnly: false, isActive: (symbol: string) => symbol === 'm:202704' };
  const isSelected = (profile: ProductProfile) => isProductSelected(profile, choice);
  const firstFor = (query: string) =>
    listProducts({ profiles: PROFILES, facet: ALL, query, exchangeLabels, isSelected })[0]?.productUnd;
  expect(['', '豆', 'a'].map(firstFor)).toEqual(['m', 'm', 'a']);
});

test('offers sectors as they appear and exchanges by name', () => {
  expect(buildSectorFacets(PROFILES).map(({ id }) => id)).toEqual(['AG', 'MT']);
  expect(buildExchangeFacets(PROFILES, exchangeLabels)).toEqual([
    { id: 'SHFE', label: '上海期货交易所' },
    { id: 'DCE', label: 'DCE' },
  ]);
});

test.each([
  [
    { x: -200, y: 10 },
    { width: 320, listHeight: 370 },
  ],
  [
    { x: 900, y: 900 },
    { width: 640, listHeight: 420 },
  ],
  [
    { x: 15, y: -40 },
    { width: 335, listHeight: 360 },
  ],
])('dragged by %o the selector measures %o', (moved, size) => {
  expect(resizeSelector({ width: 320, listHeight: 360 }, moved)).toEqual(size);
});
