/*
 * Lays out and paints a block for each indicator of a pane and remembers which button the pointer
 * is on. Buttons, title and values of a block pass through one flow, whose bottom is the top of
 * the next block. Every draw creates the buttons anew with their handlers. A press runs an action
 * on the store, while a move changes the active button and asks for an overlay redraw, in which
 * that button gets its active colours.
 */
import type { Crosshair } from '../../bar';
import { UpdateLevel } from '../../constants';
import type { Indicator, Widget } from '../../contract';
import { drawText } from '../../figures/text';
import type { FeatureStyle, Font, Margin, TooltipShowRule } from '../../styles/style-types';
import { calcTextWidth } from '../../utils/fonts';
import { View } from '../view';
import { classifyTooltipFeatures, featureFigures, measureFeature } from './feature';
import { RowFlow } from './row-flow';
import { getIndicatorTooltipData, type Legend } from './tooltip-data';

type ActiveFeature = { feature: FeatureStyle; indicator: Indicator | null };

/** Writes the names and values of a pane's indicators into its corner, with the buttons that the styles add. */
export class IndicatorTooltipView extends View {
  /**
   * Outlives the figures, which are rebuilt at each draw. The indicator is null for a button of
   * the candle tooltip.
   */
  #active: ActiveFeature | null = null;

  constructor(widget: Widget) {
    super(widget);
    // A move handled by the view itself, not by one of its buttons, leaves none of them lit.
    this.registerEvent('mouseMoveEvent', () => {
      this.#lightUp(null);
      return false;
    });
  }

