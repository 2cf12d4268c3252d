import type { OptionQuoteDto } from '@/shared-core/quotes/market-dto';
import type { Expiration } from '../calendar/expiration';
import { emptyGreeks, getOptionGreeks, type OptionGreeks } from '../pricing/option-greeks';
import { OptionPricingCalculator } from '../pricing/option-pricing-calculator';
import { type ExerciseStyle, MoneynessType, OptionType } from '../pricing/option-types';
import type { Equity } from './equity';
import { BaseProfile, Instrument, type PricingContext } from './instrument';
import { OptionQuote } from './option-quote';

/** A strike this close to the price is at the money. */
const AT_THE_MONEY = 0.25;

/** The series that an option belongs to, as far as the option asks. */
export interface OptionTerms {
  readonly name: string;
  readonly root: string;
  readonly maturity: Expiration;
  readonly exerciseStyle: ExerciseStyle;
  readonly dteFromUpdate: number;
  readonly yteFromUpdate: number;
  readonly strikes: ReadonlyMap<number, { get(type: OptionType): unknown }>;
  readonly chain?: { readonly underlying?: Equity };
  getATMImpliedVol(): number;
}

export class OptionProfile<Series extends OptionTerms = OptionTerms> extends BaseProfile {
  series: Series;
  readonly strike: number;
  readonly type: OptionType;

  constructor(series: Series, strike: number, type: OptionType) {
    super(OptionProfile.getSymbol(series, strike, type));
    this.series = series;
    this.strike = strike;
    this.type = type;
  }

  static getSymbol(series: OptionTerms, strike: number, type: OptionType): string {
    return `${series.name}:${type === OptionType.Call ? 'C' : 'P'}:${strike}`;
  }

  get isCall(): boolean {
    return this.type === OptionType.Call;
  }

  get isPut(): boolean {
    return this.type === OptionType.Put;
  }
}

/** `ListedOption` is the one whose series is a whole `OptionSeries`. */
export class Option<Series extends OptionTerms = OptionTerms> extends Instrument<
  OptionProfile<Series>,
  OptionQuote
> {
  #iv = Number.NaN;
  #greeks: OptionGreeks = emptyGreeks();

  constructor(profile: OptionProfile<Series>, quote = new OptionQuote()) {
    super(profile, quote);
  }

  static fromDto<Series extends OptionTerms>(
    series: Series,
    strike: number,
    type: OptionType,
    dto: OptionQuoteDto | null | undefined,
  ): Option<Series> {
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

  get series(): Series {
    return this.profile.series;
  }

  get chain(): Series['chain'] {
    return this.series.chain;
  }

  get underlying(): Equity | undefined {
    return this.chain?.underlying;
  }

  requireUnderlying(): Equity {
    return this.underlying ?? detached();
  }

  requireContext(): PricingContext {
    return this.context ?? detached();
  }

  get moneyness(): MoneynessType {
    const { last } = this.requireUnderlying().quote;
    const { strike, isCall } = this.profile;
    if (Math.abs(strike - last) < AT_THE_MONEY) return MoneynessType.ATM;
    return strike > last === isCall ? MoneynessType.OTM : MoneynessType.ITM;
  }

  override updateProfile(profile: OptionProfile<Series>): void {
    profile.series = this.series;
    super.updateProfile(profile);
  }

  /** The call of a put and the put of a call. */
  getOppositeType(): this | undefined {
    const { isCall, strike } = this.profile;
    const pair = this.series.strikes.get(strike);
    return pair?.get(isCall ? OptionType.Put : OptionType.Call) as this | undefined;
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

    const greeks = getOptionGreeks(
      type,
      series.exerciseStyle,
      underlying.quote.last,
      strike,
      series.dteFromUpdate,
      Number.isFinite(this.#iv) ? this.#iv : series.getATMImpliedVol(),
      rate,
      dividend,
    );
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
