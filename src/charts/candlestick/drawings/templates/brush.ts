import type { OverlayTemplate } from '../../contract';

/** A free-hand stroke. */
export const brush: OverlayTemplate = {
  name: 'brush',
  totalStep: 2,
  drawingMode: 'continuous',
  createPointFigures: ({ coordinates }) =>
    coordinates.length < 2
      ? []
      : {
          type: 'line',
          attrs: { coordinates },
          styles: { smooth: false, lineCap: 'round', lineJoin: 'round' },
        },
};
