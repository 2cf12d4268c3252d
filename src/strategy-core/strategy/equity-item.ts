import type { PriceFormat } from '../format/price-format';
import type { Equity } from '../instruments/equity';
import { type Commissions, QuoteType, StrategyItem } from './strategy-item';

/** A leg on the underlying itself. */
export class EquityItem extends StrategyItem<Equity> {
  constructor(underlying: Equity, quantity = 100) {
    super(underlying, underlying.quote.last, quantity);
  }

  get isETF(): boolean {
    return this.instrument.profile.name.includes('ETF');
  }

  override get priceFormat(): PriceFormat {
    return this.instrument.profile.priceFormat;
  }

  get multiplier(): number {
    return this.instrument.profile.multiplier;
  }

  override getValue(price: number, withMultiplier = false, ignoreEnabled = false): number {
    return super.getValue(price, withMultiplier, ignoreEnabled);
  }

  override getValueFrom(type: QuoteType, withMultiplier = false, ignoreEnabled = false): number {
    return super.getValueFrom(type, withMultiplier, ignoreEnabled);
  }

  getCommission({ perTrade }: Commissions): number {
    return perTrade;
  }

  protected getInstrumentPrice(): number {
    return this.instrument.quote.last;
  }

  protected getQuotedPrice(type: QuoteType): number {
    const { last, prevClose } = this.instrument.quote;
    return type === QuoteType.PrevClose ? prevClose : last;
  }
}
