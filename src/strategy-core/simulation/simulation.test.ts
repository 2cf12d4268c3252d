import { describe, expect, it } from 'vitest';
import type { StrategyPosition } from '../attribution/position-attribution';
import { buildSimulatedChartDisplayData } from './display-times';
import {
  mapResultToCard,
  resolveInstrumentTitle,
  sortInstrumentCardsByDisplayOrder,
} from './instrument-cards';
import { buildPortfolioValueData } from './portfolio-value';
import { buildSimulatedPositionRows } from './position-rows';

const PROFILES = [{ productOpt: 'CU', productUnd: 'CU', productAlias: '沪铜', optionPricePrecision: 1 }];
const OPTION = { type: 'option', productOpt: 'CU', exp: '202406', right: 'P', strike: 75000 };
const AT = '2024-03-05 14:30:00';

describe('instruments', () => {
  it.each([
    [OPTION, '沪铜 2406沽75000'],
    [{ type: 'future', productUnd: 'CU', exp: '202406' }, '沪铜 2406'],
    [{ type: 'future', productUnd: 'Y' }, 'Y'],
    [{ type: 'etf' }, 'ETF'],
    [{ type: '?' }, '未知合约'],
  ])('%j are titled %s', (result, title) => {
    expect(resolveInstrumentTitle(result, PROFILES)).toBe(title);
  });

  it('become cards, the underlying first', () => {
    const card = mapResultToCard(
      {
        ...OPTION,
        price_series: [[AT, '5', 7, null, 1, 2, 3, 9, 9], [null, 1], 'x' as never],
        greek_series: [[AT, 5, 21]],
      },
      0,
      PROFILES,
    );
    expect(card).toMatchObject({ id: 'CU:202406:P:75000', strike: '75000', priceDecimals: 1 });
    expect([card.series, card.ivData]).toEqual([[[AT, 5, '', null, 1, 2, 3]], [[AT, 21]]]);
    const cards = ['option', '?', 'etf', 'future'].map((type) => ({ type }));
    expect(sortInstrumentCardsByDisplayOrder(cards).map(({ type }) => type)).toEqual([
      'future',
      'etf',
      'option',
      '?',
    ]);
  });
});

it('fills the rest of a running day', () => {
  const card = mapResultToCard({ ...OPTION, price_series: [[AT, 5, '', 0, 0, 0, 0]] }, 0, PROFILES);
  const display = (now: string) =>
    buildSimulatedChartDisplayData([{ time: AT, totalProfit: 5 }], [card], {
      now: Date.parse(now),
      paddingFrequency: '30m',
    });
  const { portfolioChartData, instrumentCards } = display('2024-03-05T14:40:00+08:00');
  expect(portfolioChartData).toEqual([
    { time: AT, totalProfit: 5 },
    { time: '2024-03-05 15:00:00', totalProfit: null },
  ]);
  expect(instrumentCards[0]?.series.map(([, price]) => price)).toEqual([5, null]);
  expect(display('2024-03-05T15:40:00+08:00').portfolioChartData).toHaveLength(1);
});

it('adds up what is held of an instrument, funds by their code', () => {
  const fund = mapResultToCard({ type: 'etf', productUnd: '510050', price_series: [[AT, 3]] }, 0, []);
  const unheld = mapResultToCard(
    { type: 'future', productUnd: 'CU', exp: '202406', price_series: [[AT, 7]] },
    1,
    [],
  );
  const position = (code: string, quantity: number, basis: number): StrategyPosition => ({
    item: { instr: '510050:202406', basis, multiplier: 1 },
    priceSeries: [[AT, 3]],
    quantity,
    code,
    instrumentType: 'etf',
  });
  const rows = buildSimulatedPositionRows([fund, unheld], [position('A', 100, 2), position('B', 300, 2.4)]);
  expect(rows).toEqual([
    {
      key: '510050',
      symbol: '510050',
      quantity: 400,
      basis: 2.3,
      cost: 920,
      latestPrice: 3,
      profit: expect.closeTo(280, 8),
    },
    { key: 'CU:202406', symbol: 'CU 2406', quantity: 0, basis: 0, cost: 0, latestPrice: 7, profit: 0 },
  ]);
});

it('finds the worst moments of a portfolio', () => {
  const points = [0, 20, null, -10, 30, -5].map((totalProfit, index) => ({ time: `t${index}`, totalProfit }));
  expect(buildPortfolioValueData(points, 100).summary).toEqual({
    initialValue: 100,
    currentValue: 95,
    minValue: 90,
    minValueTime: 't3',
    maxFloatingLoss: 10,
    maxDrawdown: 35,
    maxDrawdownPeakTime: 't4',
    maxDrawdownTroughTime: 't5',
  });
  expect(buildPortfolioValueData([{ time: 't', totalProfit: null }], 100).summary).toBeNull();
});
