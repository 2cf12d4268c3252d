export const PaneIdConstants = {
  CANDLE: 'candle_pane',
  /** Every generated id of an indicator pane begins with it. */
  INDICATOR: 'indicator_pane_',
  X_AXIS: 'x_axis_pane',
} as const;

export const WidgetNameConstants = {
  MAIN: 'main',
  X_AXIS: 'xAxis',
  Y_AXIS: 'yAxis',
  SEPARATOR: 'separator',
} as const;
export type WidgetName = (typeof WidgetNameConstants)[keyof typeof WidgetNameConstants];

/** Decimals of a symbol that gives none. */
export const SymbolDefaultPrecisionConstants = { PRICE: 2, VOLUME: 0 } as const;

/** How much of a pane is drawn anew. */
export const UpdateLevel = { Main: 0, Overlay: 1, Separator: 2, Drawer: 3, All: 4 } as const;
export type UpdateLevel = (typeof UpdateLevel)[keyof typeof UpdateLevel];

export const Y_AXIS_ID_PREFIX = 'yAxis_';
export const OVERLAY_ID_PREFIX = 'overlay_';

/** Steps of a drawing: none of its points is placed yet, or all are. */
export const OVERLAY_DRAW_STEP_START = 1;
export const OVERLAY_DRAW_STEP_FINISHED = -1;

/** The axes aim at so many intervals between their labels. */
export const TICK_COUNT = 8;

/** Zoom steps are given in tenths of the bar space. */
export const SCALE_MULTIPLIER = 10;
