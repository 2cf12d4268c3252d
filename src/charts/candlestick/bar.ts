/** One candle. Further fields are kept as given; indicators may read them. */
export type Bar = {
  /** Epoch milliseconds; ascending in a list, each only once. */
  timestamp: number;
  open: number;
  high: number;
  low: number;
  close: number;
  volume?: number;
  turnover?: number;
  [field: string]: unknown;
};

/** A bar with its neighbours; at either end of the data the bar itself stands in for a missing one. */
export type Neighbours<T> = { prev?: T; current?: T; next?: T };

export type ChartSymbol = {
  ticker: string;
  pricePrecision: number;
  volumePrecision: number;
  [field: string]: unknown;
};

export type PeriodType = 'second' | 'minute' | 'hour' | 'day' | 'week' | 'month' | 'year';
export type Period = { type: PeriodType; span: number };

/** `from` and `to` lie within the bars; the real ends also cover the empty slots on screen. Ends are exclusive. */
export type VisibleRange = { from: number; to: number; realFrom: number; realTo: number };

/** `from` leaves room for bars as wide as the empty space beyond the last one; these are really in sight. */
export const barsInSight = ({ from, realFrom, to }: VisibleRange): { from: number; to: number } => ({
  from: Math.max(from, realFrom),
  to,
});

/** One slot on screen; without `data.current` it lies beyond the bars. */
export type VisibleEntry = { dataIndex: number; x: number; data: Neighbours<Bar> };

/** Width of a slot, and of the candle's body in it. */
export type BarSpace = { bar: number; gapBar: number; halfGapBar: number };

/** The pointer's place in a pane's main area, and the bar it points at (the newest without a pointer). */
export type Crosshair = {
  x?: number;
  y?: number;
  paneId?: string;
  /** Centre of the slot under the pointer. */
  realX?: number;
  /** Not limited to the bars. */
  realDataIndex?: number;
  dataIndex?: number;
  kLineData?: Bar;
  timestamp?: number;
};

export type Coordinate = { x: number; y: number };

/** In pixels of the page, counted from the chart's top left corner. */
export type Bounding = { width: number; height: number; left: number; right: number; top: number };

export const emptyBounding = (): Bounding => ({ width: 0, height: 0, left: 0, right: 0, top: 0 });
