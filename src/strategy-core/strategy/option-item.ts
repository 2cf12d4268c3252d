import type { PriceFormat } from '../format/price-format';
import type { OptionProfile } from '../instruments/option';
import type { OptionQuote } from '../instruments/option-quote';
import type { ListedOption } from '../instruments/option-series';
import { OptionPricingCalculator } from '../pricing/option-pricing-calculator';
import type { OptionType } from '../pricing/option-types';
import { type Commissions, QuoteType, StrategyItem } from './strategy-item';

export class OptionItem extends StrategyItem<ListedOption> {
  /** The strike that was asked for; the leg may stand on a neighbour of it. */
  desiredStrike: number;

  constructor(option: ListedOption, quantity = 1) {
    super(option, option.quote.mark, quantity);
    this.desiredStrike = option.profile.strike;
  }

  get profile(): OptionProfile {
    return this.instrument.profile;
  }

  get quote(): OptionQuote {
    return this.instrument.quote;
  }

  get strike(): number {
    return this.profile.strike;
  }

  get type(): OptionType {
    return this.profile.type;
  }

  get isCall(): boolean {
    return this.profile.isCall;
  }

  get isPut(): boolean {
    return this.profile.isPut;
  }

  get dte(): number {
    return this.instrument.series.dte;
  }

  /** The option's implied volatility under the strategy's multiplier. */
  get iv(): number {
    return this.instrument.iv * (this.parent?.getIvMultiplier(this.instrument.series) ?? 1);
  }

  override get priceFormat(): PriceFormat {
    return this.instrument.series.priceFormat;
  }

  get multiplier(): number {
    return this.instrument.series.multiplier;
  }

  override getValue(price: number, withMultiplier = true, ignoreEnabled = false): number {
    return super.getValue(price, withMultiplier, ignoreEnabled);
  }

  override getValueFrom(type: QuoteType, withMultiplier = true, ignoreEnabled = false): number {
    return super.getValueFrom(type, withMultiplier, ignoreEnabled);
  }

  getQuoteType(type: QuoteType, quote: OptionQuote): number {
    switch (type) {
      case QuoteType.Basis:
        return this.basis;
      case QuoteType.PrevClose:
        return quote.prevClose;
      case QuoteType.Mark:
        return quote.mark;
      case QuoteType.ToOpen:
        return this.isLong ? quote.ask : quote.bid;
      case QuoteType.ToClose:
        return this.isLong ? quote.bid : quote.ask;
      default:
        throw new Error('Unhandled quote type');
    }
  }

  /** Worth of the leg when its underlying stands at that price with that many days left. */
  getTheoreticalValue(price: number, days: number, withMultiplier = true, ignoreEnabled = false): number {
    const worth =
      this.close ?? (days <= 0 ? this.#getValueAtExpiry(price) : this.#getPriceBefore(price, days));
    return this.getValue(worth, withMultiplier, ignoreEnabled);
  }

  /** Asked for at thousands of prices, and known without a market. */
  #getValueAtExpiry(price: number): number {
    const { type, strike } = this.instrument.profile;
    return OptionPricingCalculator.getIntrinsicValue(type, price, strike);
  }

  /** Not a number without any volatility: then only the value at expiry is known. */
  #getPriceBefore(price: number, days: number): number {
    const option = this.instrument;
    const { series } = option;
    const { iv } = this;
    const volatility = Number.isNaN(iv) ? series.getATMImpliedVol() : iv;
    if (Number.isNaN(volatility)) return Number.NaN;
    const rate = option.requireContext().riskFreeRates.getRate(series.dte);
    return OptionPricingCalculator.getTheoreticalOptionPrice(
      price,
      option.profile.strike,
      option.profile.type,
      series.exerciseStyle,
      days,
      volatility,
      rate,
      OptionPricingCalculator.getDividend(option.requireUnderlying(), rate),
    );
  }

  getCommission({ perTrade, perOptionContract }: Commissions): number {
    return perTrade + perOptionContract * this.size;
  }

  protected getInstrumentPrice(): number {
    return this.quote.mark;
  }

  protected getQuotedPrice(type: QuoteType): number {
    return this.getQuoteType(type, this.quote);
  }
}
