import type { PriceFormat } from '../format/price-format';
import type { Equity, EquityQuote } from '../instruments/equity';
import { type Commissions, QuoteType, StrategyItem } from './strategy-item';

/** What opening a leg costs now: what the other side asks or bids, else the last price. */
function getPriceToOpen({ bid, ask, last }: EquityQuote, quantity: number): number {
  const price = quantity > 0 ? ask : bid;
  return price > 0 ? price : last;
}

/** A leg on the underlying itself. */
export class EquityItem extends StrategyItem<Equity> {
  constructor(underlying: Equity, quantity = 100) {
    super(underlying, getPriceToOpen(underlying.quote, quantity), quantity);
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
    const { quote } = this.instrument;
    if (type === QuoteType.ToOpen) return getPriceToOpen(quote, this.quantity);
    return type === QuoteType.PrevClose ? quote.prevClose : quote.last;
  }
}
