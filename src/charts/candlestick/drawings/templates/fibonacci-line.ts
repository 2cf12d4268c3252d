import type { OverlayTemplate } from '../../contract';
import { valueText } from '../value-text';

const RATIOS = [1, 0.786, 0.618, 0.5, 0.382, 0.236, 0];

/** How far a move may be taken back: the first point is the whole of it, the second its end. */
export const fibonacciLine: OverlayTemplate = {
  name: 'fibonacciLine',
  totalStep: 3,
  needDefaultPointFigure: true,
  needDefaultXAxisFigure: true,
  needDefaultYAxisFigure: true,
  createPointFigures: ({ chart, overlay, bounding, yAxis }) => {
    const [from, to] = overlay.points.map(({ value }) => value);
    const isComplete = from !== undefined && to !== undefined;
    const levels = !isComplete
      ? []
      : RATIOS.map((ratio) => {
          const value = to + (from - to) * ratio;
          const text = `${valueText(chart.getChartStore(), overlay, yAxis, value)} (${(ratio * 100).toFixed(1)}%)`;
          // On its price: a logarithmic scale doesn't have it at the same share of the way.
          return { y: yAxis?.convertToPixel(value) ?? 0, text };
        });
    const across = (y: number) => ({
      coordinates: [
        { x: 0, y },
        { x: bounding.width, y },
      ],
    });
    return [
      { type: 'line', attrs: levels.map(({ y }) => across(y)) },
      {
        type: 'text',
        attrs: levels.map(({ y, text }) => ({ x: 0, y, text, baseline: 'bottom' })),
        ignoreEvent: true,
      },
    ];
  },
};
