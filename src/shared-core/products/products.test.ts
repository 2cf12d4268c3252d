import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { parseTime } from '../clock';
import {
  getFrontMonthExp,
  isExpirationExpired,
  resolveExpirationForProfile,
  resolveExpirationFromInstrument,
} from './product-expiry';
import { normalizeProductExpiryOptions } from './product-expiry-options';
import { filterProfiles } from './product-filter';
import { compareNumericWithMissing } from './product-order';
import { findProductProfile, normalizeProductProfile, type ProductProfile } from './product-profile';
import { getSearchTokens } from './product-search';
import { createProductStore } from './product-store';

const soyMeal = {
  symbol: 'OPT_DCE_M',
  symbol_und: 'FUT_DCE_M',
  product: 'M',
  product_und: 'M',
  product_alias: '豆粕',
  exps: [
    { exp: 202509, expDate: 20250915 },
    { exp: 202511, expDate: 20251115 },
  ],
  front_exp: 202509,
  exchange: 'DCE',
  sector: 'AG',
  gui_order: 0,
  has_night_trading: 1,
  is_overseas: '1',
  minMove: 0.5,
};

const profileOf = (item: object): ProductProfile => {
  const profile = normalizeProductProfile(item);
  if (!profile) throw new Error('no profile');
  return profile;
};
const M = profileOf(soyMeal);
const IF = profileOf({
  ...soyMeal,
  product: 'IO',
  product_und: 'IF',
  product_alias: '沪深300',
  exchange: 'CFFEX',
});

beforeEach(() => {
  vi.useFakeTimers({ now: parseTime('2025-09-15 15:00:00') ?? 0 });
});
afterEach(() => {
  vi.useRealTimers();
});

it('reads a catalogue item', () => {
  expect(M).toMatchObject({
    availableExpirations: [
      { exp: '202509', expDate: '20250915' },
      { exp: '202511', expDate: '20251115' },
    ],
    frontMonthExp: '202509',
    gui_order: null,
    hasNightTrading: true,
    isETF: false,
    isOverseas: true,
    optionMinimumPriceMove: 0.5,
    underlyingMinimumPriceMove: 0,
    // Left out by the catalogue, but for the step.
    optionPricePrecision: 1,
    underlyingPricePrecision: 0,
  });
  expect(profileOf({ ...soyMeal, precision: 2 }).optionPricePrecision).toBe(2);
  expect(profileOf({ ...soyMeal, has_night_trading: '1' }).hasNightTrading).toBe(false);
  expect(normalizeProductProfile({ product: 'M' })).toBeNull();
});

it('resolves months against the listed ones', () => {
  expect(['2511', '202511', '2510', null].map((exp) => resolveExpirationForProfile(M, exp))).toEqual([
    '202511',
    '202511',
    '202509',
    '202509',
  ]);
  const months = ['m2511', 'm2511-C-3000', 'SR509C6000', 'm2601', 'x'].map((instrumentId) =>
    resolveExpirationFromInstrument({ instrumentId }, M),
  );
  expect(months).toEqual(['202511', '202511', '202509', undefined, undefined]);
  expect(getFrontMonthExp({ ...M, frontMonthExp: '202601' })).toBe('202509');
  expect(['202509', '202511', '202601'].map((exp) => isExpirationExpired(M, exp))).toEqual([
    true,
    false,
    false,
  ]);
});

it('finds products by either code, and by name, pinyin and initials', () => {
  expect([findProductProfile([M, IF], 'm'), findProductProfile([M, IF], 'IF')]).toEqual([M, IF]);
  expect(getSearchTokens('豆粕')).toEqual(['豆粕', 'doupo', 'dp']);
  expect(getSearchTokens('沪深300ETF')).toEqual(['沪深300etf', 'hushen300etf', 'hs3']);
  expect(getSearchTokens(' ETF ')).toEqual(['etf']);
  const found = (query: string, facet = '') =>
    filterProfiles({ profiles: [M, IF], facet, mode: 'exchange', query }).map((p) => p.productUnd);
  expect(['豆', 'DP', 'doup', 'm', 'hs', 'x'].map((query) => found(query))).toEqual([
    ['M'],
    ['M'],
    ['M'],
    ['M'],
    ['IF'],
    [],
  ]);
  expect(found('', 'CFFEX')).toEqual(['IF']);
});

it('lists one option for each underlying, with the months of all its items', () => {
  const options = normalizeProductExpiryOptions([
    soyMeal,
    { ...soyMeal, product_alias: 'later', exps: [{ exp: '202601', expDate: '' }], front_exp: '202507' },
    { ...soyMeal, product_und: 'C', product_alias: '玉米', gui_order: 2 },
    { ...soyMeal, product_und: 'A', product_alias: '豆一', gui_order: undefined },
    { ...soyMeal, product_und: 'Y', exps: [], front_exp: '' },
  ]);
  expect(options.map((option) => option.label)).toEqual(['豆粕', '玉米', '豆一']);
  expect(options[0]?.expiries.map((expiry) => [expiry.chartCode, expiry.isFrontMonth])).toEqual([
    ['M202507', true],
    ['M202509', true],
    ['M202511', false],
    ['M202601', false],
  ]);
});

it('sorts missing numbers last in both directions', () => {
  const sorted = (order: string) =>
    [null, 2, Number.NaN, 1].sort((a, b) => compareNumericWithMissing(a, b, order)).slice(0, 2);
  expect([sorted('ascend'), sorted('descend')]).toEqual([
    [1, 2],
    [2, 1],
  ]);
});

describe('product store', () => {
  it('keeps what the page wants through an empty catalogue', () => {
    const store = createProductStore();
    store.getState().select(IF, '2511');
    store.getState().resolveFromCatalog([]);
    expect(store.getState()).toMatchObject({ status: 'empty', profile: null, productKey: 'IO' });
    store.getState().resolveFromCatalog([M, IF]);
    expect(store.getState()).toMatchObject({ status: 'ready', profile: IF, expiration: '202511' });
  });

  it('tells nobody when nothing changes, and refuses unlisted months', () => {
    const store = createProductStore();
    store.getState().resolveFromCatalog([M, IF]);
    const listener = vi.fn();
    store.subscribe(listener);
    store.getState().select(M, '202509');
    store.getState().resolveFromCatalog([M, IF]);
    store.getState().setExpiration('2510');
    store.getState().setExpiration('');
    expect(listener).not.toHaveBeenCalled();
    store.getState().setExpiration('2511');
    expect(store.getState().expiration).toBe('202511');
  });
});
