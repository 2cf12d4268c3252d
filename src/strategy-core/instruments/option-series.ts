import { DateTime } from 'luxon';
import { DAY_MS } from '@/shared-core/clock';
import { Expiration } from '../calendar/expiration';
import { MarketSchedule } from '../calendar/market-schedule';
import { PriceFormat } from '../format/price-format';
import { DAYS_PER_YEAR, OptionPricingCalculator } from '../pricing/option-pricing-calculator';
import { type ExerciseStyle, InstrumentType, OptionType, SettlementStyle } from '../pricing/option-types';
import { DteCache } from './dte-cache';
import type { Equity } from './equity';
import type { Instrument } from './instrument';
import { findSchedule, type MarketContextDto, type SeriesDto } from './market-data';
import { Option, OptionProfile } from './option';
import { OptionQuote } from './option-quote';
import { StrikePair } from './strike-pair';

/** What one contract delivers: units of an instrument, named by its symbol. */
export interface Deliverable {
  symbol: string;
  spc: number;
}

/** An option as it is listed: its series is at hand. */
export type ListedOption = Option<OptionSeries>;
type Pair = StrikePair<OptionSeries>;

/** The chain that a series belongs to, as far as the series asks. */
export interface SeriesChain {
  readonly symbol: string;
  readonly underlying?: Equity;
  readonly registry?: {
    addInstrument(instrument: Instrument, adopt?: boolean): void;
    removeOptionInternal(option: ListedOption): void;
  };
  getNearestSeries(target: number, minimum?: number, maximum?: number): OptionSeries | undefined;
  removeSeries(series: OptionSeries): void;
}

interface SeriesOptions {
  name: string;
  root: string;
  multiplier: number;
  expiration: Expiration;
  maturity: Expiration;
  settlementStyle: SettlementStyle;
  expirationStyle?: number;
  exerciseStyle: ExerciseStyle;
  spc: number;
  priceFormat: PriceFormat;
  deliverables: Deliverable[];
  schedule: MarketSchedule;
}

/** The options of one expiration. */
export class OptionSeries {
  readonly name: string;
  readonly root: string;
  multiplier: number;
  readonly maturity: Expiration;
  readonly settlementStyle: SettlementStyle;
  readonly expirationStyle?: number;
  readonly exerciseStyle: ExerciseStyle;
  readonly schedule: MarketSchedule;
  priceFormat: PriceFormat;
  /** The underlying comes first. */
  deliverables: readonly Deliverable[];
  /** Set by the chain that adopts the series. */
  chain?: SeriesChain;
  updatedAt?: DateTime;

  #strikes = new Map<number, Pair>();
  #highest = Number.NEGATIVE_INFINITY;
  #expiration!: Expiration;
  #settlementDate!: DateTime;
  #lastTradeDate!: DateTime;
  readonly #dte = { fromNow: new DteCache(), fromUpdate: new DteCache() };

  /** The chain, or just the symbol of the underlying. */
  constructor(chain: SeriesChain | string, options: SeriesOptions) {
    this.name = options.name;
    this.root = options.root;
    this.multiplier = options.multiplier;
    this.maturity = options.maturity;
    this.settlementStyle = options.settlementStyle;
    this.expirationStyle = options.expirationStyle;
    this.exerciseStyle = options.exerciseStyle;
    this.schedule = options.schedule;
    this.priceFormat = options.priceFormat;
    this.expiration = options.expiration;
    if (typeof chain !== 'string') this.chain = chain;
    const symbol = typeof chain === 'string' ? chain : chain.symbol;
    this.deliverables = [{ symbol, spc: options.spc }, ...options.deliverables];
  }

  static fromDto(chain: SeriesChain, dto: SeriesDto, context: MarketContextDto): OptionSeries {
    const expiration = Expiration.of(dto.exp);
    const isOnFuture = context.i.i.some(({ s, t }) => s === chain.symbol && t === InstrumentType.Future);
    const series = new OptionSeries(chain, {
      name: dto.n,
      root: dto.r ?? chain.symbol,
      multiplier: dto.x ?? 100,
      expiration,
      maturity: dto.mat ? Expiration.of(dto.mat) : expiration,
      settlementStyle: dto.ss,
      expirationStyle: dto.es,
      exerciseStyle: dto.ae,
      spc: dto.spc ?? (isOnFuture ? 1 : 100),
      priceFormat: PriceFormat.fromDto(dto.pf),
      deliverables: Object.entries(dto.d ?? {}).map(([symbol, spc]) => ({ symbol, spc })),
      schedule: MarketSchedule.fromDto(findSchedule(context, dto.sh)),
    });
    const pairs = Object.entries(dto.s).map(([strike, pair]) => [Number(strike), pair] as const);
    for (const [strike, pair] of pairs.sort(([a], [b]) => a - b)) {
      series.addPair(StrikePair.fromDto(series, strike, pair));
    }
    // As other times of the service are written, with a blank for "T". Prices without a readable time are of now.
    const updatedAt = DateTime.fromISO(String(dto.ua).replace(' ', 'T'), { zone: series.schedule.timeZone });
    if (updatedAt.isValid) series.updatedAt = updatedAt;
    return series;
  }

