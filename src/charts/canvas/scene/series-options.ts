import { requirePositiveFiniteOption } from '../checks';
import type { ColorSource, PriceScaleMode, PriceScaleOptions } from '../contract';
import type { LabelAxis } from '../paint/paint-frame';
import type { ValueSource } from '../paint/series/column-series';

const CREATED_SCALES = { 'new-left': 'left', 'new-right': 'right', overlay: 'overlay' } as const;

export type LastValueOptions = {
  visible: boolean;
  /** 'ahead' draws it from the value to the right edge alone. */
  lineVisible: boolean | 'ahead';
  labelVisible: boolean;
  /** A dot on the series, with a ring for each new value. */
  markerVisible: boolean;
  labelAxis: LabelAxis;
  color?: ColorSource | undefined;
};

export type SeriesOptions = {
  id?: string | undefined;
  name?: string;
  /** 'new' gives the series a pane of its own. */
  pane?: 'new' | 'overlay';
  paneId?: string;
  /** A scale of its own at that place, or the id of one that is there. */
  scale?: keyof typeof CREATED_SCALES | (string & {});
  /** On a pane of its own. */
  priceScalePosition?: 'left' | 'right';
  /** Of the scale that the series gets. */
  priceScale?: PriceScaleOptions & { mode?: PriceScaleMode };
  lineWidth?: number;
  lineDash?: readonly number[];
  smooth?: boolean | number;
  /** Of a line. */
  color?: ColorSource;
  /** Of bars, and of a baseline above and below its price. */
  upColor?: ColorSource;
  downColor?: ColorSource;
  /** Of a baseline; without one it is the first price in view. */
  baselinePrice?: number | (() => number | undefined);
  guideLineVisible?: boolean;
  valueSource?: ValueSource;
  autoscale?: boolean;
  /** 0 lies under all others. */
  zOrder?: number;
  lastValue?: Partial<LastValueOptions>;
  /** A dot on its value where the crosshair stands. */
  crosshairMarkerVisible?: boolean;
};

export type ScalePlace =
  | { kind: 'pane' }
  | { kind: 'own-pane' }
  | { kind: 'bound'; scaleId: string }
  | { kind: 'created'; position: 'left' | 'right' | 'overlay' };

const refuse = (text: string): never => {
  throw new RangeError(`Canvas series ${text}`);
};

/** Where a series will stand; choices that exclude each other are refused. */
export function readScalePlace(options: SeriesOptions): ScalePlace {
  const { pane, paneId, scale, priceScalePosition, priceScale } = options;
  const created = Object.entries(CREATED_SCALES).find(([name]) => name === scale)?.[1];
  const isNew = pane === 'new';
  if (paneId !== undefined && pane !== undefined) refuse('pane and paneId are mutually exclusive');
  if (scale !== undefined && !created) {
    if (isNew) refuse('scale bind id cannot be combined with a new pane');
    if (priceScalePosition) refuse('priceScalePosition cannot bind an existing scale');
    if (priceScale) refuse('priceScale format options cannot bind an existing scale');
    return { kind: 'bound', scaleId: scale };
  }
  const names = '"new-left"|"new-right"|"overlay"';
  if (created) {
    if (isNew) refuse(`scale: ${names} cannot be combined with pane: "new"`);
    if (priceScalePosition) refuse(`priceScalePosition cannot combine with scale: ${names}`);
    return { kind: 'created', position: created };
  }
  if (isNew) return { kind: 'own-pane' };
  if (priceScalePosition) refuse('priceScalePosition requires pane: "new"');
  if (priceScale) refuse(`priceScale format options require pane: "new" or scale: ${names}`);
  return { kind: 'pane' };
}

export function checkLineOptions({ lineWidth, lineDash }: SeriesOptions): void {
  requirePositiveFiniteOption('series lineWidth', lineWidth);
  const isLength = (length: number) => Number.isFinite(length) && length > 0;
  if (lineDash && !(lineDash.length > 0 && lineDash.every(isLength)))
    refuse('lineDash must contain positive finite numbers');
}
