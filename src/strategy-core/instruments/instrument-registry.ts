import { Equity } from './equity';
import { CashInstrument, type Instrument, type PricingContext, ProductInstrument } from './instrument';
import { isContract } from './market-checks';
import type { InstrumentsDto, MarketContextDto } from './market-data';
import { Option } from './option';
import { chainOf, OptionChain } from './option-chain';
import type { ListedOption } from './option-series';

/** Every instrument of one context by its symbol, and the option chains by that of their underlying. */
export class InstrumentRegistry {
  readonly #instruments = new Map<string, Instrument>();
  readonly #chains = new Map<string, OptionChain>();
  /** Set by the context that owns the registry. */
  context?: PricingContext;

  constructor(instruments: Iterable<Instrument> = []) {
    this.addInstrument(new CashInstrument());
    for (const instrument of instruments) this.addInstrument(instrument);
  }

  static fromDto(dto: InstrumentsDto, context: MarketContextDto): InstrumentRegistry {
    const registry = new InstrumentRegistry(dto.i.map((underlying) => Equity.fromDto(underlying, context)));
    for (const [symbol, series] of Object.entries(dto.c ?? {})) {
      registry.addChain(OptionChain.fromDto(symbol, series, context));
    }
    return registry;
  }

  get instruments(): ReadonlyMap<string, Instrument> {
    return this.#instruments;
  }

  [Symbol.iterator](): IterableIterator<Instrument> {
    return this.#instruments.values();
  }

  getSymbol(symbol: string): Instrument | undefined {
    return this.#instruments.get(symbol);
  }

  getSymbolAs<T extends Instrument>(symbol: string): T | undefined {
    return this.#instruments.get(symbol) as T | undefined;
  }

  getOption(symbol: string): ListedOption | undefined {
    const instrument = this.getSymbol(symbol);
    if (!instrument || instrument instanceof Option) return instrument;
    throw new Error('Symbol not an option instrument');
  }

  getEquity(symbol: string): Equity | undefined {
    const instrument = this.getSymbol(symbol);
    if (!instrument || instrument instanceof Equity) return instrument;
    throw new Error('Symbol not an equity instrument');
  }

  /** The underlying that is traded under the exchange's contract code. */
  findContract(code: string): Equity | undefined {
    for (const instrument of this.#instruments.values()) {
      if (!(instrument instanceof Equity)) continue;
      if (isContract({ s: instrument.symbol, cc: instrument.quote.contract_code }, code)) return instrument;
    }
    return undefined;
  }

  getProduct(symbol: string): ProductInstrument | undefined {
    const instrument = this.getSymbol(symbol);
    if (!instrument || instrument instanceof ProductInstrument) return instrument;
    throw new Error('Symbol not a product instrument');
  }

  hasSymbol(symbol: string): boolean {
    return this.#instruments.has(symbol);
  }

  hasChain(symbol: string): boolean {
    return this.#chains.has(symbol);
  }

  getChain(symbol: string): OptionChain | undefined {
    return this.#chains.get(symbol);
  }

  getChains(): ReadonlyMap<string, OptionChain> {
    return this.#chains;
  }

  /** An instrument stays with the first registry that took it, unless another adopts it. */
  addInstrument(instrument: Instrument, adopt = false): void {
    if (adopt || !instrument.registry) instrument.registry = this;
    this.#instruments.set(instrument.symbol, instrument);
  }

  addChain(chain: OptionChain, adopt = false): void {
    const underlying = this.getEquity(chain.symbol);
    if (!underlying) throw new Error(`Underlying ${chain.symbol} of an option chain not found in context`);
    if (adopt || !chain.registry) chain.registry = this;
    if (adopt || !underlying.profile.chain) underlying.profile.chain = chain;
    this.#chains.set(chain.symbol, chain);
    for (const option of chain.getOptions()) this.addInstrument(option, adopt);
  }

  removeSymbol(symbol: string): void {
    const instrument = this.getSymbol(symbol);
    if (instrument) this.removeInstrument(instrument);
  }

  removeRange(instruments: Iterable<Instrument>): void {
    for (const instrument of [...instruments]) this.removeInstrument(instrument);
  }

  /** An underlying takes its chain along, an option the other option of its strike. */
  removeInstrument(instrument: Instrument): void {
    this.#instruments.delete(instrument.symbol);
    const chain = instrument instanceof Equity ? chainOf(instrument) : undefined;
    if (chain) this.removeChain(chain);
    if (instrument instanceof Option) instrument.series.removeStrike(instrument.profile.strike);
  }

  /** Drops the option alone. */
  removeOptionInternal(option: ListedOption): void {
    this.#instruments.delete(option.symbol);
  }

  removeChain(chain: OptionChain): void {
    if (!this.#chains.delete(chain.symbol)) return;
    for (const option of chain.getOptions()) this.removeOptionInternal(option);
    const underlying = this.getEquity(chain.symbol);
    if (underlying) underlying.profile.chain = undefined;
  }

  /** Takes over newer data: what is known on both sides stays the same object. The source is used up. */
  update(source: InstrumentRegistry, withQuotes: boolean): void {
    for (const symbol of [...this.#instruments.keys()]) {
      if (!source.hasSymbol(symbol)) this.removeSymbol(symbol);
    }
    for (const instrument of source) {
      const held = this.getSymbol(instrument.symbol);
      if (held) {
        held.updateProfile(instrument.profile);
        if (withQuotes) held.updateQuote(instrument.quote);
      } else if (!(instrument instanceof Option)) {
        this.addInstrument(instrument, true);
      }
    }
    for (const chain of [...this.#chains.values()]) {
      if (!source.hasChain(chain.symbol)) this.removeChain(chain);
    }
    for (const chain of source.getChains().values()) {
      const held = this.getChain(chain.symbol);
      if (held) held.update(chain);
      else this.addChain(chain, true);
    }
    source.dispose();
  }

  dispose(): void {
    this.#instruments.clear();
    this.#chains.clear();
  }
}