  static getSettlementDateTime(
    expiration: Expiration,
    schedule: MarketSchedule,
    style: SettlementStyle,
  ): DateTime {
    const window = schedule.expirationSession ?? schedule.regular;
    const { hour, minute, second } = style === SettlementStyle.Close ? window.end : window.start;
    return expiration.toDate(schedule.timeZone).set({ hour, minute, second });
  }

  static getLastTradeDateTime(
    expiration: Expiration,
    schedule: MarketSchedule,
    style: SettlementStyle,
  ): DateTime {
    const close = OptionSeries.getSettlementDateTime(expiration, schedule, SettlementStyle.Close);
    return style === SettlementStyle.Close ? close : close.minus({ days: 1 });
  }

  /** The series name inside an option symbol that begins with a one-character prefix. */
  static parseName(symbol: string): string {
    return symbol.slice(1, findTypeLetter(symbol));
  }

  static parseExpiration(symbol: string): Expiration | undefined {
    if (symbol.startsWith('./')) return undefined;
    const end = findTypeLetter(symbol);
    return Expiration.of(symbol.slice(end - 6, end));
  }

  /** By strike, ascending. */
  get strikes(): ReadonlyMap<number, Pair> {
    return this.#strikes;
  }

  get expiration(): Expiration {
    return this.#expiration;
  }

  set expiration(expiration: Expiration) {
    this.#expiration = expiration;
    const args = [expiration, this.schedule, this.settlementStyle] as const;
    this.#settlementDate = OptionSeries.getSettlementDateTime(...args);
    this.#lastTradeDate = OptionSeries.getLastTradeDateTime(...args);
    this.#clearDte();
  }

  get settlementDate(): DateTime {
    return this.#settlementDate;
  }

  get lastTradeDate(): DateTime {
    return this.#lastTradeDate;
  }

  /** Days to settlement from now, with fractions. */
  get dte(): number {
    return this.#dte.fromNow.read((now) => this.#getDte(now));
  }

  /** Days to settlement from the moment that the quotes belong to. */
  get dteFromUpdate(): number {
    return this.#dte.fromUpdate.read((now) => this.#getDte(this.updatedAt?.toMillis() ?? now));
  }

  get yte(): number {
    return this.dte / DAYS_PER_YEAR;
  }

  get yteFromUpdate(): number {
    return this.dteFromUpdate / DAYS_PER_YEAR;
  }

  get expired(): boolean {
    return this.dte <= 0.0001;
  }

  get impliedMove(): number {
    return this.getImpliedMove();
  }

  get spc(): number {
    return this.deliverables[0]!.spc;
  }

  get hasAdditionalDeliverables(): boolean {
    return this.deliverables.length > 1;
  }

  get isAccelerated(): boolean {
    return this.expiration.value < this.maturity.value;
  }

  get isNonStandard(): boolean {
    if (this.chain?.underlying?.profile.type === InstrumentType.Future) return false;
    const isUsual = (units: number) => units === 100 || units === 1;
    return (
      this.hasAdditionalDeliverables || !isUsual(this.spc) || !isUsual(this.multiplier) || this.isAccelerated
    );
  }

  /** How far the price is expected to move, until settlement or in that many days. */
  getImpliedMove(days?: number): number {
    const years = days === undefined ? this.yte : days / DAYS_PER_YEAR;
    return this.#underlyingPrice * this.getATMImpliedVol() * Math.sqrt(years);
  }

  /** Of two equally near strikes the lower one; 0 when there is none within the bounds. */
  getNearestStrike(price: number, lowest = 0, highest = Number.POSITIVE_INFINITY): number {
    let nearest = 0;
    let distance = Number.POSITIVE_INFINITY;
    for (const strike of this.#strikes.keys()) {
      const away = Math.abs(strike - price);
      if (strike >= lowest && strike <= highest && away < distance) {
        nearest = strike;
        distance = away;
      }
    }
    return nearest;
  }

  getNearestPair(price: number): Pair | undefined {
    return this.#strikes.get(this.getNearestStrike(price));
  }

