import { expect, it, vi } from 'vitest';
import type { HoveredItem } from './chart-description';
import { applyPastSmileDataToCharts } from './past-smiles';
import { parseVolatilityExpiryData, readVolatilityData } from './read-expiry-data';
import { createVolatilityCharts } from './smile-charts';
import { buildStrikeOpenInterestBars, normalizeStrikeOpenInterestData } from './strike-open-interest';

const json = JSON.stringify;

/** A month as the service sends it. */
const MONTH = {
  display_strike: json([2800, 3600]),
  theovol_tday: json([
    [2800, 31.04],
    [3000, 100],
    [3200, 18.26],
    [4000, 45],
  ]),
  theovol_yday: json([[3200, 20]]),
  mktvol_tday_put_ask: json([[3200, 18.9]]),
  delta_tday_put: json([[3200, -0.456]]),
  strike_poi_p: json({ '3200.0': 100 }),
  strike_oid_p: json({ 3200: -20 }),
  forward_td: 3210,
  forward_yd: 3200,
  atmvol_tday: 18.5,
  atmvol_yday: '',
  is_ready_fit: '1',
  days_to_expiry: 12,
  expiry: '202409',
  last_time: '14:35:02',
  prior_date: '2024-6-3',
};
const DATA = { 202409: parseVolatilityExpiryData(MONTH) };

it('reads a month of the service', () => {
  const parsed = parseVolatilityExpiryData({
    strike_oid_c: json({ '2500.0': 10, abc: 5, '2.45000': 3 }),
    a: 2.61828,
    b: '1e-11',
    c: '14:35:02',
    d: '',
  });
  expect(parsed).toEqual({ strike_oid_c: { 2500: 10, 2.45: 3 }, a: '2.6183', b: '0', c: '14:35:02', d: '0' });
  expect(() => parseVolatilityExpiryData({ theo_vol: '' })).toThrow(
    'Invalid volatility JSON field "theo_vol"',
  );
});

it('leaves out single figures that are none, and takes texts for numbers', () => {
  const parsed = parseVolatilityExpiryData({
    display_strike: json([null, '2800', 3600]),
    theovol_tday: json([[null, 20], null, ['3000', '18.5'], [3200, null]]),
    mktvol_tday_call_bid: '[[3000, NaN], [3200, 17.5]]',
    strike_poi_c: 'null',
    days_to_expiry: null as never,
  });
  expect(parsed).toEqual({
    display_strike: [2800, 3600],
    theovol_tday: [[3000, 18.5]],
    mktvol_tday_call_bid: [[3200, 17.5]],
    strike_poi_c: {},
  });
});

it('leaves out a month that cannot be read, not the whole product', () => {
  const complaint = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const data = readVolatilityData({ 202409: MONTH, 202410: { ...MONTH, theovol_tday: '' }, 202411: null });
  expect(Object.keys(data)).toEqual(['202409']);
  expect(complaint).toHaveBeenCalledOnce();
  complaint.mockRestore();
});

it('draws a smile without the strikes that have no volatility', () => {
  const [chart] = createVolatilityCharts(DATA, { activeExpiration: '202409', chartType: 'simple' });
  expect(chart).toMatchObject({
    underlying: '3210',
    underlyingRatio: 0.31,
    isReadyFit: true,
    daysToExpiry: 12,
  });
  const { xAxis, yAxis, series } = chart!.options;
  expect([xAxis.min, xAxis.max, yAxis[0]?.min, yAxis[0]?.max]).toEqual([2800, 3600, 17.3, 32]);
  expect(series[0]?.data).toEqual([
    [2800, 31.04],
    [3200, 18.26],
    [4000, 45],
  ]);
  expect(series.map(({ name }) => name)).toEqual([
    ...['今日波动率', '昨日波动率', 'strike_oid_p@202409', 'strike_oid_c@202409'],
    ...['strike_poi_p@202409', 'strike_poi_c@202409', 'atm_volatility_point'],
  ]);
  expect(series[2]?.data).toEqual([[3200, -20]]);
  expect(series.at(-1)?.data).toEqual([[3210, 18.5]]);
});

