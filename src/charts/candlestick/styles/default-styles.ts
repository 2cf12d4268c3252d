/*
 * Builds the whole default style tree: grid, axes, separator and crosshair here, candles,
 * indicators and overlays through imported builders. Each part has its own function and
 * getDefaultStyles puts the results together, so the defaults of a single part can be had without
 * the rest.
 */
import { getDefaultCandleStyle } from './default-candle-style';
import { getDefaultIndicatorStyle } from './default-indicator-style';
import { getDefaultOverlayStyle } from './default-overlay-style';
import { Color, faded, font, labelText } from './fragments';
import type { AxisStyle, CrosshairDirectionStyle, GridLineStyle, Styles } from './style-types';

const RULE = '#DDDDDD';

export const getDefaultGridStyle = (): Styles['grid'] => {
  // Called once for each direction, so changing the horizontal lines leaves the vertical ones
  // alone.
  const line = (): GridLineStyle => ({
    show: true,
    size: 1,
    color: '#EDEDED',
    style: 'dashed',
    dashedValue: [2, 2],
  });
  return { show: true, horizontal: line(), vertical: line() };
};

/**
 * Serves both axes; with a record from each call, the x and the y axis can be styled apart.
 */
export const getDefaultAxisStyle = (): AxisStyle => ({
  show: true,
  size: 'auto',
  axisLine: { show: true, color: RULE, size: 1 },
  tickText: { show: true, color: Color.GREY, ...font(12), marginStart: 4, marginEnd: 6 },
  tickLine: { show: true, size: 1, length: 3, color: RULE },
});

export const getDefaultSeparatorStyle = (): Styles['separator'] => ({
  size: 1,
  color: RULE,
  fill: true,
  activeBackgroundColor: faded(Color.BLUE, 0.08),
});

export const getDefaultCrosshairStyle = (): Styles['crosshair'] => {
  const direction = (): CrosshairDirectionStyle => ({
    show: true,
    line: { show: true, style: 'dashed', dashedValue: [4, 2], size: 1, color: Color.GREY },
    text: { show: true, ...labelText(1, Color.GREY), backgroundColor: Color.GREY },
  });
  // In the types only the horizontal direction has features, so the list is added here and not in
  // direction().
  return { show: true, horizontal: { ...direction(), features: [] }, vertical: direction() };
};

/** A new tree at every call: charts share no records. */
export const getDefaultStyles = (): Styles => ({
  grid: getDefaultGridStyle(),
  candle: getDefaultCandleStyle(),
  indicator: getDefaultIndicatorStyle(),
  xAxis: getDefaultAxisStyle(),
  yAxis: getDefaultAxisStyle(),
  separator: getDefaultSeparatorStyle(),
  crosshair: getDefaultCrosshairStyle(),
  overlay: getDefaultOverlayStyle(),
});