  /** From one button to the next the crosshair stays hidden: its moves bring no redraw there. */
  #lightUp(active: ActiveFeature | null): void {
    // Ids are compared because an indicator's own data source is asked again at each draw and may
    // return new objects for the same button. With nothing lit before or after, both sides are
    // undefined and no redraw follows.
    const isSame =
      this.#active?.feature.id === active?.feature.id &&
      this.#active?.indicator?.id === active?.indicator?.id;
    this.#active = active;
    const pane = this.getWidget().getPane();
    if (!isSame) pane.getChart().updatePane(UpdateLevel.Overlay, pane.getId());
  }

  protected override drawImp(ctx: CanvasRenderingContext2D): void {
    const store = this.getWidget().getPane().getChart().getChartStore();
    if (!store.getCrosshair().kLineData) return;
    const { offsetLeft, offsetTop, offsetRight } = store.getStyles().indicator.tooltip;
    const maxWidth = this.getWidget().getBounding().width - offsetRight;
    this.drawIndicatorTooltip(ctx, offsetLeft, offsetTop, maxWidth);
  }

  /** A block for each indicator, one below the other. Returns where they end. */
  protected drawIndicatorTooltip(
    ctx: CanvasRenderingContext2D,
    left: number,
    top: number,
    maxWidth: number,
  ): number {
    const pane = this.getWidget().getPane();
    const store = pane.getChart().getChartStore();
    const { tooltip } = store.getStyles().indicator;
    // Handing back `top` unchanged lets whatever comes next move up into the free room.
    if (!this.isDrawTooltip(store.getCrosshair(), tooltip)) return top;
    let bottom = top;
    for (const indicator of store.getIndicatorsByPaneId(pane.getId())) {
      const { name, calcParamsText, legends, features } = getIndicatorTooltipData(
        this.getWidget(),
        indicator,
      );
      // Such an indicator takes no height, and its buttons are left out as well.
      if (name === '' && legends.length === 0) continue;
      const flow = new RowFlow(left, bottom, maxWidth);
      const slots = classifyTooltipFeatures(features);
      const { color } = tooltip.title;
      // The whole title goes into the value half, so the name MA with parameters 5 and 10 is
      // written as one text, "MA(5,10)".
      const title = { title: { text: '', color }, value: { text: name + calcParamsText, color } };
      this.drawStandardTooltipFeatures(ctx, slots.left, flow, indicator);
      this.drawStandardTooltipLegends(ctx, name === '' ? [] : [title], flow, tooltip.title);
      this.drawStandardTooltipFeatures(ctx, slots.middle, flow, indicator);
      this.drawStandardTooltipLegends(ctx, legends, flow, tooltip.legend);
      this.drawStandardTooltipFeatures(ctx, slots.right, flow, indicator);
      bottom = flow.bottom;
    }
    return bottom;
  }

  protected isDrawTooltip({ paneId }: Crosshair, { showRule }: { showRule: TooltipShowRule }): boolean {
    // A crosshair without a pane id hides a tooltip that follows the cross. A rule other than
    // these two hides it in any case.
    return showRule === 'always' || (showRule === 'follow_cross' && paneId !== undefined);
  }

  protected drawStandardTooltipLegends(
    ctx: CanvasRenderingContext2D,
    legends: readonly Legend[],
    flow: RowFlow,
    { size, weight, family, marginLeft, marginTop, marginRight, marginBottom }: Font & Margin,
  ): void {
    const widthOf = (text: string) => (text === '' ? 0 : calcTextWidth(text, size, weight, family));
    for (const { title, value } of legends) {
      const titleWidth = widthOf(title.text);
      // Title and value are placed as one item and never end up on separate rows. With margins of
      // 8 and 4, a title of 30 and a value of 40, the item takes 82; the title starts at 8 and the
      // value at 38.
      const width = marginLeft + titleWidth + widthOf(value.text) + marginRight;
      const { x, y } = flow.place(width, marginTop + size + marginBottom);
      const write = (text: string, color: string, left: number) => {
        if (text !== '') {
          drawText(ctx, { x: left, y: y + marginTop, text }, { size, weight, family, color });
        }
      };
      write(title.text, title.color, x + marginLeft);
      write(value.text, value.color, x + marginLeft + titleWidth);
    }
  }

  /** Buttons of one place stay together in a row. */
  protected drawStandardTooltipFeatures(
    ctx: CanvasRenderingContext2D,
    features: readonly FeatureStyle[],
    flow: RowFlow,
    indicator: Indicator | null,
  ): void {
    // Without this, the largest of no heights would be -Infinity and would spoil the flow.
    if (features.length === 0) return;
    const sizes = features.map(measureFeature);
    // The flow sees all the buttons as one item: widths of 20 and 24 reserve 44 at the height of
    // the tallest, and the second button starts 20 after the first.
    const place = flow.place(
      sizes.reduce((sum, { width }) => sum + width, 0),
      Math.max(...sizes.map(({ height }) => height)),
    );
    let { x } = place;
    features.forEach((feature, index) => {
      const { marginLeft = 0, marginTop = 0 } = feature;
      // Two indicators may show a button with the same id, so the indicator has to match too. For
      // the candle's buttons it is undefined on both sides.
      const isActive =
        this.#active?.feature.id === feature.id && this.#active.indicator?.id === indicator?.id;
      const [target, ...others] = featureFigures(feature, x + marginLeft, place.y + marginTop, isActive);
      this.createFigure(target, {
        mouseDownEvent: () => this.#pressed(feature, indicator),
        mouseMoveEvent: () => {
          this.#lightUp({ feature, indicator });
          return true;
        },
      })?.draw(ctx);
      for (const figure of others) this.createFigure(figure)?.draw(ctx);
      x += sizes[index]!.width;
    });
  }

  #pressed(feature: FeatureStyle, indicator: Indicator | null): boolean {
    const pane = this.getWidget().getPane();
    const store = pane.getChart().getChartStore();
    const paneId = pane.getId();
    // The candle's buttons have an action of their own, whose data names no indicator.
    if (indicator) store.executeAction('onIndicatorTooltipFeatureClick', { paneId, feature, indicator });
    else store.executeAction('onCandleTooltipFeatureClick', { paneId, feature });
    return true;
  }
}
