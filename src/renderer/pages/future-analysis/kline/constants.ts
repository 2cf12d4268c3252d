export const ATMV_INDICATOR_NAME = 'ATMV_OVERLAY_LINE';
export const ATMV_AXIS_NAME = 'ATMV_PERCENT_AXIS';
export const ATMV_Y_AXIS_ID = 'atmv_y_axis';
export const CANDLE_PANE_ID = 'candle_pane';
export const VOLUME_PANE_ID = 'volume_pane';
