import type {
  PriceAxis,
  PriceRange,
  PriceScaleInteraction,
  PriceScaleMode,
  PriceScaleOptions,
  ScaleMargins,
} from '../contract';
import { TRANSFORMS, type Transform } from './transforms';

const DEFAULT_PADDING = 0.1;
/** The least number that makes a difference beside 1. */
const LEAST_SPAN = Number.EPSILON;

function validateScaleMargins(margins: Partial<ScaleMargins> = {}): ScaleMargins {
  const { top = 0, bottom = 0 } = margins;
  if (!(Number.isFinite(top) && Number.isFinite(bottom) && top >= 0 && bottom >= 0 && top + bottom < 1))
    throw new RangeError('scaleMargins top and bottom must be non-negative finite numbers with sum < 1');
  return { top, bottom };
}

const validatePadding = (value = DEFAULT_PADDING, name = ''): number => {
  if (!(Number.isFinite(value) && value >= 0))
    throw new RangeError(`${name} must be a non-negative finite number`);
  return value;
};

const isUsable = (range: PriceRange | undefined): range is PriceRange =>
  range !== undefined && Number.isFinite(range.min) && Number.isFinite(range.max) && range.min <= range.max;

const isSame = (one: PriceRange | undefined, two: PriceRange) => one?.min === two.min && one.max === two.max;

type Settings = Pick<
  PriceScaleOptions,
  'baseValue' | 'topPaddingRatio' | 'bottomPaddingRatio' | 'scaleMargins' | 'interaction'
> & { height: number; mode: PriceScaleMode };

/**
 * From prices to places in a pane. The extent follows the values in view, until somebody moves it. It is kept in the
 * units of the mode: the logarithm, the change in per cent.
 */
export class PriceScale implements PriceAxis {
  readonly mode: PriceScaleMode;
  readonly interaction: PriceScaleInteraction;
  readonly #topPadding: number;
  readonly #bottomPadding: number;
  readonly #transform: Transform;
  #height: number;
  #baseValue: number | undefined;
  #margins: ScaleMargins;
  /** What would fit the values in view, without padding. */
  #candidate: PriceRange | undefined;
  #manual: PriceRange | undefined;
  #extent: PriceRange;
  // The band and the pixels of a unit, for thousands of points a frame.
  #bandTop = 0;
  #bandHeight = 0;
  #pixelsPerUnit = 0;

  constructor(settings: Settings) {
    const { mode, interaction = 'free', height } = settings;
    const transform = TRANSFORMS[mode];
    if (!transform) throw new RangeError(`Unsupported price scale mode: ${mode}`);
    if (interaction !== 'free' && interaction !== 'auto-only')
      throw new RangeError(`Unsupported price scale interaction: ${interaction}`);
    this.mode = mode;
    this.interaction = interaction;
    this.#transform = transform;
    if (settings.baseValue !== undefined) this.#baseValue = this.#checkBase(settings.baseValue);
    this.#topPadding = validatePadding(settings.topPaddingRatio, 'topPaddingRatio');
    this.#bottomPadding = validatePadding(settings.bottomPaddingRatio, 'bottomPaddingRatio');
    this.#margins = validateScaleMargins(settings.scaleMargins);
    this.#extent = transform.initial;
    this.#height = 1;
    this.setHeight(height);
  }

  get baseValue(): number | undefined {
    return this.#baseValue;
  }
  get autoScale(): boolean {
    return this.#manual === undefined;
  }
  get scaleMargins(): ScaleMargins {
    return this.#margins;
  }
  get height(): number {
    return this.#height;
  }
  get allowsAxisDrag(): boolean {
    return this.interaction !== 'auto-only';
  }
  get allowsVerticalPan(): boolean {
    return this.interaction !== 'auto-only' && !this.autoScale;
  }
  get visibleRange(): PriceRange {
    return this.#toPrices(this.#extent.min, this.#extent.max);
  }

