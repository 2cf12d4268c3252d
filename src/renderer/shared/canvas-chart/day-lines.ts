import type { Primitive } from '@/charts/canvas/contract';
import { DevicePixels } from '@/charts/surface/device-pixels';

/** Dashed lines between the trading days. */
export class DayLines {
  readonly primitive: Primitive = {
    id: 'chart/day-boundary-lines',
    layer: 'underlay',
    zOrder: 1,
    attached: ({ requestUpdate }) => {
      this.#requestUpdate = requestUpdate;
    },
    detached: () => {
      this.#requestUpdate = undefined;
    },
    draw: ({ context, height, width, theme, timeToCoordinate }) => {
      const pixels = new DevicePixels(context);
      context.save();
      context.beginPath();
      for (const time of this.#boundaries) {
        const x = timeToCoordinate(time);
        if (x === undefined || x < 0 || x > width) continue;
        context.moveTo(pixels.x(x) + 0.5, 0);
        context.lineTo(pixels.x(x) + 0.5, height);
      }
      context.setLineDash([3, 3]);
      context.lineWidth = 1;
      context.strokeStyle = theme.axis.priceBorder;
      context.stroke();
      context.restore();
    },
  };
  #requestUpdate: ((layer?: 'series') => void) | undefined;
  #boundaries: readonly number[] = [];

  setBoundaries(boundaries: readonly number[]): void {
    this.#boundaries = boundaries;
    this.#requestUpdate?.('series');
  }
}
