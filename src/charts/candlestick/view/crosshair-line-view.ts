/*
 * Draws the two lines of the crosshair on a pane's overlay. Both come from the one crosshair in
 * the chart store, so the panes of a chart agree on the bar; comparing pane ids decides which pane
 * adds the level line.
 */
import type { Coordinate } from '../bar';
import type { CrosshairDirectionStyle } from '../styles/style-types';
import { View } from './view';

/** A level line through the pointer in its pane, an upright one through its bar in all of them. */
export class CrosshairLineView extends View {
  protected override drawImp(ctx: CanvasRenderingContext2D): void {
    const pane = this.getWidget().getPane();
    const store = pane.getChart().getChartStore();
    const { paneId, y = 0, realX = 0 } = store.getCrosshair();
    const { show, horizontal, vertical } = store.getStyles().crosshair;
    // Without a pane the crosshair is nowhere, and the defaults of 0 would put lines on the edges.
    if (paneId === undefined || !show) return;
    const { width, height } = this.getWidget().getBounding();
    if (paneId === pane.getId()) this.#drawLine(ctx, horizontal, { x: 0, y }, { x: width, y });
    // With the pointer at 17 over a bar centred on 15, realX is 15 and the line stands there.
    this.#drawLine(ctx, vertical, { x: realX, y: 0 }, { x: realX, y: height });
  }

  #drawLine(
    ctx: CanvasRenderingContext2D,
    { show, line }: CrosshairDirectionStyle,
    ...coordinates: [Coordinate, Coordinate]
  ): void {
    if (show && line.show)
      this.createFigure({ name: 'line', attrs: { coordinates }, styles: line })?.draw(ctx);
  }
}
