import type { RateCalculator } from '../calendar/rate-calculator';

/** The market that an instrument is priced in, as far as the instrument asks. */
export interface PricingContext {
  readonly riskFreeRates: RateCalculator;
}

export class BaseProfile {
  readonly symbol: string;

  constructor(symbol: string) {
    this.symbol = symbol;
  }
}

export class InstrumentQuote {}

/** Something that can be held: a profile that stands still and a quote that moves. */
export class Instrument<P extends BaseProfile = BaseProfile, Q extends InstrumentQuote = InstrumentQuote> {
  profile: P;
  quote: Q;
  /** Whether what is derived from profile and quote must be computed again on the next read. */
  invalidated = true;
  /** Set by the registry that adopts the instrument. */
  registry?: { readonly context?: PricingContext };

  constructor(profile: P, quote: Q) {
    this.profile = profile;
    this.quote = quote;
  }

  get symbol(): string {
    return this.profile.symbol;
  }

  get context(): PricingContext | undefined {
    return this.registry?.context;
  }

  updateQuote(quote: Q): void {
    this.quote = quote;
    this.invalidate();
  }

  updateProfile(profile: P): void {
    this.profile = profile;
    this.invalidate();
  }

  invalidate(): void {
    this.invalidated = true;
  }

  /** The flag falls first, so that the update may read the values it is filling in. */
  updateIfNeeded(): void {
    if (!this.invalidated) return;
    this.invalidated = false;
    try {
      this.update();
    } catch (error) {
      this.invalidated = true;
      throw error;
    }
  }

  protected update(): void {}

  toString(): string {
    return this.symbol;
  }
}

/** The one cash instrument that every registry holds. */
export class CashInstrument extends Instrument {
  static readonly SYMBOL = 'US$';

  constructor() {
    super(new BaseProfile(CashInstrument.SYMBOL), new InstrumentQuote());
  }
}

export class ProductInstrument extends Instrument {}