  getATMStrike(): number {
    return this.getNearestStrike(this.#underlyingPrice);
  }

  getATMPair(): Pair | undefined {
    return this.#strikes.get(this.getATMStrike());
  }

  /** Of the strike nearest to the price whose volatility is known; not a number when none is. */
  getATMImpliedVol(): number {
    const volatility = getVolatility(this.getATMPair());
    if (!Number.isNaN(volatility)) return volatility;
    const price = this.#underlyingPrice;
    let nearest = Number.NaN;
    let distance = Number.POSITIVE_INFINITY;
    for (const [strike, pair] of this.#strikes) {
      const away = Math.abs(strike - price);
      if (away >= distance) continue;
      const known = getVolatility(pair);
      if (Number.isNaN(known)) continue;
      nearest = known;
      distance = away;
    }
    return nearest;
  }

  /** Spacing of the strikes around the price, or around that of another month while the underlying has none. */
  getInterval(priceElsewhere = Number.NaN): number {
    const price = this.#underlyingPrice || priceElsewhere;
    return OptionPricingCalculator.getStrikeInterval(price, [...this.#strikes.keys()]);
  }

  getOptions(): ListedOption[] {
    return [...this.#strikes.values()].flatMap(({ call, put }) => [call, put]);
  }

  addStrike(call: ListedOption, put: ListedOption): void {
    this.addPair(new StrikePair(call, put));
  }

  addStrikeQuote(strike: number, callPrice: number, putPrice: number): void {
    const create = (type: OptionType, price: number) => {
      const quote = new OptionQuote();
      quote.setPrices(price, price);
      return new Option(new OptionProfile(this, strike, type), quote);
    };
    this.addStrike(create(OptionType.Call, callPrice), create(OptionType.Put, putPrice));
  }

  addPair(pair: Pair, adopt = false): void {
    const { strike } = pair;
    if (this.#strikes.has(strike)) throw new Error(`${strike} has already been added to this series`);
    for (const option of [pair.call, pair.put]) {
      if (adopt) option.profile.series = this;
      this.chain?.registry?.addInstrument(option, adopt);
    }
    this.#strikes.set(strike, pair);
    if (strike < this.#highest) this.#strikes = new Map([...this.#strikes].sort(([a], [b]) => a - b));
    else this.#highest = strike;
  }

  removeStrike(strike: number): void {
    const pair = this.#strikes.get(strike);
    if (!pair) return;
    this.#strikes.delete(strike);
    this.chain?.registry?.removeOptionInternal(pair.call);
    this.chain?.registry?.removeOptionInternal(pair.put);
    if (this.#strikes.size === 0) this.chain?.removeSeries(this);
  }

  invalidate(): void {
    for (const option of this.getOptions()) option.invalidate();
  }

  /** Takes over newer data of the same series; options present on both sides stay the same objects. */
  update(source: OptionSeries): void {
    this.expiration = source.expiration;
    this.deliverables = source.deliverables;
    this.multiplier = source.multiplier;
    this.priceFormat = source.priceFormat;
    this.updatedAt = source.updatedAt ?? this.updatedAt;
    // New strikes come first: a series that runs out of strikes leaves its chain.
    for (const [strike, pair] of source.strikes) {
      if (!this.#strikes.has(strike)) this.addPair(pair, true);
    }
    for (const strike of [...this.#strikes.keys()]) {
      if (!source.strikes.has(strike)) this.removeStrike(strike);
    }
    this.#clearDte();
    this.invalidate();
  }

  /** The series' identity. */
  get value(): string {
    return this.name;
  }

  valueOf(): string {
    return this.name;
  }

  get #underlyingPrice(): number {
    return this.chain?.underlying?.quote.last ?? Number.NaN;
  }

  #getDte(from: number): number {
    return Math.max(0, (this.#settlementDate.toMillis() - from) / DAY_MS);
  }

  #clearDte(): void {
    this.#dte.fromNow.clear();
    this.#dte.fromUpdate.clear();
  }
}

/** Of the call and the put, or of the one whose volatility is known. */
function getVolatility(pair: Pair | undefined): number {
  if (!pair) return Number.NaN;
  const [call, put] = [pair.call.iv, pair.put.iv];
  if (Number.isNaN(call)) return put;
  return Number.isNaN(put) ? call : (call + put) / 2;
}

function findTypeLetter(symbol: string): number {
  const index = Math.max(symbol.lastIndexOf('P'), symbol.lastIndexOf('C'));
  if (index < 0) throw new Error(`Could not parse series from ${symbol}`);
  return index;
}
