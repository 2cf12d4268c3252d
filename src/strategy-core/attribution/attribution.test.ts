import { describe, expect, it } from 'vitest';
import type { SavedTrade } from '../trades/trade-types';
import type { GreekSeriesRow } from './greek-series';
import { computeLatestInstrumentAttributionRows, computePortfolioAttribution } from './portfolio-attribution';
import {
  computePositionAttribution,
  PROFIT_COMPONENT_KEYS,
  type StrategyPosition,
} from './position-attribution';
import { convertInstrumentResultsToStrategyPositions } from './strategy-positions';
import { getElapsedTradingDays, toHolidayKeys } from './trading-time';

const at = (day: number, time = '15:00:00') => `2024-03-0${day} ${time}`;

describe('elapsed trading days', () => {
  it.each([
    [at(4), at(5, '09:00:00'), [], 0.75],
    [at(4), at(5, '09:00:00'), ['2024-03-05'], 0.375],
    [at(1), at(4), ['20240229'], 1],
    [at(5), at(4), [], 0],
    ['?', at(4), [], 0],
  ])('from %s to %s without %j are %d', (from, to, holidays, days) => {
    expect(getElapsedTradingDays(from, to, toHolidayKeys(holidays))).toBeCloseTo(days, 10);
  });
});

const option = (rows: GreekSeriesRow[], change: Partial<StrategyPosition> = {}): StrategyPosition => ({
  item: { instr: 'M:202405:C:100', basis: 10, multiplier: 10 },
  priceSeries: [],
  quantity: 1,
  code: 'T1',
  instrumentType: 'option',
  greekSeries: rows,
  ...change,
});
const future = (
  prices: StrategyPosition['priceSeries'],
  change: Partial<StrategyPosition> = {},
): StrategyPosition => ({
  item: { instr: 'M:202405', basis: 100, multiplier: 10 },
  priceSeries: prices,
  quantity: 1,
  code: 'T1',
  instrumentType: 'future',
  ...change,
});

const FIRST: GreekSeriesRow = [at(4), 10, 20, 100, 0.5, 0.02, 0.1, -0.05];
const SECOND: GreekSeriesRow = [at(5), 10.6, 21, 101, 0.6, 0.02, 0.1, -0.05];
const gap = (time: string): GreekSeriesRow => [time, null, null, null, null, null, null, null];

describe('a position', () => {
  it('of an option is explained by the greeks of the last known point', () => {
    const { byTime } = computePositionAttribution(option([FIRST, gap(at(4, '21:00:00')), SECOND]));
    expect([...byTime.keys()]).toEqual([at(4), at(5)]);
    const point = byTime.get(at(5))!;
    const expected = {
      deltaProfit: 0.5,
      gammaProfit: 0.01,
      vegaProfit: 0.1,
      thetaProfit: -0.05,
      residualProfit: 0.04,
    };
    for (const key of PROFIT_COMPONENT_KEYS) expect(point[key]).toBeCloseTo(expected[key], 10);
    expect(point.totalProfit).toBeCloseTo(0.6, 10);
  });

  it('of a future is all delta after its first point', () => {
    const { byTime } = computePositionAttribution(
      future([
        [at(4), 101],
        [at(5), 103],
      ]),
    );
    expect([...byTime.values()]).toMatchObject([
      { totalProfit: 1, deltaProfit: 0, residualProfit: 1 },
      { totalProfit: 3, deltaProfit: 2, residualProfit: 1 },
    ]);
  });
});

