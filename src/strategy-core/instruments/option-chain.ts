import { normalizeOptionChainContracts } from '@/shared-core/quotes/market-dto';
import type { Equity } from './equity';
import type { Instrument } from './instrument';
import type { MarketContextDto, SeriesDto } from './market-data';
import { type ListedOption, OptionSeries, type SeriesChain } from './option-series';

/** The registry that a chain belongs to, as far as the chain asks. */
interface ChainRegistry {
  getEquity(symbol: string): Equity | undefined;
  getChains(): ReadonlyMap<string, OptionChain>;
  addInstrument(instrument: Instrument, adopt?: boolean): void;
  removeOptionInternal(option: ListedOption): void;
  removeChain(chain: OptionChain): void;
}

/** The options on an underlying. */
export function chainOf(underlying: Equity | undefined): OptionChain | undefined {
  const chain = underlying?.profile.chain;
  return chain instanceof OptionChain ? chain : undefined;
}

/** The option series of one underlying. */
export class OptionChain implements SeriesChain {
  /** The underlying's symbol. */
  readonly symbol: string;
  readonly series = new Set<OptionSeries>();
  /** Set by the registry that adopts the chain. */
  registry?: ChainRegistry;

  constructor(symbol: string, series: Iterable<OptionSeries> = []) {
    this.symbol = symbol;
    for (const one of series) this.addSeries(one);
  }

  static fromDto(
    symbol: string,
    dto: SeriesDto | readonly SeriesDto[],
    context: MarketContextDto,
  ): OptionChain {
    const chain = new OptionChain(symbol);
    for (const series of normalizeOptionChainContracts(dto))
      chain.addSeries(OptionSeries.fromDto(chain, series, context));
    return chain;
  }

  get underlying(): Equity | undefined {
    return this.registry?.getEquity(this.symbol);
  }

  /**
   * The series nearest to that many days to expiry, searched in every chain of the registry: each month of a
   * futures option has an underlying, and so a chain, of its own.
   */
  getNearestSeries(
    target: number,
    minimum = 0,
    maximum = Number.POSITIVE_INFINITY,
  ): OptionSeries | undefined {
    return findNearest(this.registry?.getChains().values() ?? [], target, minimum, maximum);
  }

  /** The same within this chain. */
  getOwnNearestSeries(target: number): OptionSeries | undefined {
    return findNearest([this], target, 0, Number.POSITIVE_INFINITY);
  }

  addSeries(series: OptionSeries, adopt = false): void {
    if (adopt || !series.chain) series.chain = this;
    this.series.add(series);
    for (const option of this.registry ? series.getOptions() : [])
      this.registry?.addInstrument(option, adopt);
  }

  removeSeries(series: OptionSeries): void {
    if (!this.series.delete(series)) return;
    for (const option of series.getOptions()) this.registry?.removeOptionInternal(option);
    series.chain = undefined;
    if (this.series.size === 0) this.registry?.removeChain(this);
  }

  /** The held series of the same name. */
  hasSeries(series: OptionSeries): OptionSeries | undefined {
    for (const held of this.series) {
      if (held.value === series.value) return held;
    }
    return undefined;
  }

  getOptions(): ListedOption[] {
    return [...this.series].flatMap((series) => series.getOptions());
  }

  invalidate(): void {
    for (const series of this.series) series.invalidate();
  }

  /** Takes over newer data; series present on both sides stay the same objects. */
  update(source: OptionChain): void {
    // New series come first: a chain that runs out of series leaves its registry.
    for (const series of source.series) {
      const held = this.hasSeries(series);
      if (held) held.update(series);
      else this.addSeries(series, true);
    }
    for (const series of [...this.series]) {
      if (!source.hasSeries(series)) this.removeSeries(series);
    }
  }
}

function findNearest(
  chains: Iterable<OptionChain>,
  target: number,
  minimum: number,
  maximum: number,
): OptionSeries | undefined {
  let nearest: OptionSeries | undefined;
  let distance = Number.POSITIVE_INFINITY;
  for (const chain of chains) {
    for (const series of chain.series) {
      const { dte } = series;
      const away = Math.abs(target - dte);
      if (dte >= minimum && dte <= maximum && away < distance) {
        nearest = series;
        distance = away;
      }
    }
  }
  return nearest;
}
