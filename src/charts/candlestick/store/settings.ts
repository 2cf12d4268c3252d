/*
 * Merges the style, text and behaviour settings into one object and then applies the caller's
 * options through the same setters that are used later, so both ways follow the same rules.
 */
import type { ChartOptions } from '../options';
import { createBehaviourSettings } from './behaviour-settings';
import { createStyleSettings } from './style-settings';
import { createTextSettings } from './text-settings';

/** How the chart looks, writes and behaves; it begins with the caller's options. */
export function createSettings(options: ChartOptions, needs: { redrawCandles: () => void }) {
  // The spreads share one namespace: a name used by two parts would be taken from the later one.
  const settings = { ...createStyleSettings(needs), ...createTextSettings(), ...createBehaviourSettings() };
  // Falsy options are skipped here and below, so an empty locale string leaves the default as it
  // is.
  if (options.layout) settings.setLayoutOptions(options.layout);
  if (options.styles) settings.setStyles(options.styles);
  if (options.locale) settings.setLocale(options.locale);
  if (options.timezone) settings.setTimezone(options.timezone);
  if (options.formatter) settings.setFormatter(options.formatter);
  if (options.thousandsSeparator) settings.setThousandsSeparator(options.thousandsSeparator);
  if (options.decimalFold) settings.setDecimalFold(options.decimalFold);
  if (options.zoomAnchor) settings.setZoomAnchor(options.zoomAnchor);
  if (options.hotkey) settings.setHotkey(options.hotkey);
  return settings;
}
