import { expect, it } from 'vitest';
import { colorWithAlphaHex, getColorWithOpacity, getCssVarColor, oklchStringToHex } from './colors';

it.each([
  ['opaque oklch', oklchStringToHex('oklch(62.8% 0.25768 29.234)'), '#ff0000'],
  ['translucent oklch', oklchStringToHex('oklch(62.8% 0.25768 29.234 / 50%)'), '#ff000080'],
  ['outside sRGB, clamped', oklchStringToHex('color(display-p3 0 1 0)'), '#00ff00'],
  ['alpha replaced', colorWithAlphaHex('#12345680', 1), '#123456ff'],
  ['full opacity', getColorWithOpacity('#f00', 1), 'rgb(255, 0, 0)'],
  ['part opacity', getColorWithOpacity('rgba(255 0 0 / 0.9)', 0.25), 'rgba(255, 0, 0, 0.25)'],
  ['no colour', getColorWithOpacity('redd', 0.5), 'redd'],
  ['nothing', oklchStringToHex(''), ''],
  ['no document', getCssVarColor('--zent-red'), ''],
])('%s', (_name, actual, expected) => {
  expect(actual).toBe(expected);
});
