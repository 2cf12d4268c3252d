/*
 * Paints the indicators of a pane over the price bars that its base class draws. The base asks for
 * the options of those bars, which come from the first fitting indicator, or null for none. Each
 * visible indicator then draws itself, or has a scene built for it and its figures drawn from
 * that.
 */
import { DevicePixels } from '@/charts/surface/device-pixels';
import type { Indicator } from '../contract';
import { prepareIndicatorFigures } from '../indicators/indicator-figures';
import type { IndicatorOhlcStyle } from '../styles/style-types';
import { type CandleBarOptions, CandleBarView } from './candle-bar-view';
import { drawIndicatorFigures } from './indicator-shapes';

/** The pane's indicators; in a pane of its own, one that is read against prices stands over their bars. */
export class IndicatorView extends CandleBarView {
  protected override getCandleBarOptions(): CandleBarOptions | null {
    const pane = this.getWidget().getPane();
    const store = pane.getChart().getChartStore();
    // Only the first match counts, so two such indicators in a pane bring the bars once. An axis
    // that belongs to the candles is passed over, as prices already stand there.
    const indicator = store.getIndicatorsByPaneId(pane.getId()).find(({ shouldOhlc, visible, yAxisId }) => {
      const yAxis = pane.getYAxisComponentById(yAxisId);
      return shouldOhlc && visible && yAxis !== null && !yAxis.isInCandle();
    });
    if (!indicator) return null;
    const common = store.getStyles().indicator.ohlc;
    const own = indicator.styles?.ohlc ?? common;
    if (typeof own === 'function') {
      // A style function yields one colour per bar, used for body, border and wick alike.
      const paint = (color: string) => ({ color, borderColor: color, wickColor: color });
      return { yAxisId: indicator.yAxisId, type: 'ohlc', styles: (data) => paint(own(data)) };
    }
    // The indicator's own colours lie over the common ones, so giving just upColor keeps the
    // common downColor. A common function has no fields to fall back on.
    const styles = { ...(typeof common === 'function' ? {} : common), ...own } as IndicatorOhlcStyle;
    const { compareRule, upColor, downColor, noChangeColor } = styles;
    return {
      yAxisId: indicator.yAxisId,
      type: 'ohlc',
      styles: {
        compareRule,
        upColor,
        downColor,
        noChangeColor,
        upBorderColor: upColor,
        downBorderColor: downColor,
        noChangeBorderColor: noChangeColor,
        upWickColor: upColor,
        downWickColor: downColor,
        noChangeWickColor: noChangeColor,
      },
    };
  }

  /**
   * The price bars go first, so that indicators at level 0 or above cover them.
   */
  protected override drawImp(ctx: CanvasRenderingContext2D): void {
    super.drawImp(ctx);
    const pane = this.getWidget().getPane();
    for (const indicator of pane.getChart().getChartStore().getIndicatorsByPaneId(pane.getId())) {
      if (!indicator.visible) continue;
      // A negative zLevel paints behind what is there already, the price bars included. It is set
      // for each indicator, so the one before has no say.
      ctx.globalCompositeOperation = indicator.zLevel < 0 ? 'destination-over' : 'source-over';
      this.#drawIndicator(ctx, indicator);
    }
  }

  #drawIndicator(ctx: CanvasRenderingContext2D, indicator: Indicator): void {
    const pane = this.getWidget().getPane();
    const chart = pane.getChart();
    const store = chart.getChartStore();
    const yAxis = pane.getYAxisComponentById(indicator.yAxisId);
    if (!yAxis) return;
    const bounding = this.getWidget().getBounding();
    const xAxis = chart.getXAxis();
    if (indicator.draw) {
      // Changes the callback makes to the context must not reach the figures drawn after it.
      ctx.save();
      const isDone = indicator.draw({ ctx, chart, indicator, bounding, xAxis, yAxis });
      ctx.restore();
      // A callback that returns something falsy has its drawing kept and the usual figures added
      // over it.
      if (isDone) return;
    }
    const defaultStyles = store.getStyles().indicator;
    const { from, to } = store.getVisibleRange();
    // With rows 3 to 10 visible and 8 results, from is 2 and to is 8, so no row past the results
    // is asked for.
    const scene = {
      ctx,
      store,
      indicator,
      defaultStyles,
      bounding,
      xAxis,
      yAxis,
      pixels: new DevicePixels(ctx),
      barSpace: store.getBarSpace(),
      toPixel: yAxis.toPixels(),
      // A line comes in from the bar before the first.
      from: Math.max(0, from - 1),
      to: Math.min(to, indicator.result.length),
    };
    drawIndicatorFigures(scene, prepareIndicatorFigures(indicator, defaultStyles));
  }
}
