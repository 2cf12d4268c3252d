/*
 * Strokes the chart's grid: level lines from the ticks of the pane's y axis, upright ones from
 * those of the shared x axis. Both directions go through one helper, which sets the style and
 * strokes the lines as a single path.
 */
import { applyStroke } from '../figures/stroke';
import type { GridLineStyle } from '../styles/style-types';
import { View } from './view';

/** Lines at the ticks of both axes, laid beneath what the layer holds already. */
export class GridView extends View {
  protected override drawImp(ctx: CanvasRenderingContext2D): void {
    const pane = this.getWidget().getPane();
    const chart = pane.getChart();
    const { grid } = chart.getStyles();
    if (!grid.show) return;
    const { width, height } = this.getWidget().getBounding();
    ctx.save();
    // The indicators of this layer are painted earlier, so the grid has to slip in behind them.
    ctx.globalCompositeOperation = 'destination-over';
    const levels = pane.getYAxisComponentById()?.getTicks() ?? [];
    const times = chart.getXAxis().getTicks();
    stroke(ctx, grid.horizontal, () => {
      for (const { coord } of levels) {
        // A tick at 80.7 gives 80.5, the middle of a pixel row, where a line one pixel wide stays
        // sharp.
        const y = Math.floor(coord) + 0.5;
        ctx.moveTo(0, y);
        ctx.lineTo(width, y);
      }
    });
    stroke(ctx, grid.vertical, () => {
      for (const { coord } of times) {
        const x = Math.floor(coord) + 0.5;
        ctx.moveTo(x, 0);
        ctx.lineTo(x, height);
      }
    });
    ctx.restore();
  }
}

function stroke(ctx: CanvasRenderingContext2D, style: GridLineStyle, lines: () => void): void {
  if (!style.show) return;
  applyStroke(ctx, style);
  ctx.beginPath();
  lines();
  ctx.stroke();
}
