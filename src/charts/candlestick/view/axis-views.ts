import type { Widget } from '../contract';
import type { View } from './view';

/** What lies over the axes beneath the crosshair's labels: the marks of a selected drawing. */
export const createYAxisOverlayViews = (_widget: Widget): View[] => [];
export const createXAxisOverlayViews = (_widget: Widget): View[] => [];