it('does not show what the service left out as 0', () => {
  const [chart] = createVolatilityCharts({ 202409: { ...DATA[202409], forward_td: '0', atmvol_tday: '0' } });
  expect(chart).toMatchObject({ underlying: undefined, atmvol_tday: undefined, underlyingRatio: undefined });
  expect(chart?.options.series[0]?.markLine).toMatchObject({
    data: [{ name: 'yesterday_forward', xAxis: 3200 }],
  });
});

it('tells about the item under the pointer', () => {
  const [chart] = createVolatilityCharts(DATA);
  const tip = (item: HoveredItem) =>
    (chart!.options.tooltip.formatter as (item: HoveredItem) => string)(item)
      .replace(/<[^>]*>/g, ' ')
      .replace(/\s+/g, ' ')
      .trim();
  const line = { seriesName: '今日波动率', componentType: 'markLine', name: 'today_forward', value: 3210 };
  expect(tip(line)).toBe('合成标的现价: 3210');
  expect(tip({ seriesName: '今日波动率', value: [3200, 18.26] })).toBe(
    '行权价: 3200 今日波动率: 18.26 市场报价: 看跌卖价: 18.90 看跌买价: -- 看涨卖价: -- 看涨买价: --',
  );
  expect(tip({ seriesName: 'strike_oid_p@202409', value: [3200, -20] })).toBe(
    '看跌期权 3200 Δ: -0.46 今持仓: 80 昨持仓: 100 日增仓: -20',
  );
  expect(tip({ seriesName: 'mktvol_tday_call_bid@202409', value: [3200, 18] })).toBe('');
});

it('lays past smiles over a chart, each in its own colour', () => {
  const past = {
    202409: {
      theo_vol: [
        [3000, 40],
        [3100, 100],
        [4000, 55],
      ] as [number, number][],
    },
  };
  const [chart] = applyPastSmileDataToCharts(DATA, createVolatilityCharts(DATA), {
    dates: ['2024-06-01', '2024-06-02', '2024-06-03'],
    overlay: { '2024-06-02': true },
    colors: ['#a', '#b'],
    data: { '2024-06-02': past },
  });
  const { series, yAxis, legend } = chart!.options;
  expect(series.at(-1)).toMatchObject({
    name: '0602',
    z: 9,
    lineStyle: { color: '#b' },
    data: [
      [3000, 40],
      [4000, 55],
    ],
  });
  expect(legend.selected['0602']).toBe(true);
  expect([yAxis[0]?.min, yAxis[0]?.max]).toEqual([17.3, 40]);
});

it('makes room above a small chart for the names of several past smiles', () => {
  const dates = ['2024-06-01', '2024-06-02'];
  const surface = { 202409: { theo_vol: [[3000, 40]] as [number, number][] } };
  const topWith = (...shown: string[]) =>
    applyPastSmileDataToCharts(DATA, createVolatilityCharts(DATA, { chartType: 'simple' }), {
      dates,
      overlay: Object.fromEntries(shown.map((date) => [date, true])),
      data: Object.fromEntries(shown.map((date) => [date, surface])),
    })[0]?.options.grid.top;
  expect([topWith(), topWith(dates[0]!), topWith(...dates)]).toEqual([22, 22, 40]);
});

it('counts the change of open interest within one source', () => {
  const rows = [
    { strike: 1, call: { oi: 9, ctpOpenInterest: 12, ctpPreOpenInterest: 10 }, put: { oi: 7 } },
    {
      strike: 2,
      call: { oi: 12, oiBeforeCtp: 8, ctpOpenInterest: 12, ctpPreOpenInterest: Number.MAX_VALUE },
    },
  ];
  const { bars, records } = normalizeStrikeOpenInterestData(rows, {
    strike_poi_c: { 1: 99, 2: '5', 3: 4, 4: 'x' },
  });
  expect(bars).toEqual({
    strike_oid_c: [
      [1, 2],
      [2, 3],
    ],
    strike_oid_p: [
      [1, 0],
      [2, 0],
    ],
    strike_poi_c: [
      [1, 10],
      [2, 5],
    ],
    strike_poi_p: [],
  });
  expect(records.strike_poi_c).toEqual({ 1: 10, 2: 5, 3: 4 });
  const { strike_oid_p } = buildStrikeOpenInterestBars({ strike_oid_p: { 3: '2', 1: null, x: 4 } });
  expect(strike_oid_p).toEqual([
    [1, 0],
    [3, 2],
  ]);
});