describe('a portfolio', () => {
  const totals = (positions: StrategyPosition[]) =>
    computePortfolioAttribution(positions).map(({ time, totalProfit }) => [
      time,
      Number(totalProfit.toFixed(6)),
    ]);

  it('keeps a trade as it last was whole', () => {
    const sold = option([FIRST, gap(at(5)), [at(6), 9, 20, 99, 0.5, 0.02, 0.1, -0.05]], { quantity: -1 });
    const held = future([
      [at(4), 101],
      [at(5), 120],
      [at(6), 102],
    ]);
    const other = future([[at(5), 105]], { code: 'T2' });
    expect(totals([sold, held, other])).toEqual([
      [at(4), 10],
      [at(5), 10 + 50],
      [at(6), 30 + 50],
    ]);
  });

  it('lets an option begin later than the rest of its trade', () => {
    const late = option([gap(at(4)), [at(5), 11, 20, 100, 0.5, 0.02, 0.1, -0.05]]);
    expect(
      totals([
        late,
        future([
          [at(4), 101],
          [at(5), 102],
        ]),
      ]),
    ).toEqual([
      [at(4), 10],
      [at(5), 30],
    ]);
  });

  it('shows no part of a trade that lacks an option altogether', () => {
    expect(totals([option([gap(at(4))]), future([[at(4), 101]])])).toEqual([]);
    expect(computePortfolioAttribution([])).toEqual([]);
  });

  it('adds up each instrument', () => {
    const rows = computeLatestInstrumentAttributionRows([
      future([[at(4), 101]]),
      future([[at(4), 101]], {
        code: 'T2',
        item: { instr: 'M:202405', basis: 99, multiplier: 10 },
        quantity: 2,
      }),
      option([FIRST], { code: 'T2' }),
    ]);
    expect(rows).toEqual([
      { key: 'M:202405', latestPrice: 101, profit: 50 },
      { key: 'M:202405:C:100', latestPrice: 10, profit: 0 },
    ]);
  });
});

describe('series of the service', () => {
  const trade = (code: string, created: string, closedAt?: string): SavedTrade => ({
    code,
    created,
    closedAt,
    strategy: {
      items: [
        { instr: 'M:202405:C:100', quantity: 1, basis: 9, multiplier: 10 },
        { instr: 'M:202405', quantity: -1, basis: 100, multiplier: 10 },
        { instr: '510050:202405', quantity: 5, basis: 2 },
      ],
    },
  });
  const results = [
    {
      type: 'etf',
      productUnd: '510050',
      price_series: [
        [at(4), 2.5],
        [at(5), null],
      ],
    },
    {
      type: 'future',
      productUnd: 'M',
      exp: '202405',
      price_series: [
        // Before the first trade.
        [at(3), 0],
        [at(4), 101],
        [at(5), '102'],
        [at(6), 103],
      ],
    },
    {
      type: 'option',
      success: true,
      productOpt: 'M',
      exp: '202405',
      right: 'C',
      strike: 100,
      price_series: [],
      greek_series: [gap(at(3)), FIRST, SECOND],
    },
    { type: 'option', success: false, productOpt: 'M', exp: '202405', right: 'C', strike: 100 },
    { type: 'future', productUnd: 'Y', exp: '202405', price_series: [[at(4), 1]] },
  ];

  it('become positions of every trade that holds them, while it was open', () => {
    const positions = convertInstrumentResultsToStrategyPositions(
      results,
      [trade('A', at(4)), trade('B', at(3), at(5))],
      false,
    );
    expect(positions.map(({ code, instrumentType }) => `${code} ${instrumentType}`)).toEqual([
      'A option',
      'B option',
      'A future',
      'B future',
      'A etf',
      'B etf',
    ]);
    expect(positions.map(({ priceSeries }) => priceSeries.length)).toEqual([0, 0, 3, 2, 1, 1]);
    expect(positions.map(({ greekSeries }) => greekSeries?.length)).toEqual([
      2,
      3,
      undefined,
      undefined,
      undefined,
      undefined,
    ]);
  });

  it('give the basis of trades that were open before the window', () => {
    const bases = (created: string) =>
      convertInstrumentResultsToStrategyPositions(
        results,
        [trade('A', created)],
        true,
        at(4, '09:00:00'),
      ).map(({ item }) => item.basis);
    expect([bases(at(3)), bases(at(4, '10:00:00'))]).toEqual([
      [10, 101, 2.5],
      [9, 100, 2],
    ]);
  });
});
