import { expect, it } from 'vitest';
import { clickedMonth } from './clicked-month';
import { buildFutureDataByExpiry } from './futures-data';
import { buildTermStructureBundle } from './term-bundle';
import { buildVolatilityTermData } from './term-data';
import { isContangoFromTermTables } from './term-tables';

const future = (days_to_expiry: number, future_tday: number, future_yday = 100, rest: object = {}) => ({
  maturity: 1,
  bid: 1,
  ask: 2,
  oi_tday: 30,
  oi_yday: 10,
  days_to_expiry,
  future_tday,
  future_yday,
  ...rest,
});

const bundle = (exps: Readonly<Record<string, object>>, volatilities = {}) =>
  buildTermStructureBundle(volatilities, buildFutureDataByExpiry(exps), '202409');

it('keeps futures that have all their figures', () => {
  const exps = {
    202410: future(40, 1),
    202409: future(10, 1),
    202411: future(70, 1, 1, { bid: null }),
    202412: future(100, 1, 1, { oi_tday: null }),
    202501: 1,
  };
  expect(Object.keys(buildFutureDataByExpiry(exps))).toEqual(['202409', '202410', '202411']);
});

it.each([
  [[3500, 3500, 3480], false],
  [[3500, 3510, 3505], true],
  [[3500], true],
])('tells from %j whether later months cost more: %s', (prices, isContango) => {
  const exps = Object.fromEntries(
    prices.map((price, index) => [`20240${index + 1}`, future(10 * index, price)]),
  );
  expect(isContangoFromTermTables(bundle(exps).termTables)).toBe(isContango);
});

it('takes what the service left out for unknown', () => {
  const months = {
    202409: { days_to_expiry: '12', atmvol_tday: '21.456', atmvol_yday: '0', rho_tday: '0', rho_yday: '0' },
  };
  const atmv = buildVolatilityTermData(months, 'atmvol');
  const skew = buildVolatilityTermData(months, 'rho');
  expect([atmv.value_tday, atmv.value_yday]).toEqual([{ 202409: [12, 21.46] }, { 202409: [13, Number.NaN] }]);
  expect([skew.value_tday, skew.value_yday]).toEqual([{ 202409: [12, 0] }, { 202409: [13, Number.NaN] }]);
});

it('draws prices with their open interest, and one tip a month', () => {
  const { termCharts, termTables } = bundle({ 202409: future(10, 110), 202410: future(110, 99, 0) });
  const { series, xAxis, tooltip } = termCharts.future;
  expect(termTables.future.diffs).toMatchObject({ is_percentage: '1', 202410: '' });
  expect([xAxis.min, xAxis.max]).toEqual([0, 125]);
  expect(series.map(({ name, data }) => [name, data[0]])).toEqual([
    ['ts_tday', [10, 110, '202409']],
    ['ts_yday', [11, 100, '202409']],
    ['active_expiration', [10, 110, '202409']],
    ['oi_diff', [10, 20, '202409']],
    ['oi_yday', [10, 10, '202409']],
  ]);
  const tip = (tooltip.formatter as (item: object) => string)({
    seriesName: 'ts_yday',
    value: [11, 100, '202409'],
  });
  expect(tip.replace(/<[^>]*>/g, ' ').replace(/\s+/g, ' ')).toBe(
    ' 期货 2409 · 10天 现值 110 昨收 100 涨幅 +10% 持仓量 今仓 30 昨仓 10 增仓 +20 ',
  );
  expect(termCharts.atmv.series).toEqual([]);
  // Drawn at 0, a month without a price yesterday would press all others flat.
  expect(series[1]?.data).toHaveLength(1);
});

it('compares the open interest of puts and calls', () => {
  const totals = { sum_oi_call: 1000, sum_poi_call: 800, sum_oi_put: 500, sum_poi_put: 600 };
  const month = { days_to_expiry: 12, atmvol_tday: 20, atmvol_yday: 21, ...totals };
  const { atmv } = buildTermStructureBundle({ 202409: month } as never, {}).termCharts;
  expect(atmv.yAxis).toHaveLength(2);
  const tip = (atmv.tooltip.formatter as (item: object) => string)({
    seriesName: 'x',
    value: [12, 20, '202409'],
  });
  expect(tip.replace(/<[^>]*>/g, ' ').replace(/\s+/g, ' ')).toContain(
    'Call 1000 800 +200 Put 500 600 -100 PCR值 0.5 0.75 -0.25',
  );
});

it.each([
  ['oi_diff', [30, 5, '202505'], '202505'],
  ['oi_yday', [30, 5, '202505'], '202505'],
  ['ts_tday', [30, 5, '202505'], null],
  ['oi_diff', [30, 5], null],
  ['oi_diff', 5, null],
])('finds the month behind a click on %s at %o', (seriesName, value, month) => {
  expect(clickedMonth({ seriesName, value })).toBe(month);
});
