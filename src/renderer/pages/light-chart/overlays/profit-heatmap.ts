import type { OverlayScope, Primitive, TimeRange } from '@/charts/canvas/contract';
import { DevicePixels } from '@/charts/surface/device-pixels';
import type { HeatColumn } from './heatmap-columns';

const STRONGEST = 0.7;

/** Lays a strategy's profits and losses over the days to come and the prices that the underlying may have. */
export class ProfitHeatmap {
  readonly primitive: Primitive = {
    id: 'light-chart/strategy-heatmap',
    layer: 'underlay',
    zOrder: 2,
    attached: ({ requestUpdate }) => {
      this.#requestUpdate = () => requestUpdate('underlay');
    },
    detached: () => {
      this.#requestUpdate = undefined;
    },
    draw: (scope) => this.#draw(scope),
    autoscaleInfo: () => {
      const seen = this.readView();
      const [first, last] = [this.#columns[0], this.#columns.at(-1)];
      if (!seen || !first || !last || seen.to < first.time || seen.from > last.time) return undefined;
      // All columns have the same prices.
      return { price: { min: first.levels[0]!.price, max: first.levels.at(-1)!.price } };
    },
  };
  /** What of the chart is in view: a map elsewhere doesn't stretch its prices. */
  readView: () => TimeRange | undefined = () => undefined;
  #requestUpdate: (() => void) | undefined;
  #columns: readonly HeatColumn[] = [];

  get columns(): readonly HeatColumn[] {
    return this.#columns;
  }
  show(columns: readonly HeatColumn[]): void {
    if (this.#columns.length + columns.length === 0) return;
    this.#columns = columns;
    this.#requestUpdate?.();
  }

  #draw(scope: OverlayScope): void {
    const { context, width, barSpacing, theme, mainPaneTop, mainPaneHeight } = scope;
    const pixels = new DevicePixels(context);
    const lefts = this.#columns.map(
      ({ time }) => (scope.timeToCoordinate(time) ?? Number.NaN) - barSpacing / 2,
    );
    context.save();
    context.beginPath();
    context.rect(0, mainPaneTop, width, mainPaneHeight);
    context.clip();
    this.#columns.forEach(({ levels, scale }, index) => {
      const start = lefts[index]!;
      const end = lefts[index + 1] ?? start + Math.max(2, barSpacing);
      if (!(end >= 0 && start <= width)) return;
      // Neighbours share their edges, so that no seam shows between them.
      const [left, right] = [pixels.x(start), pixels.x(end)];
      for (let at = 0; at + 1 < levels.length; at++) {
        const value = levels[at]!.cell?.value ?? 0;
        const [bottom, top] = [levels[at]!.price, levels[at + 1]!.price].map(scope.priceToCoordinate);
        if (value === 0 || bottom === undefined || top === undefined) continue;
        const [from, to] = [pixels.y(top), pixels.y(bottom)];
        context.globalAlpha = Math.min(Math.abs(value) / scale, 1) * STRONGEST;
        context.fillStyle = value > 0 ? theme.series.up.body : theme.series.down.body;
        context.fillRect(left, from, right - left, to - from);
      }
    });
    context.restore();
  }
}
