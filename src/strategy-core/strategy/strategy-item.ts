import { PriceFormat } from '../format/price-format';
import type { Instrument } from '../instruments/instrument';
import type { OptionSeries } from '../instruments/option-series';
import { StrategyUpdateReason } from './update-reason';

/** The price that a basis is reset to: the mark, or what opening the leg costs now. */
export const PricingMode = { Mid: 1, Expensive: 2 } as const;
export type PricingMode = (typeof PricingMode)[keyof typeof PricingMode];

/** The price that a leg is valued at. */
export const QuoteType = { Basis: 0, PrevClose: 1, Mark: 2, ToOpen: 3, ToClose: 4 } as const;
export type QuoteType = (typeof QuoteType)[keyof typeof QuoteType];

export const PositionSide = { Long: 1, Short: -1 } as const;
export type PositionSide = (typeof PositionSide)[keyof typeof PositionSide];

export interface Commissions {
  /** Money for each trade of a leg. */
  perTrade: number;
  /** Money for each option contract. */
  perOptionContract: number;
  /** Whether closing costs as much as opening. */
  roundTrip: boolean;
}

let nextKey = 1;

/** The strategy that holds a leg, as far as the leg asks. */
export interface ItemOwner {
  getIvMultiplier(series?: OptionSeries): number;
  invalidate(reason: number): void;
}

/** One leg. Each change is reported to the strategy that holds it. */
export abstract class StrategyItem<T extends Instrument = Instrument> {
  readonly key = nextKey++;
  /** The strategy that holds the leg; set and cleared by it. */
  parent?: ItemOwner;
  /** Whether the basis was given rather than taken from the market. */
  isCustomPrice = false;
  /** Carried from a strategy's record. */
  revision = 0;

  #instrument: T;
  #basis: number;
  #close?: number;
  #quantity: number;
  #enabled = true;

  constructor(instrument: T, basis: number, quantity = 1) {
    this.#instrument = instrument;
    this.#basis = basis;
    this.#quantity = quantity;
  }

  get instrument(): T {
    return this.#instrument;
  }

  set instrument(instrument: T) {
    this.#instrument = instrument;
    this.#basis = this.getInstrumentPrice();
    this.report(StrategyUpdateReason.Instrument);
  }

  /** Opening price per unit; not a number while nobody has given one and the market has none. */
  get basis(): number {
    return this.#basis;
  }

  set basis(basis: number) {
    this.#basis = basis;
    this.isCustomPrice = true;
    this.report(StrategyUpdateReason.Basis);
  }

  /** Closing price per unit; a leg that has one is closed. */
  get close(): number | undefined {
    return this.#close;
  }

  set close(close: number | undefined) {
    if (close !== undefined && close < 0) throw new Error('Close cannot be less than 0');
    this.#close = close !== undefined && Number.isNaN(close) ? 0 : close;
    this.report(StrategyUpdateReason.OpenClose);
  }

  /** Positive when bought, negative when sold. */
  get quantity(): number {
    return this.#quantity;
  }

  set quantity(quantity: number) {
    this.#quantity = quantity;
    this.report(StrategyUpdateReason.Quantity);
  }

  get enabled(): boolean {
    return this.#enabled;
  }

  set enabled(enabled: boolean) {
    this.#enabled = enabled;
    this.report(StrategyUpdateReason.OpenClose);
  }

  get size(): number {
    return Math.abs(this.#quantity);
  }

  get position(): PositionSide {
    return this.#quantity >= 0 ? PositionSide.Long : PositionSide.Short;
  }

  get isLong(): boolean {
    return this.#quantity > 0;
  }

  get isShort(): boolean {
    return this.#quantity < 0;
  }

  get isClosed(): boolean {
    return this.#close !== undefined;
  }

  get isOpen(): boolean {
    return !this.isClosed;
  }

  get symbol(): string {
    return this.#instrument.symbol;
  }

  get priceFormat(): PriceFormat {
    return PriceFormat.Default;
  }

  /** The contract multiplier. */
  abstract get multiplier(): number;

  /** What the market asks for one unit now; a new instrument's basis starts from it. */
  protected abstract getInstrumentPrice(): number;

  /** The market's price per unit of that type. */
  protected abstract getQuotedPrice(type: QuoteType): number;

  abstract getCommission(commissions: Commissions): number;

  /** Worth of the leg at a price per unit. A disabled leg is worth nothing. */
  getValue(price: number, withMultiplier: boolean, ignoreEnabled = false): number {
    if (this.#quantity === 0 || (!this.#enabled && !ignoreEnabled)) return 0;
    return this.#quantity * price * (withMultiplier ? this.multiplier : 1);
  }

  getValueFrom(type: QuoteType, withMultiplier: boolean, ignoreEnabled = false): number {
    const price = type === QuoteType.Basis ? this.#basis : (this.#close ?? this.getQuotedPrice(type));
    return this.getValue(price, withMultiplier, ignoreEnabled);
  }

  /** Takes the basis from the market again; a given or closed one stays unless forced. */
  resetBasis(mode: PricingMode, force = false, internal = false): void {
    if (!force && (this.isCustomPrice || this.isClosed)) return;
    const type = mode === PricingMode.Mid ? QuoteType.Mark : QuoteType.ToOpen;
    this.#basis = this.#quantity === 0 ? 0 : (this.#close ?? this.getQuotedPrice(type));
    this.isCustomPrice = false;
    this.report(internal ? StrategyUpdateReason.BasisInternal : StrategyUpdateReason.Basis);
  }

  protected report(reason: number): void {
    this.parent?.invalidate(reason);
  }

  toString({ absoluteQuantity = false } = {}): string {
    const quantity = absoluteQuantity ? this.size : this.#quantity;
    return `${this.#quantity === 1 ? '' : `${quantity}× `}${this.#instrument}`;
  }
}
