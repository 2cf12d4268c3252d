import type { OverlayTemplate } from '../../contract';
import { valueText } from '../value-text';

/** A price from one bar on. */
export const priceLine: OverlayTemplate = {
  name: 'priceLine',
  totalStep: 2,
  needDefaultPointFigure: true,
  needDefaultXAxisFigure: true,
  needDefaultYAxisFigure: true,
  createPointFigures: ({ chart, overlay, coordinates, bounding, yAxis }) => {
    const [start] = coordinates;
    if (!start) return [];
    const text = valueText(chart.getChartStore(), overlay, yAxis, overlay.points[0]?.value ?? 0);
    return [
      { type: 'line', attrs: { coordinates: [start, { x: bounding.width, y: start.y }] } },
      { type: 'text', attrs: { ...start, text, baseline: 'bottom' }, ignoreEvent: true },
    ];
  },
};
