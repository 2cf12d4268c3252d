import { formatDate } from '@/charts/surface/zone-clock';
import { arc } from './figures/arc';
import { circle } from './figures/circle';
import { line } from './figures/line';
import { polygon } from './figures/polygon';
import { rect } from './figures/rect';
import { text } from './figures/text';
import { calcTextWidth } from './utils/fonts';
import { formatValue } from './utils/format-value';
import {
  getLinearSlopeIntercept,
  getLinearYFromCoordinates,
  getLinearYFromSlopeIntercept,
} from './utils/linear';
import { clone, merge } from './utils/merge';
import { formatBigNumber, formatFoldDecimal, formatPrecision, formatThousands } from './utils/number-text';

const isValid = (value: unknown) => value !== null && value !== undefined;

/** For those who write indicators and drawings of their own. */
export const utils = {
  clone,
  merge,
  isString: (value: unknown) => typeof value === 'string',
  isNumber: (value: unknown) => typeof value === 'number' && !Number.isNaN(value),
  isValid,
  isObject: (value: unknown) => typeof value === 'object' && isValid(value),
  isArray: Array.isArray,
  isFunction: (value: unknown) => typeof value === 'function',
  isBoolean: (value: unknown) => typeof value === 'boolean',
  formatValue,
  formatPrecision,
  formatBigNumber,
  formatDate,
  formatThousands,
  formatFoldDecimal,
  calcTextWidth,
  getLinearSlopeIntercept,
  getLinearYFromSlopeIntercept,
  getLinearYFromCoordinates,
  checkCoordinateOnArc: arc.checkEventOn,
  checkCoordinateOnCircle: circle.checkEventOn,
  checkCoordinateOnLine: line.checkEventOn,
  checkCoordinateOnPolygon: polygon.checkEventOn,
  checkCoordinateOnRect: rect.checkEventOn,
  checkCoordinateOnText: text.checkEventOn,
};
