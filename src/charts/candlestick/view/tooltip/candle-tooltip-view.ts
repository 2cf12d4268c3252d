/*
 * Draws the tooltip of the candle pane, where the bar's values and those of the indicators can
 * each be written as rows or put into a box. Rows come first: the candle block returns where it
 * ended, the indicator rows start there, and the box takes the final position as its upper limit.
 * If both are boxed, they share one box, measured before it is placed and painted, with the text
 * written over it last.
 */
import { PaneIdConstants } from '../../constants';
import { drawText } from '../../figures/text';
import { candleTitle, getCandleTooltipLegends } from './candle-legends';
import { classifyTooltipFeatures } from './feature';
import { IndicatorTooltipView } from './indicator-tooltip-view';
import { RowFlow } from './row-flow';
import { type LineGroup, measureBox, placeBox } from './tooltip-box';
import { getIndicatorTooltipData } from './tooltip-data';

/** The bar under the pointer and the indicators over the candles: as rows in the corner, or in a box. */
export class CandleTooltipView extends IndicatorTooltipView {
  protected override drawImp(ctx: CanvasRenderingContext2D): void {
    const store = this.#store();
    const crosshair = store.getCrosshair();
    if (!crosshair.kLineData) return;
    const { candle, indicator } = store.getStyles();
    const { offsetLeft: left, offsetTop: top, offsetRight, showType } = candle.tooltip;
    // This is the x that rows may reach, not a width counted from `left`: a pane of 400 with an
    // offset of 8 gives 392.
    const maxWidth = this.getWidget().getBounding().width - offsetRight;
    const showCandle = this.isDrawTooltip(crosshair, candle.tooltip);
    const showIndicators = this.isDrawTooltip(crosshair, indicator.tooltip);
    const isCandleBoxed = showType === 'rect';
    const areIndicatorsBoxed = indicator.tooltip.showType === 'rect';

    // Each step hands on the bottom of the one before. A part that is boxed or hidden leaves it as
    // it was, so no gap opens.
    let bottom = top;
    if (!isCandleBoxed) bottom = this.#drawCandleStandardTooltip(ctx, left, top, maxWidth, showCandle);
    if (!areIndicatorsBoxed) bottom = this.drawIndicatorTooltip(ctx, left, bottom, maxWidth);
    this.#drawRectTooltip(ctx, isCandleBoxed && showCandle, areIndicatorsBoxed && showIndicators, bottom);
  }

  #store() {
    return this.getWidget().getPane().getChart().getChartStore();
  }

  #drawCandleStandardTooltip(
    ctx: CanvasRenderingContext2D,
    left: number,
    top: number,
    maxWidth: number,
    isShown: boolean,
  ): number {
    if (!isShown) return top;
    const store = this.#store();
    const { title, legend, features } = store.getStyles().candle.tooltip;
    // The title has a flow of its own so that the legends start on a new row even if there is room
    // beside it. With no title its bottom equals `top`.
    const titleRow = new RowFlow(left, top, maxWidth);
    if (title.show) {
      const { color } = title;
      const text = { title: { text: '', color }, value: { text: candleTitle(store), color } };
      this.drawStandardTooltipLegends(ctx, [text], titleRow, title);
    }
    const flow = new RowFlow(left, titleRow.bottom, maxWidth);
    const slots = classifyTooltipFeatures(features);
    // Null in place of an indicator marks these as the candle's buttons, which decides the action
    // that a press reports.
    this.drawStandardTooltipFeatures(ctx, slots.left, flow, null);
    this.drawStandardTooltipFeatures(ctx, slots.middle, flow, null);
    this.drawStandardTooltipLegends(ctx, getCandleTooltipLegends(store), flow, legend);
    this.drawStandardTooltipFeatures(ctx, slots.right, flow, null);
    return flow.bottom;
  }

  /**
   * The candle's group comes first and so ends up at the top of the box. A part that is not wanted
   * adds no lines and therefore no height.
   */
  #lineGroups(withCandle: boolean, withIndicators: boolean): LineGroup[] {
    const store = this.#store();
    const { candle, indicator } = store.getStyles();
    const indicators = withIndicators ? store.getIndicatorsByPaneId(this.getWidget().getPane().getId()) : [];
    return [
      { legends: withCandle ? getCandleTooltipLegends(store) : [], styles: candle.tooltip.legend },
      ...indicators.map((one) => ({
        legends: getIndicatorTooltipData(this.getWidget(), one).legends,
        styles: indicator.tooltip.legend,
      })),
    ];
  }

  #drawRectTooltip(
    ctx: CanvasRenderingContext2D,
    withCandle: boolean,
    withIndicators: boolean,
    top: number,
  ): void {
    if (!withCandle && !withIndicators) return;
    const { tooltip } = this.#store().getStyles().candle;
    const { rect } = tooltip;
    const groups = this.#lineGroups(withCandle, withIndicators);
    const box = measureBox(groups, rect);
    if (!box) return;
    const { realX = 0, y = 0, paneId } = this.#store().getCrosshair();
    // Over another pane the pointer's y does not belong to this one, so the box then keeps to the
    // top of a side.
    const followsPointer = rect.position === 'pointer' && paneId === PaneIdConstants.CANDLE;
    const place = placeBox({
      box,
      tooltip,
      top,
      bounding: this.getWidget().getBounding(),
      pointer: { x: realX, y: followsPointer ? y : null },
      insideAxis: this.#insideAxis(),
    });
    const { color, borderColor, borderSize, borderRadius } = rect;
    const styles = { style: 'stroke_fill', color, borderColor, borderSize, borderRadius };
    this.createFigure({ name: 'rect', attrs: { ...place, ...box }, styles })?.draw(ctx);

    const left = place.x + rect.borderSize + rect.paddingLeft;
    const right = place.x + box.width - rect.borderSize - rect.paddingRight;
    // The steps from here on must add up to what `measureBox` counted, or text would leave the
    // box. With margins of 4 and 4 and a size of 12, a line is written 4 below the last one's end
    // and takes 20 in all.
    let line = place.y + rect.borderSize + rect.paddingTop;
    for (const { legends, styles: font } of groups) {
      for (const { title, value } of legends) {
        line += font.marginTop;
        const write = (text: string, x: number, align: CanvasTextAlign, textColor: string) =>
          drawText(ctx, { x, y: line, text, align }, { ...fontOnly(font), color: textColor });
        write(title.text, left + font.marginLeft, 'left', title.color);
        write(value.text, right - font.marginRight, 'right', value.color);
        line += font.size + font.marginBottom;
      }
    }
  }

  /**
   * Only an axis drawn inside the pane takes room from the box; one outside, or without a widget,
   * counts as 0.
   */
  #insideAxis(): { left: number; right: number } {
    const pane = this.getWidget().getPane();
    const yAxis = pane.getYAxisComponentById();
    const width = yAxis?.inside ? (pane.getYAxisWidget()?.getBounding().width ?? 0) : 0;
    return yAxis?.position === 'left' ? { left: width, right: 0 } : { left: 0, right: width };
  }
}

/**
 * Leaves out the margins, which have already gone into the position of the text.
 */
const fontOnly = ({ size, weight, family }: LineGroup['styles']) => ({ size, weight, family });
