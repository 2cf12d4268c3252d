import { groupedText } from '../axis/axis-text';
import type { Coordinate } from '../bar';
import { SymbolDefaultPrecisionConstants } from '../constants';
import { applyStroke } from '../figures/stroke';
import { drawText } from '../figures/text';
import type { PriceMarkStyle } from '../styles/style-types';
import { View } from './view';

const LEADER = 5;

/** Marks the highest and the lowest price on screen. */
export class CandleHighLowPriceView extends View {
  protected override drawImp(ctx: CanvasRenderingContext2D): void {
    const pane = this.getWidget().getPane();
    const store = pane.getChart().getChartStore();
    const { priceMark } = store.getStyles().candle;
    const yAxis = pane.getYAxisComponentById();
    const { from, to } = store.getVisibleRange();
    if (!priceMark.show || !yAxis || to <= from) return;
    const [highest, lowest] = store.getVisibleRangeHighLowPrice();
    const precision = store.getSymbol()?.pricePrecision ?? SymbolDefaultPrecisionConstants.PRICE;
    const highY = yAxis.convertToPixel(highest.price);
    const lowY = yAxis.convertToPixel(lowest.price);
    const marks = [
      { ...highest, y: highY, style: priceMark.high, isAbove: highY < lowY },
      { ...lowest, y: lowY, style: priceMark.low, isAbove: highY >= lowY },
    ];
    for (const { x, y, price, style, isAbove } of marks) {
      if (style.show)
        this.#drawMark(ctx, { x, y }, groupedText(store, price.toFixed(precision)), style, isAbove);
    }
  }

  #drawMark(
    ctx: CanvasRenderingContext2D,
    { x, y }: Coordinate,
    text: string,
    style: PriceMarkStyle,
    isAbove: boolean,
  ): void {
    const side = isAbove ? -1 : 1;
    const start = y + side * 2;
    const middle = x + 0.5;
    const towards = x > this.getWidget().getBounding().width / 2 ? -1 : 1;
    const end = middle + towards * LEADER;
    const level = start + side * LEADER + 0.5;
    applyStroke(ctx, { color: style.color });
    ctx.beginPath();
    ctx.moveTo(middle - 2, start + side * 2);
    ctx.lineTo(middle, start);
    ctx.lineTo(middle + 2, start + side * 2);
    ctx.moveTo(middle, start);
    ctx.lineTo(middle, level);
    ctx.lineTo(end, level);
    ctx.stroke();
    drawText(
      ctx,
      {
        x: end + towards * style.textOffset,
        y: level,
        text,
        align: towards < 0 ? 'right' : 'left',
        baseline: 'middle',
      },
      { color: style.color, size: style.textSize, family: style.textFamily, weight: style.textWeight },
    );
  }
}
