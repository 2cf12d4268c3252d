import type { Widget } from '../contract';
import { OverlayView } from '../drawings/overlay-view';
import { CrosshairFeatureView } from './crosshair-feature-view';
import { CrosshairLineView } from './crosshair-line-view';
import { GridView } from './grid-view';
import { IndicatorView } from './indicator-view';
import { CandleTooltipView } from './tooltip/candle-tooltip-view';
import { IndicatorTooltipView } from './tooltip/indicator-tooltip-view';
import type { View } from './view';

/**
 * What the main area of a pane shows besides its candles, in drawing order. The last of the overlay layer lies
 * on top and is offered the pointer first.
 */
export type MainViews = { main: View[]; overlay: View[] };

export const createIndicatorPaneViews = (widget: Widget): MainViews => ({
  main: [new IndicatorView(widget), new GridView(widget)],
  overlay: [new OverlayView(widget), new CrosshairLineView(widget), new IndicatorTooltipView(widget)],
});

export const createCandlePaneViews = (widget: Widget): MainViews => ({
  main: [new IndicatorView(widget), new GridView(widget)],
  overlay: [
    new OverlayView(widget),
    new CrosshairLineView(widget),
    new CrosshairFeatureView(widget),
    new CandleTooltipView(widget),
  ],
});
