import { afterEach, beforeEach, describe, expect, it } from 'vitest';
import { chainOf } from '../instruments/option-chain';
import { OptionItem } from '../strategy/option-item';
import { OutputType } from '../strategy/output-type';
import { Strategy } from '../strategy/strategy';
import { createContext, freezeClock, JUNE, type MonthOptions } from '../test-market';
import { getImpliedRange } from './implied-range';
import { generatePricePoints } from './price-points';
import { calculateStrategyTable, formatTableData } from './profit-table';
import { createStrategyTimelineResult, generateTimeline } from './timeline';

let thaw: () => void;
beforeEach(() => {
  thaw = freezeClock();
});
afterEach(() => thaw());

function strategyOn(month: Partial<MonthOptions> = {}, ...options: string[]) {
  const context = createContext([{ ...JUNE, ...month }]);
  const items = options.map(
    (symbol) => new OptionItem(context.instruments.getOption(`CU:250625:${symbol}`)!),
  );
  const strategy = new Strategy(context, items);
  strategy.home = context.instruments.getEquity('CU2506');
  return strategy;
}

describe('price rows', () => {
  it('are whole steps with the line below the current price', () => {
    const rows = generatePricePoints(400, strategyOn(), 0.1);
    expect(rows.map((row) => row.price)).toEqual(Array.from({ length: 21 }, (_, i) => 110 - i));
    expect(rows.filter((row) => row.showLine).map((row) => row.price)).toEqual([99]);
    expect(rows[0]?.percent).toBeCloseTo(10, 10);
  });

  it('get finer with the range', () => {
    const rows = generatePricePoints(200, strategyOn({ last: 2 }), 0.1);
    expect(rows.map((row) => row.price)).toEqual([
      2.2, 2.16, 2.12, 2.08, 2.04, 2, 1.96, 1.92, 1.88, 1.84, 1.8,
    ]);
  });

  it('are at least five and never negative', () => {
    const rows = generatePricePoints(10, strategyOn({ last: 10 }), 1.5);
    expect([rows.length, rows.at(-1)?.price]).toEqual([5, 0]);
  });

  it('take in the strikes once', () => {
    const rows = generatePricePoints(400, strategyOn({}, 'C:100', 'C:102.5', 'C:120'), 0.1, true);
    expect(rows).toHaveLength(22);
    expect(rows.filter((row) => row.isStrike).map((row) => row.price)).toEqual([102.5, 100]);
  });
});

describe('implied range', () => {
  it('follows the expected move and has a fallback', () => {
    const [series] = chainOf(strategyOn().underlying)!.series;
    const range = getImpliedRange(series!);
    expect(range.currentValue).toBeCloseTo(0.25 * Math.sqrt(30 / 365), 3);
    expect([range.max / range.currentValue, range.min]).toEqual([7, 0.01]);

    const [priceless] = chainOf(strategyOn({ last: 0, strikes: [100] }).underlying)!.series;
    expect(getImpliedRange(priceless!)).toEqual({ currentValue: 0.1, min: 0.01, max: 0.5 });
  });
});

describe('timeline', () => {
  const timelineOf = (exp: string, width?: number) => {
    const [series] = createContext([{ ...JUNE, exp }]).instruments.getChain('CU2506')!.series;
    return generateTimeline(series!, width);
  };

  it('shows times when settlement is near', () => {
    thaw();
    thaw = freezeClock('2025-05-26T10:00:00+08:00');
    const { showTimes, times } = timelineOf('250528');
    expect(showTimes).toBe(true);
    expect(times[0]).toMatchObject({ display: '10:00' });
    expect(times.at(-1)).toMatchObject({ display: '15:00', dte: 0 });
    expect(times.length).toBeLessThanOrEqual(22);
    expect(times.every(({ date }) => date.hour >= 9 && date.hour <= 15)).toBe(true);
    expect(times).toEqual([...times].sort((a, b) => a.value - b.value));
  });

  it('shows the openings of trading days when it is far', () => {
    const { showTimes, times } = timelineOf('250725');
    expect(showTimes).toBe(false);
    expect(times.length).toBeGreaterThan(15);
    expect(times.length).toBeLessThanOrEqual(22);
    expect(times.slice(1, -1).every(({ date }) => date.weekday < 6 && date.hour === 9)).toBe(true);
    expect(times.at(-1)?.date.toFormat('MM-dd HH:mm')).toBe('07-25 15:00');
  });

  it.each([
    ['in the night session', '2025-05-27T22:00:00+08:00', '250528', ['27 22:00', '28 09:00']],
    ['in that before a weekend', '2025-05-30T22:00:00+08:00', '250625', ['30 22:00', '02 09:00']],
    ['on a Sunday', '2025-06-01T12:00:00+08:00', '250603', ['01 12:00', '02 09:00']],
    ['before the opening, once a day', '2025-05-27T08:40:00+08:00', '250725', ['27 08:40', '30 09:00']],
  ])('begins with the present %s', (_, now, exp, first) => {
    thaw();
    thaw = freezeClock(now);
    const { times } = timelineOf(exp);
    expect(times.slice(0, 2).map(({ date }) => date.toFormat('dd HH:mm'))).toEqual(first);
    expect(times.length).toBeLessThanOrEqual(22);
  });

  it('keeps the settlement of an expired series', () => {
    expect(createStrategyTimelineResult(timelineOf('250525')).points).toEqual([
      { timestamp: Date.parse('2025-05-25T15:00:00+08:00'), dte: 0 },
    ]);
  });
});

it('lays out the profit by price and time', () => {
  const strategy = strategyOn({}, 'C:100');
  strategy.items[0]!.basis = 2;
  const timeline = generateTimeline(strategy.earliestSeries!);
  const rows = generatePricePoints(400, strategy, 0.1);
  const { table, maxValue, minValue } = calculateStrategyTable(
    strategy,
    timeline.times,
    rows,
    OutputType.ProfitLoss,
  );
  expect(table[0]![110]).toEqual({ value: 80, percent: 400 });
  expect(minValue).toBe(-20);
  expect(maxValue).toBeGreaterThan(80);

  const formatted = formatTableData(timeline, rows, table, maxValue, minValue);
  const settlement = String(timeline.times.at(-1)!.value);
  expect(formatted.columns.slice(0, 2).map((column) => column.label)).toEqual(['标的', '涨幅']);
  expect(formatted.columns.at(-1)).toEqual({ label: '06/25', key: settlement });
  expect(formatted.rows[0]).toMatchObject({ price: 110, showLine: false, [settlement]: { value: 80 } });
});
