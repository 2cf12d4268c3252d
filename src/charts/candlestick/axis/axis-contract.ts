import type { Bounding } from '../bar';

/** Data values, the space in which pixels are linear ("real"), and what labels show. */
export type AxisRange = {
  from: number;
  to: number;
  range: number;
  realFrom: number;
  realTo: number;
  realRange: number;
  displayFrom: number;
  displayTo: number;
  displayRange: number;
};
export type AxisTick = { coord: number; value: number | string; text: string };

interface Axis {
  scrollZoomEnabled: boolean;
  getTicks(): AxisTick[];
  getRange(): AxisRange;
  getBounding(): Readonly<Bounding>;
  convertToPixel(value: number): number;
  convertFromPixel(pixel: number): number;
}

/** Converts data indexes. */
export interface XAxis extends Axis {
  readonly name: string;
  convertTimestampToPixel(timestamp: number): number;
  convertTimestampFromPixel(pixel: number): number | null;
}

type Conversion = (value: number, context: { range: AxisRange }) => number;

/** Converts values: prices, or what the indicators bound to it give. */
export interface YAxis extends Axis {
  readonly id: string;
  readonly paneId: string;
  readonly name: string;
  readonly position: 'left' | 'right';
  readonly inside: boolean;
  readonly reverse: boolean;
  valueToRealValue: Conversion;
  realValueToDisplayValue: Conversion;
  displayValueToRealValue: Conversion;
  realValueToValue: Conversion;
  displayValueToText: (value: number, precision: number) => string;
  isInCandle(): boolean;
  /** Its line and its labels begin at the left edge of its widget. */
  isFromZero(): boolean;
  /** The same conversion for many values at once, good until the next layout. */
  toPixels(): (value: number) => number;
  /** Like `convertToPixel`, but held within the axis, for labels that must stay in sight. */
  convertToNicePixel(value: number): number;
  /** Fixes the range; it follows the data again after `setAutoCalcTickFlag(true)`. */
  setRange(range: AxisRange): void;
  getAutoCalcTickFlag(): boolean;
  setAutoCalcTickFlag(automatic: boolean): void;
}
