import type { OverlayTemplate } from '../../contract';

/** From one turn of the price to another; it is drawn to the highs and lows that it connects. */
export const trendLine: OverlayTemplate = {
  name: 'trendLine',
  totalStep: 3,
  mode: 'weak_magnet',
  needDefaultPointFigure: true,
  needDefaultXAxisFigure: true,
  needDefaultYAxisFigure: true,
  createPointFigures: ({ coordinates }) =>
    coordinates.length < 2 ? [] : { type: 'line', attrs: { coordinates } },
};
