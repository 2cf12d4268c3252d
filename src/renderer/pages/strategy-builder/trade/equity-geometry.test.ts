import { expect, it } from 'vitest';
import { buildEquityChartGeometry } from './equity-geometry';

const draw = (...profits: (number | null)[]) =>
  buildEquityChartGeometry(
    profits.map((totalProfit, index) => ({ time: `2026-05-0${index + 1} 15:00:00`, totalProfit })),
  );

it.each([
  [[-120, 380], [-200, -100, 0, 100, 200, 300, 400], 2 / 3],
  [[10, null, 100], [0, 20, 40, 60, 80, 100], 1],
  [[0, 0], [0], 1],
])('%j stand on the scale %j', (profits, ticks, zeroOffset) => {
  const chart = draw(...profits);
  expect(chart?.yLabels.map(({ value }) => value)).toEqual(ticks);
  expect(chart?.zeroOffset).toBeCloseTo(zeroOffset, 8);
});

it('closes the area along zero and names the first, the middle and the last day once', () => {
  const chart = draw(0, 10, 20);
  expect(chart?.areaPath).toBe(`${chart?.path} L346.00 116.00 L44.00 116.00 Z`);
  const labels = (...profits: number[]) =>
    draw(...profits)?.xLabels.map(({ text, anchor }) => `${text} ${anchor}`);
  expect(labels(1, 2, 3)).toEqual(['05/01 start', '05/02 middle', '05/03 end']);
  expect(labels(1)).toEqual(['05/01 start']);
  expect(draw(null)).toBeUndefined();
});
