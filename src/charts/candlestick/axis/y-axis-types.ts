import { barsInSight } from '../bar';
import type { YAxisTemplate } from './y-axis-template';

const normal: YAxisTemplate = { name: 'normal' };

/** The change against the first bar on screen. */
const percentage: YAxisTemplate = {
  name: 'percentage',
  minSpan: () => 0.01,
  displayValueToText: (value) => `${value.toFixed(2)}%`,
  createRange: ({ chart, defaultRange }) => {
    const base = chart.getDataList()[barsInSight(chart.getVisibleRange()).from]?.close;
    if (base === undefined) return defaultRange;
    const change = (value: number) => (base === 0 ? 0 : ((value - base) / base) * 100);
    const realFrom = change(defaultRange.from);
    const realTo = change(defaultRange.to);
    const realRange = realTo - realFrom;
    return {
      ...defaultRange,
      realFrom,
      realTo,
      realRange,
      displayFrom: realFrom,
      displayTo: realTo,
      displayRange: realRange,
    };
  },
  valueToRealValue: (value, { range: { from, range, realFrom, realRange } }) =>
    range === 0 ? realFrom : ((value - from) / range) * realRange + realFrom,
  realValueToValue: (value, { range: { from, range, realFrom, realRange } }) =>
    realRange === 0 ? from : ((value - realFrom) / realRange) * range + from,
};

export const valueToLogarithm = (value: number): number =>
  value < 0 ? -Math.log10(1 - value) : Math.log10(1 + value);
export const logarithmToValue = (value: number): number => (value < 0 ? 1 - 10 ** -value : 10 ** value - 1);

const logarithm: YAxisTemplate = {
  name: 'logarithm',
  // A share of the price, about 0.02 %: what a price step comes to depends on the price.
  minSpan: () => 0.0001,
  valueToRealValue: valueToLogarithm,
  displayValueToRealValue: valueToLogarithm,
  realValueToDisplayValue: logarithmToValue,
  realValueToValue: logarithmToValue,
  createRange: ({ defaultRange }) => {
    const realFrom = valueToLogarithm(defaultRange.from);
    const realTo = valueToLogarithm(defaultRange.to);
    return { ...defaultRange, realFrom, realTo, realRange: realTo - realFrom };
  },
};

const yAxises = new Map([normal, percentage, logarithm].map((type) => [type.name, type]));

/** A type of the same name is replaced for all axes made from now on. */
export const registerYAxis = (type: YAxisTemplate): void => {
  yAxises.set(type.name, type);
};

export const getYAxisType = (name: string): YAxisTemplate => yAxises.get(name) ?? normal;
