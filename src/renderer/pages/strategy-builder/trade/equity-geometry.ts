import { formatTime, instantOf } from '@/shared-core/clock';
import { formatNumberWithChineseUnit, isFiniteNumber } from '@/shared-core/format/numbers';
import type { ProfitChartPoint } from '../profit/profit-sections';

/** The curve in the share card's own drawing, without a chart library: a card is a picture. */
export interface EquityChartGeometry {
  path: string;
  /** The curve closed along the zero line. */
  areaPath: string;
  zeroY: number;
  /** Where between the plot's top and bottom nothing was won, from 0 to 1. */
  zeroOffset: number;
  endX: number;
  endY: number;
  endValue: number;
  yLabels: { value: number; y: number; text: string }[];
  xLabels: { x: number; text: string; anchor: 'start' | 'middle' | 'end' }[];
}

export const EQUITY_PLOT = { left: 44, top: 12, width: 302, height: 104 };

/** A round distance that divides the values into some four parts. */
function roundStep(span: number): number {
  const raw = (span || 1) / 4;
  const magnitude = 10 ** Math.floor(Math.log10(raw));
  const fraction = raw / magnitude;
  return magnitude * (fraction < 1.5 ? 1 : fraction < 3 ? 2 : fraction < 7 ? 5 : 10);
}

const sixDecimals = (value: number) => Math.round(value * 1e6) / 1e6;

/** Nothing without a single value. */
export function buildEquityChartGeometry(
  points: readonly ProfitChartPoint[],
): EquityChartGeometry | undefined {
  const samples = points.flatMap(({ time, totalProfit }) =>
    isFiniteNumber(totalProfit) ? [{ time, value: totalProfit }] : [],
  );
  const end = samples.at(-1);
  if (!end) return undefined;
  const { left, top, width, height } = EQUITY_PLOT;
  const values = [0, ...samples.map(({ value }) => value)];
  const [lowest, highest] = [Math.min(...values), Math.max(...values)];
  const step = roundStep(highest - lowest);
  const min = Math.floor(lowest / step) * step;
  const max = Math.ceil(highest / step) * step;

  const last = samples.length - 1;
  const xOf = (index: number) => left + (index / Math.max(last, 1)) * width;
  const yOf = (value: number) => top + (1 - (value - min) / (max - min || 1)) * height;
  const place = (x: number, y: number) => `${x.toFixed(2)} ${y.toFixed(2)}`;
  const path = samples
    .map(({ value }, index) => `${index === 0 ? 'M' : 'L'}${place(xOf(index), yOf(value))}`)
    .join(' ');
  const zeroY = yOf(0);
  const ticks = Array.from({ length: Math.round((max - min) / step) + 1 }, (_, index) =>
    sixDecimals(min + index * step),
  );
  const dates = [...new Set([0, Math.round(last / 2), last])];
  return {
    path,
    areaPath: `${path} L${place(xOf(last), zeroY)} L${place(xOf(0), zeroY)} Z`,
    zeroY,
    zeroOffset: (zeroY - top) / height,
    endX: xOf(last),
    endY: yOf(end.value),
    endValue: end.value,
    yLabels: ticks.map((value) => ({ value, y: yOf(value), text: formatNumberWithChineseUnit(value) })),
    xLabels: dates.map((index) => ({
      x: xOf(index),
      text: formatTime(instantOf(samples[index]?.time ?? ''), 'MM/DD'),
      anchor: index === 0 ? 'start' : index === last ? 'end' : 'middle',
    })),
  };
}
