import type { Widget } from '../contract';
import { GridView } from './grid-view';
import type { View } from './view';

/**
 * What the main area of a pane shows besides its candles, in drawing order. The last of the overlay layer lies
 * on top and is offered the pointer first.
 */
export type MainViews = { main: View[]; overlay: View[] };

export const createIndicatorPaneViews = (widget: Widget): MainViews => ({
  main: [new GridView(widget)],
  overlay: [],
});

export const createCandlePaneViews = (widget: Widget): MainViews => ({
  main: [new GridView(widget)],
  overlay: [],
});
