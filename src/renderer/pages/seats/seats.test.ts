import { expect, test } from 'vitest';
import { samplePosition } from '@/ctp-trading/testing/sample-records';
import { getDefaultFuturePositionDetailsParams } from '@/http/seats/seats-queries';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { findPositionCode } from '../../shared/seat-rankings/position-code';
import { buildRows, computeMaxScale, type SeatRow } from '../../shared/seat-rankings/seat-rows';
import { groupProductsByExchange } from './page/group-products';
import { describeStrike } from './strikes/strike-chart';
import { buildStrikePositionItems } from './strikes/strike-items';
import { buildStrikePositionModel } from './strikes/strike-model';

const product = (code: string, exchange_name: string, codes = [`${code}2605`]) => ({
  product: code,
  product_alias: code,
  exchange_name,
  codes,
});

test('members stand with the largest at the top; what the lists lack counts as none', () => {
  // Counts may come as texts.
  const current = ['10', 30] as number[];
  const chart = { brokers: ['甲', '乙'], current, change: [2], increase: [2], decrease: [] };
  expect(buildRows({ ...chart, style: { title: '', seriesName: '' } })).toEqual([
    { broker: '乙', current: 30, increase: 0, decrease: 0, change: null, total: 30 },
    { broker: '甲', current: 10, increase: 2, decrease: 0, change: 2, total: 12 },
  ]);
});

test.each([
  [12345, 14000],
  [48000, 50000],
  [51000, 60000],
  [9999, 10000],
  [7, 7],
  [0, 1],
])('the axis of a largest bar of %d lots ends at %d', (total, end) => {
  expect(computeMaxScale([{ total } as SeatRow])).toBe(end);
});

test.each([
  [['m2605', 'm2609'], 'M', '202609', 'm2609'],
  [['SR605'], 'SR', '2605', 'SR605'],
  [['2604', '2605'], 'M', '202605', '2605'],
  [['M2609'], 'M', '202605', undefined],
  [['M2609'], 'M', undefined, undefined],
])('of %j, %s in %s is ranked under %s', (codes, code, expiration, found) => {
  expect(findPositionCode(codes, code, expiration)).toBe(found);
});

test('index futures come first, and the first contract of 中证1000 is shown', () => {
  const products = [
    product('M', '大连商品交易所'),
    product('IM', '中国金融期货交易所'),
    product('Y', '大连商品交易所'),
  ];
  expect(groupProductsByExchange(products).map((group) => group.products.map((one) => one.product))).toEqual([
    ['IM'],
    ['M', 'Y'],
  ]);
  const reply = { products, last_trading_day: '2026-06-02' };
  const chosen = { product: 'IM', code: 'IM2605', day: '2026-06-02' };
  expect(getDefaultFuturePositionDetailsParams(reply)).toEqual(chosen);
  expect(getDefaultFuturePositionDetailsParams({ ...reply, products: [] })).toBeNull();
});

test('sold lots count below zero, and other products do not count', () => {
  const profiles = ['M', 'C'].map(
    (code) =>
      ({
        productUnd: code,
        productOpt: code,
        symbolUnd: code,
        availableExpirations: [{ exp: '202605' }],
      }) as unknown as ProductProfile,
  );
  const held = (instrumentId: string, posDirection: string, position = 2) =>
    samplePosition({ instrumentId, posDirection: posDirection as 'LONG', position });
  const positions = [
    ...[held('m2605', 'LONG'), held('m2605-P-2900', 'SHORT'), held('m2605-C-2900', 'LONG', 0)],
    ...[held('c2605', 'LONG'), held('c2605-C-2300', 'LONG')],
    // A month without options.
    held('m2604', 'SHORT', 3),
    // It ends months before the ordinary one of its month and strike.
    held('m2605-MS-P-2900', 'LONG'),
  ];
  expect(buildStrikePositionItems('M', positions, profiles)).toEqual({
    futures: [
      { expiration: '202605', quantity: 2 },
      { expiration: '202604', quantity: -3 },
    ],
    options: [
      { expiration: '202605', quantity: -2, right: 'P', strike: 2900 },
      { expiration: '202605MS', quantity: 2, right: 'P', strike: 2900 },
    ],
  });
});

test('options are summed by strike and month, futures shown with both their sides', () => {
  const held = (strike: number, quantity: number, expiration = '202605') =>
    ({ strike, quantity, expiration, right: 'C' }) as const;
  const { expiries, series, rows } = buildStrikePositionModel(
    [held(3100, 5), held(2900, 4), held(2900, -4), held(2900, 2, '202607'), held(2900, -1, '202607MS')],
    [
      { expiration: '202605', quantity: 10 },
      { expiration: '202605', quantity: -3 },
      { expiration: '202609', quantity: -2 },
      { expiration: '202609', quantity: 2 },
    ],
  );
  expect(expiries.map(({ expLabel, hasOption, hasFuture }) => [expLabel, hasOption, hasFuture])).toEqual([
    ['2605', true, true],
    ['2607', true, false],
    ['2607MS', true, false],
    ['2609', false, true],
  ]);
  expect(series.map(({ key }) => key)).toEqual(['C_202605', 'C_202607', 'C_202607MS', 'future_202605']);
  expect(rows.map(({ strikeLabel }) => strikeLabel)).toEqual(['2900', '3100', '期货']);
  const tip = (index: number) =>
    describeStrike(rows[index], series)
      .replace(/<[^>]+>/g, ' ')
      .replace(/\s+/g, ' ')
      .trim();
  expect(tip(0)).toBe('行权价 2900 2607 C +2 2607MS C -1');
  expect(tip(2)).toBe('期货持仓 2605 多头 +10 2605 空头 -3 2609 多头 +2 2609 空头 -2');
});
