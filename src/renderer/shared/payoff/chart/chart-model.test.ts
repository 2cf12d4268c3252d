import { afterAll, beforeAll, describe, expect, it } from 'vitest';
import { currencyOf } from '@/shared-core/format/currency';
import { StrategyDefinition } from '@/strategy-core/definitions/catalog';
import { OutputType } from '@/strategy-core/strategy/output-type';
import { createContext, freezeClock, JUNE } from '@/strategy-core/test-market';
import { type ChartBox, PRICE_AXIS_NAME } from './chart-frame';
import { buildChartLabels } from './chart-labels';
import { buildStrategyChart, type StrategyChartView } from './chart-model';
import { getLineLabel } from './line-label';
import { getPriceRange } from './price-range';

let thaw: () => void;
beforeAll(() => {
  thaw = freezeClock();
});
afterAll(() => thaw());

const BOX: ChartBox = {
  width: 800,
  height: 400,
  scaleX: 1,
  scaleY: 1,
  measureText: (text) => 7 * text.length,
};

const build = (definition: StrategyDefinition, view: Partial<StrategyChartView> = {}) => {
  const strategy = definition.template!.create('CU2506', createContext());
  const chart = { strategy, dte: 10, outputType: OutputType.ProfitLoss, range: 0.1, count: 3, ...view };
  return { strategy, ...buildStrategyChart(chart, BOX) };
};

it.each([
  [0.1, [80], [72, 110]],
  [0.03, [95, 90], [85.5, 103]],
  [0.03, [90, 95], [81, 103]],
  [0.1, [-5], [0, 110]],
  [0.1, [120], [90, 132]],
])('shows ±%d and the targets %j from %j', (range, targets, expected) => {
  const prices = getPriceRange(100, range, targets);
  expect(prices.map((price) => Number(price.toFixed(6)))).toEqual(expected);
  expect(() => getPriceRange(100, 0, [])).toThrow('图表范围必须为正数');
});

it.each([
  [0, 12.4, '到期日 (12天)'],
  [0, 0, '到期日 (当前)'],
  [12.4, 12.4, '周五 6月13日 (当前)'],
  [5, 12.4, '周五 6月20日 (7天)'],
  [12.25, 12.4, '周五 6月13日 (09:00)'],
])('names the line %d days before expiry, %d days from now', (daysLeft, dte, label) => {
  const settlementDate = createContext().instruments.getChain('CU2506')!.getNearestSeries(30)!.settlementDate;
  expect(getLineLabel({ settlementDate, dte }, daysLeft)).toBe(label);
});

describe.each([
  ['an iron condor', StrategyDefinition.ironCondor],
  ['a calendar', StrategyDefinition.calendarCallSpread],
  ['a covered call', StrategyDefinition.coveredCall],
])('the curves of %s', (_, definition) => {
  it.each([OutputType.ProfitLoss, OutputType.ContractValue, OutputType.Gamma])(
    'are nowhere off the values of output %d',
    (outputType) => {
      const { strategy, frame, curves } = build(definition, { outputType });
      const earliest = strategy.earliestSeries!.dte;
      [10, earliest / 4, 0].forEach((dte, line) => {
        const points = curves.lines[line]!.path.slice(1)
          .split('L')
          .map((point) => point.split(',').map(Number) as [number, number]);
        for (let x = 1; x < frame.width; x += 3) {
          const next = points.findIndex((point) => point[0] >= x);
          const [[x1, y1], [x2, y2]] = [points[next - 1]!, points[next]!];
          const drawn = y1 + ((x - x1) / (x2 - x1)) * (y2 - y1);
          const real = frame.yScale(strategy.getTheoreticalAs(frame.xScale.invert(x), dte, outputType));
          expect(Math.abs(drawn - real)).toBeLessThan(0.5);
        }
      });
    },
  );
});

it('marks where the shown moment breaks even, with the prices that the curve has there', () => {
  const { labels, marks, frame, getValue } = build(StrategyDefinition.ironCondor, { dte: 0 });
  const crossings = marks
    .filter(({ kind }) => kind === 'breakEven')
    .map(({ x }) => frame.xScale.invert(x - frame.left));
  expect(crossings).toHaveLength(2);
  for (const price of crossings) expect(getValue(price)).toBeCloseTo(0, 6);
  expect(labels.map(({ text }) => text)).toContain(crossings[0]!.toFixed(2));
});

it.each([
  [false, '盈亏（元）', '-￥3'],
  [true, '盈亏（美元）', '-$3'],
])('writes its profits in the currency of the product, a foreign one: %s', (isOverseas, name, text) => {
  const chart = build(StrategyDefinition.longCall, {
    showLegend: true,
    currency: currencyOf({ isOverseas }),
  });
  expect([chart.header?.name, chart.formatValue(-3)]).toEqual([name, text]);
});

it('tells the values of cheap options apart on their axis', () => {
  const context = createContext([{ ...JUNE, last: 1, strikes: [0.95, 1, 1.05] }]);
  const strategy = StrategyDefinition.longCall.template!.create('CU2506', context);
  const view = { strategy, dte: 10, outputType: OutputType.ContractValue, range: 0.01 };
  const texts = buildStrategyChart(view, BOX).frame.yTicks.map(({ text }) => text);
  expect(new Set(texts).size).toBe(texts.length);
});

it('never writes one name over another, nor over the edge', () => {
  const { frame } = build(StrategyDefinition.longCall);
  for (let step = 0; step < 200; step++) {
    const at = (share: number) => 90.1 + 19.8 * ((step * share) % 1);
    const { labels } = buildChartLabels(
      {
        frame,
        currentPrice: at(0.13),
        targets: [at(0.17), at(0.131)],
        breakevens: [at(0.7), at(0.71), at(0.77)].sort((a, b) => a - b),
        formatPrice: (price) => price.toFixed(2),
      },
      BOX,
    );
    expect(labels).toHaveLength(10);
    for (const label of labels) {
      const right = label.x + BOX.measureText(label.text);
      expect(label.x).toBeGreaterThanOrEqual(0);
      expect(right).toBeLessThanOrEqual(BOX.width);
      const covered = labels.filter(
        (other) =>
          other !== label &&
          Math.abs(other.y - label.y) < 12 &&
          other.x < right &&
          label.x < other.x + BOX.measureText(other.text),
      );
      expect(covered).toEqual([]);
    }
  }
});

it('draws no profit from a cost that nobody knows, but the greeks', () => {
  const strategy = StrategyDefinition.longCall.template!.create('CU2506', createContext());
  strategy.options[0]!.basis = Number.NaN;
  const measureText = (text: string) => 12 * text.length;
  const draw = (outputType: OutputType) =>
    buildStrategyChart(
      { strategy, dte: 10, outputType, range: 0.1, showLegend: true },
      { ...BOX, measureText },
    );
  const profit = draw(OutputType.ProfitLoss);
  expect(profit).toMatchObject({ isKnown: false, frame: { yTicks: [] }, curves: { areaPath: '' } });
  expect(profit.header?.items.map(({ label }) => label.slice(-3))).toEqual([' --', ' --']);
  expect(draw(OutputType.Delta).isKnown).toBe(true);
  // Without values beside the plot, the name of the prices still has room before the first of them.
  const { text, place } = profit.frame.xTicks[0]!;
  const start = profit.frame.left + place - measureText(text) / 2;
  expect(start).toBeGreaterThan(measureText(PRICE_AXIS_NAME));
});
