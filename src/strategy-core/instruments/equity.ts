import { toTextOrNull } from '@/shared-core/records';
import { MarketSchedule } from '../calendar/market-schedule';
import { PriceFormat } from '../format/price-format';
import { InstrumentType, ProfileSource } from '../pricing/option-types';
import { BaseProfile, Instrument, InstrumentQuote } from './instrument';
import { findSchedule, type MarketContextDto, readPrice, type UnderlyingDto } from './market-data';

/** The options on an underlying, as far as it asks; `chainOf` has the whole of them. */
export interface UnderlyingOptions {
  getNearestSeries(days: number): { readonly impliedMove: number } | undefined;
}

export class EquityQuote extends InstrumentQuote {
  readonly last: number;
  readonly prevClose: number;
  /** Not a number until live prices bring them. */
  readonly bid: number;
  readonly ask: number;
  /** The exchange's contract code, under which the underlying is traded. */
  readonly contract_code: string;

  constructor(last: number, prevClose: number, bid = Number.NaN, ask = Number.NaN, contractCode = '') {
    super();
    this.last = last;
    this.prevClose = prevClose;
    this.bid = bid;
    this.ask = ask;
    this.contract_code = contractCode;
  }

  static fromDto(dto: UnderlyingDto): EquityQuote {
    return new EquityQuote(
      readPrice(dto.l),
      readPrice(dto.p),
      readPrice(dto.b),
      readPrice(dto.a),
      toTextOrNull(dto.cc) ?? '',
    );
  }
}

export class InstrumentProfile extends BaseProfile {
  readonly name: string;
  readonly type: InstrumentType;
  readonly source: ProfileSource;
  readonly schedule: MarketSchedule;
  readonly priceFormat: PriceFormat;
  readonly multiplier: number;
  /** The options on this underlying; set by the registry. */
  chain?: UnderlyingOptions;

  constructor(
    symbol: string,
    name: string,
    type: InstrumentType,
    source: ProfileSource,
    schedule: MarketSchedule,
    priceFormat: PriceFormat,
    multiplier = 1,
  ) {
    super(symbol);
    this.name = name;
    this.type = type;
    this.source = source;
    this.schedule = schedule;
    this.priceFormat = priceFormat;
    this.multiplier = multiplier;
  }

  get hasOptions(): boolean {
    return this.chain !== undefined;
  }
}

/** What options are written on: a future, a fund, a stock or an index. */
export class Equity extends Instrument<InstrumentProfile, EquityQuote> {
  static fromDto(dto: UnderlyingDto, context: MarketContextDto): Equity {
    const profile = new InstrumentProfile(
      dto.s,
      dto.n,
      dto.t,
      dto.md ?? ProfileSource.Quoted,
      MarketSchedule.fromDto(findSchedule(context, dto.sh)),
      PriceFormat.fromDto(dto.pf),
      dto.x ?? 1,
    );
    return new Equity(profile, EquityQuote.fromDto(dto));
  }

  get purchasable(): boolean {
    return this.profile.type !== InstrumentType.Index;
  }

  get isForward(): boolean {
    return this.profile.source === ProfileSource.Derived || this.profile.source === ProfileSource.VIX;
  }

  override updateProfile(profile: InstrumentProfile): void {
    profile.chain = this.profile.chain ?? profile.chain;
    super.updateProfile(profile);
  }

  /** How far the options expect the price to move in that many days. */
  getImpliedMove(days: number): number {
    const { chain } = this.profile;
    if (!chain) throw new Error('This equity is not optionable');
    const series = chain.getNearestSeries(days);
    if (!series) {
      throw new Error(`No series found when finding implied move in ${days} days for ${this.symbol}`);
    }
    return series.impliedMove;
  }
}
