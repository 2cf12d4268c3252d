/** Prices read as on the ladder: with all their zeros and nothing between the figures. */
export const CANDLE_CHART_OPTIONS = {
  locale: 'zh-CN',
  timezone: 'Asia/Shanghai',
  thousandsSeparator: { sign: '' },
  decimalFold: { threshold: Number.POSITIVE_INFINITY },
};

/** Least empty room right of the last bar, in pixels. */
export const CHART_RIGHT_OFFSET = 48;
export const BAR_SPACE_MIN = 1;
/** The widest bars that the chart draws. */
export const BAR_SPACE_MAX = 50;

/** Share of the candles' height that the tallest volume bar takes. */
export const VOLUME_AREA_RATIO = 0.2;
export const VOLUME_BAR_ALPHA = 0.35;

/** Empty room above the prices, in pixels for the mark of the highest, and below them as a share of their range. */
export const CANDLE_AXIS_GAP = { top: 24, bottom: 0.1 };
export const CANDLE_AXIS_GAP_WITH_VOLUME = { top: 24, bottom: 0.28 };

/** A chart narrower than this, in pixels, has one scale only. */
export const NARROW_CHART = 240;

/** Candles lower than this, in pixels, take all the room: nothing is written above them. */
export const LOW_CANDLES = 72;
export const LOW_AXIS_GAP = 6;

/** More above the prices, in pixels, for the line in which the indicators among the candles tell their values. */
export const INDICATOR_LEGEND_GAP = 32;

export const ATMV_Y_AXIS_ID = 'kline_atmv_axis';
export const ATMV_Y_AXIS_NAME = 'kline-v2-atmv-axis';

export const KLINE_INDICATORS = {
  area: 'KLINE_V2_AREA',
  volume: 'KLINE_V2_VOLUME',
  openInterest: 'KLINE_V2_OI',
  atmv: 'KLINE_V2_ATMV',
  preClose: 'KLINE_V2_PRE_CLOSE',
} as const;
