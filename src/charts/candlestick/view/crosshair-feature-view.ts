import type { YAxis } from '../axis/axis-contract';
import { axisText } from '../axis/axis-text';
import { SymbolDefaultPrecisionConstants } from '../constants';
import type { Widget } from '../contract';
import type { FeatureStyle } from '../styles/style-types';
import { calcTextWidth } from '../utils/fonts';
import { featureFigures, measureFeature } from './tooltip/feature';
import { View } from './view';

/** Buttons that ride on the level line of the crosshair, next to the price. */
export class CrosshairFeatureView extends View {
  #activeId: string | null = null;

  constructor(widget: Widget) {
    super(widget);
    this.registerEvent('mouseMoveEvent', () => {
      this.#activeId = null;
      widget.setForceCursor(null);
      return false;
    });
  }

  protected override drawImp(ctx: CanvasRenderingContext2D): void {
    const pane = this.getWidget().getPane();
    const store = pane.getChart().getChartStore();
    const { paneId, y = 0 } = store.getCrosshair();
    const { show, horizontal } = store.getStyles().crosshair;
    const yAxis = pane.getYAxisComponentById();
    if (paneId !== pane.getId() || !yAxis?.isInCandle() || !show || !horizontal.show) return;

    const runsLeft = yAxis.position === 'right';
    const label = this.#labelWidth(yAxis, y);
    let x = runsLeft ? this.getWidget().getBounding().width - label : label;
    for (const feature of horizontal.features) {
      const { marginLeft = 0, marginRight = 0 } = feature;
      const width = buttonWidth(feature);
      x += runsLeft ? -width - marginRight : marginLeft;
      this.#drawButton(ctx, feature, x, y);
      x += runsLeft ? -marginLeft : width + marginRight;
    }
  }

  /** The price stands in the way only where the axis lies within the pane. */
  #labelWidth(yAxis: YAxis, y: number): number {
    const store = this.getWidget().getPane().getChart().getChartStore();
    const { text: style } = store.getStyles().crosshair.horizontal;
    if (!yAxis.inside || !style.show) return 0;
    const precision = store.getSymbol()?.pricePrecision ?? SymbolDefaultPrecisionConstants.PRICE;
    const text = axisText(yAxis, store, yAxis.convertFromPixel(y), precision);
    return (
      style.paddingLeft + calcTextWidth(text, style.size, style.weight, style.family) + style.paddingRight
    );
  }

  #drawButton(ctx: CanvasRenderingContext2D, feature: FeatureStyle, x: number, y: number): void {
    const { marginTop = 0, size = 0, paddingTop = 0, paddingBottom = 0 } = feature;
    const height = feature.type === 'icon_font' ? paddingTop + size + paddingBottom : size;
    const store = this.getWidget().getPane().getChart().getChartStore();
    // As it is now: by the time of a press the crosshair may have been replaced.
    const crosshair = store.getCrosshair();
    const isActive = this.#activeId === feature.id;
    const [target, ...others] = featureFigures(feature, x, y + marginTop - height / 2, isActive);
    this.createFigure(target, {
      mouseDownEvent: () => {
        store.executeAction('onCrosshairFeatureClick', { crosshair, feature });
        return true;
      },
      mouseMoveEvent: () => {
        this.#activeId = feature.id;
        this.getWidget().setForceCursor('pointer');
        return true;
      },
    })?.draw(ctx);
    for (const figure of others) this.createFigure(figure)?.draw(ctx);
  }
}

/** A path's paddings lie within its square. */
function buttonWidth(feature: FeatureStyle): number {
  if (feature.type !== 'icon_font') return feature.size ?? 0;
  const { marginLeft = 0, marginRight = 0 } = feature;
  return measureFeature(feature).width - marginLeft - marginRight;
}
