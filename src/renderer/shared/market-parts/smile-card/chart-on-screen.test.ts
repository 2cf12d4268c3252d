import { expect, it } from 'vitest';
import type { ChartDescription } from '../smile/chart-description';
import { missingIn, toScreenOptions } from './chart-on-screen';

const chart = (curve: readonly unknown[], bars: readonly unknown[]) =>
  ({
    legend: { data: [], selected: {} },
    grid: {},
    xAxis: {},
    yAxis: [{}, {}],
    series: [
      { name: 'curve', type: 'line', data: curve },
      { name: 'bars', type: 'bar', data: bars },
    ],
  }) as unknown as ChartDescription;

it.each([
  ['both', [[3200, 18]], [[3200, 50]], [true, true], null],
  ['both, with a look for each bar', [[3200, 18]], [{ value: [3200, 50] }], [true, true], null],
  ['a curve of 0', [[30, 0]], [], [true, false], null],
  ['no open interest but 0', [[3200, 18]], [[3200, 0]], [true, false], null],
  ['open interest alone', [], [[3200, 50]], [false, true], '暂无波动率'],
  ['nothing', [], [], [false, false], '暂无数据'],
])('makes up no axis for figures that are not there: %s', (_name, curve, bars, shown, missing) => {
  const options = chart(curve, bars);
  const axes = toScreenOptions(options).yAxis as { show?: boolean }[];
  expect(axes.map(({ show = true }) => show)).toEqual(shown);
  expect(missingIn(options)).toBe(missing);
});
