import type { OptionQuoteDto } from '@/shared-core/quotes/market-dto';
import { emptyGreeks, type OptionGreeks } from '../pricing/option-greeks';
import { OptionGreeksCalculator } from '../pricing/option-greeks-calculator';
import { OptionPricingCalculator } from '../pricing/option-pricing-calculator';
import { MoneynessType, OptionType } from '../pricing/option-types';
import { OptionItem } from '../strategy/option-item';
import type { Equity } from './equity';
import { BaseProfile, Instrument } from './instrument';
import type { OptionChain } from './option-chain';
import { OptionQuote } from './option-quote';
import type { OptionSeries } from './option-series';
import type { StrategyContext } from './strategy-context';

/** A strike this close to the price is at the money. */
const AT_THE_MONEY = 0.25;

export class OptionProfile extends BaseProfile {
  series: OptionSeries;
  readonly strike: number;
  readonly type: OptionType;

  constructor(series: OptionSeries, strike: number, type: OptionType) {
    super(OptionProfile.getSymbol(series, strike, type));
    this.series = series;
    this.strike = strike;
    this.type = type;
  }

  static getSymbol(series: OptionSeries, strike: number, type: OptionType): string {
    return `${series.name}:${type === OptionType.Call ? 'C' : 'P'}:${strike}`;
  }

  get isCall(): boolean {
    return this.type === OptionType.Call;
  }

  get isPut(): boolean {
    return this.type === OptionType.Put;
  }
}

export class Option extends Instrument<OptionProfile, OptionQuote> {
  #iv = Number.NaN;
  #greeks: OptionGreeks = emptyGreeks();

  constructor(profile: OptionProfile, quote = new OptionQuote()) {
    super(profile, quote);
  }

  static fromDto(
    series: OptionSeries,
    strike: number,
    type: OptionType,
    dto: OptionQuoteDto | null | undefined,
  ): Option {
    return new Option(new OptionProfile(series, strike, type), OptionQuote.fromDto(dto));
  }

  /** Implied volatility as a fraction, from the quote's prices where they give one, else as supplied. */
  get iv(): number {
    this.updateIfNeeded();
    return this.#iv;
  }

  set iv(iv: number) {
    this.#iv = iv;
  }

  /** Per unit of the underlying. */
  get greeks(): OptionGreeks {
    this.updateIfNeeded();
    return this.#greeks;
  }

  set greeks(greeks: OptionGreeks) {
    this.#greeks = greeks;
  }

  get series(): OptionSeries {
    return this.profile.series;
  }

  get chain(): OptionChain | undefined {
    return this.series.chain;
  }

  get underlying(): Equity | undefined {
    return this.chain?.underlying;
  }

  requireUnderlying(): Equity {
    return this.underlying ?? detached();
  }

  requireContext(): StrategyContext {
    return this.context ?? detached();
  }

  get moneyness(): MoneynessType {
    const { last } = this.requireUnderlying().quote;
    const { strike, isCall } = this.profile;
    if (Math.abs(strike - last) < AT_THE_MONEY) return MoneynessType.ATM;
    return strike > last === isCall ? MoneynessType.OTM : MoneynessType.ITM;
  }

  createInstance(): OptionItem {
    return new OptionItem(this);
  }

  override updateProfile(profile: OptionProfile): void {
    profile.series = this.series;
    super.updateProfile(profile);
  }

  /** The call of a put and the put of a call. */
  getOppositeType(): Option | undefined {
    const { isCall, strike } = this.profile;
    return this.series.strikes.get(strike)?.get(isCall ? OptionType.Put : OptionType.Call);
  }

  protected override update(): void {
    const context = this.requireContext();
    const { series, quote } = this;
    const { type, strike } = this.profile;
    const underlying = this.requireUnderlying();
    const rate = context.riskFreeRates.getRate(series.dteFromUpdate);
    const dividend = OptionPricingCalculator.getDividend(underlying, rate);

    const solved = Number.isFinite(quote.mark)
      ? OptionPricingCalculator.getIv(
          type,
          series.exerciseStyle,
          quote.mark,
          underlying.quote.last,
          strike,
          series.yteFromUpdate,
          rate,
          dividend,
        )
      : Number.NaN;
    this.#iv = !Number.isFinite(solved) && quote.iv > 0 ? quote.iv * 0.01 : solved;

    const greeks = OptionGreeksCalculator.getGreeks(this);
    for (const name of ['delta', 'gamma', 'theta', 'vega'] as const) {
      if (quote[name]) greeks[name] = quote[name];
    }
    this.#greeks = greeks;
  }

  override toString({ excludeRoot = false } = {}): string {
    const { strike, isCall } = this.profile;
    const root = excludeRoot ? '' : `${this.series.root} `;
    return `${root}${strike}${isCall ? 'C' : 'P'} ${this.series.maturity.toDisplayString()}`;
  }
}

function detached(): never {
  throw new Error('Option instruments must be attached to a context to compute properties');
}