  usableBand(): { top: number; height: number } {
    return { top: this.#bandTop, height: this.#bandHeight };
  }

  setHeight(height: number): void {
    this.#height = Number.isFinite(height) && height > 0 ? height : 1;
    this.#measure();
  }
  setScaleMargins(margins: Partial<ScaleMargins>): void {
    this.#margins = validateScaleMargins(margins);
    this.#measure();
  }
  setBaseValue(baseValue: number): void {
    this.#baseValue = this.#checkBase(baseValue);
    if (this.#manual) this.#show(this.#manual);
    else this.#fit();
  }

  /** Offers what would fit the values in view. One that the mode cannot show is no offer. */
  setAutoscaleRange(range: PriceRange | undefined): void {
    if (!isUsable(range) || isSame(this.#candidate, range)) return;
    if (this.mode === 'logarithmic' && range.min <= 0) return;
    this.#candidate = { min: range.min, max: range.max };
    if (this.autoScale) this.#fit();
  }

  /** There is nothing to show any more. */
  forgetAutoscaleRange(): void {
    this.#candidate = undefined;
    if (this.autoScale) this.#fit();
  }

  alignAutoscaleExtent(range: PriceRange): void {
    if (!this.autoScale || !(range.min < range.max)) return;
    if (this.mode === 'logarithmic' && range.min <= 0) return;
    this.#show(range);
  }

  setAutoScale(isAutomatic: boolean): void {
    if (isAutomatic) {
      this.#manual = undefined;
      this.#fit();
    } else if (this.autoScale && this.interaction !== 'auto-only') {
      this.setVisibleRange(this.visibleRange);
    }
  }

  setVisibleRange(range: PriceRange): void {
    if (this.interaction === 'auto-only') return;
    const { min, max } = range;
    if (!(Number.isFinite(min) && Number.isFinite(max) && min < max))
      throw new RangeError('Price scale visible range must contain finite min and max values with min < max');
    if (this.mode === 'logarithmic' && min <= 0)
      throw new RangeError('Logarithmic price scale requires a positive visible range');
    this.#show(range);
    this.#manual = { min, max };
  }

  /** Above 1 it shows less, and the price under `y` stays there. */
  zoomAtCoordinate(y: number, factor: number): void {
    if (this.interaction === 'auto-only') return;
    if (!Number.isFinite(y)) throw new RangeError('Price scale coordinate must be finite');
    if (!(Number.isFinite(factor) && factor > 0))
      throw new RangeError('Price scale zoom factor must be a positive finite number');
    const { min, max } = this.#extent;
    const anchor = max - ((y - this.#bandTop) / this.#bandHeight) * (max - min);
    this.setVisibleRange(this.#toPrices(anchor - (anchor - min) / factor, anchor + (max - anchor) / factor));
  }

  /** Downwards shows higher prices. */
  panByPixels(deltaY: number): void {
    if (this.interaction === 'auto-only') return;
    if (!Number.isFinite(deltaY)) throw new RangeError('Price scale pan delta must be finite');
    const { min, max } = this.#extent;
    if (deltaY === 0 || !(max > min) || !(this.#bandHeight > 0)) return;
    const delta = (deltaY / this.#bandHeight) * (max - min);
    this.setVisibleRange(this.#toPrices(min + delta, max + delta));
  }

  priceToCoordinate(price: number): number {
    const { min, max } = this.#extent;
    const value = this.#fromPrice(price);
    if (!(max > min)) return this.#bandTop + this.#bandHeight / 2;
    return this.#bandTop + (max - value) * this.#pixelsPerUnit;
  }

  coordinateToPrice(y: number): number {
    if (!Number.isFinite(y)) throw new RangeError('Price scale coordinate must be finite');
    const { min, max } = this.#extent;
    return this.#toPrice(max - ((y - this.#bandTop) / this.#bandHeight) * (max - min));
  }

  priceToDisplayValue(price: number): number {
    const value = this.#fromPrice(price);
    return this.#transform.isDisplayed ? value : price;
  }
  displayValueToPrice(value: number): number {
    if (this.#transform.isDisplayed) return this.#toPrice(value);
    this.#fromPrice(value);
    return value;
  }
  coordinateToDisplayValue(y: number): number {
    return this.priceToDisplayValue(this.coordinateToPrice(y));
  }

  #fit(): void {
    const range = this.#candidate;
    if (!range) {
      this.#extent = this.#transform.initial;
      this.#measure();
      return;
    }
    const one = this.#fromPrice(range.min);
    const two = this.#fromPrice(range.max);
    const [low, high] = [Math.min(one, two), Math.max(one, two)];
    const span = low === high ? this.#spanAround(range.min) : high - low;
    const padded = low - span * this.#bottomPadding;
    // Nothing lies below a value that rests on zero.
    this.#extent = { min: low >= 0 ? Math.max(0, padded) : padded, max: high + span * this.#topPadding };
    this.#measure();
  }

  /** What a single value is shown in. */
  #spanAround(price: number): number {
    if (this.mode === 'logarithmic')
      return Math.max(LEAST_SPAN, this.#fromPrice(price * 1.01) - this.#fromPrice(price * 0.99));
    const reach = Math.max(Math.abs(price) * 0.01, 1);
    return Math.max(LEAST_SPAN, Math.abs(this.#fromPrice(price + reach) - this.#fromPrice(price - reach)));
  }

  #show({ min, max }: PriceRange): void {
    const one = this.#fromPrice(min);
    const two = this.#fromPrice(max);
    this.#extent = { min: Math.min(one, two), max: Math.max(one, two) };
    this.#measure();
  }

  #measure(): void {
    const { top, bottom } = this.#margins;
    this.#bandTop = this.#height * top;
    this.#bandHeight = this.#height * (1 - top - bottom);
    this.#pixelsPerUnit = this.#bandHeight / (this.#extent.max - this.#extent.min);
  }

  #toPrices(one: number, two: number): PriceRange {
    const [first, second] = [this.#toPrice(one), this.#toPrice(two)];
    return { min: Math.min(first, second), max: Math.max(first, second) };
  }

  #fromPrice(price: number): number {
    if (!Number.isFinite(price)) throw new RangeError('Price must be a finite number');
    return this.mode === 'linear' ? price : inRange(this.#transform.fromPrice(price, this.#requireBase()));
  }
  #toPrice(value: number): number {
    if (!Number.isFinite(value)) throw new RangeError('Transformed price must be finite');
    return this.mode === 'linear' ? value : inRange(this.#transform.toPrice(value, this.#requireBase()));
  }

  #requireBase(): number {
    if (this.#transform.needsBase && this.#baseValue === undefined)
      throw new Error(`${this.mode} price scale has no baseValue`);
    return this.#baseValue ?? 1;
  }
  #checkBase(baseValue: number): number {
    if (!this.#transform.needsBase) throw new Error(`baseValue is not used by ${this.mode} price scales`);
    if (!Number.isFinite(baseValue) || baseValue === 0)
      throw new RangeError('baseValue must be a finite number other than zero');
    return baseValue;
  }
}

function inRange(value: number): number {
  if (!Number.isFinite(value))
    throw new RangeError('Price scale transformation exceeded the finite number range');
  return value;
}
