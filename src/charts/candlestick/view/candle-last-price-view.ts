import { line } from '../figures/line';
import { getCompareColor } from '../styles/compare-color';
import { View } from './view';

/** A line across the chart at the last price, wherever the user has scrolled. */
export class CandleLastPriceView extends View {
  protected override drawImp(ctx: CanvasRenderingContext2D): void {
    const pane = this.getWidget().getPane();
    const store = pane.getChart().getChartStore();
    const { show, last } = store.getStyles().candle.priceMark;
    const bars = store.getDataList();
    const current = bars.at(-1);
    const yAxis = pane.getYAxisComponentById();
    if (!show || !last.show || !last.line.show || !current || !yAxis) return;
    const y = yAxis.convertToNicePixel(current.close);
    const color = getCompareColor({ prev: bars.at(-2), current }, last, last.line.color);
    const { width } = this.getWidget().getBounding();
    const coordinates = [
      { x: 0, y },
      { x: width, y },
    ];
    line.draw(ctx, { coordinates }, { ...last.line, color });
  }
}
