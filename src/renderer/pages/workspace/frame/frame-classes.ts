/** By these the grid finds its way through the frames of widgets. */
export const WIDGET_FRAME_CLASS = 'workspace-widget-frame';
/** Dragging it moves the widget … */
export const WIDGET_TITLEBAR_CLASS = 'widget-titlebar';
/** … except where its controls are. */
export const WIDGET_CONTROLS_CLASS = 'widget-controls';
