import { RateCalculator } from '../calendar/rate-calculator';
import { StrategyUpdateReason } from '../strategy/update-reason';
import { HandlerList } from '../util/handler-list';
import type { Instrument, InstrumentQuote } from './instrument';
import { InstrumentRegistry } from './instrument-registry';
import type { MarketContextDto } from './market-data';

/** A strategy as far as the context asks. */
export interface TrackedStrategy {
  context?: StrategyContext;
  tracked: boolean;
  readonly options: readonly unknown[];
  readonly items: readonly { readonly instrument: Instrument }[];
  invalidate(reason: number): void;
}

export interface StrategyUpdate {
  strategy: TrackedStrategy;
  reason: number;
}

/** A market that strategies are priced in. */
export class StrategyContext {
  readonly instruments: InstrumentRegistry;
  riskFreeRates: RateCalculator;
  /** The strategies that hear of changed rates and quotes. */
  readonly strategies = new Set<TrackedStrategy>();
  readonly strategyUpdated = new HandlerList<StrategyUpdate>();

  constructor(instruments: InstrumentRegistry, riskFreeRates: RateCalculator) {
    this.instruments = instruments;
    this.riskFreeRates = riskFreeRates;
    instruments.context = this;
  }

  static fromDto(dto: MarketContextDto): StrategyContext {
    return new StrategyContext(InstrumentRegistry.fromDto(dto.i, dto), RateCalculator.fromDto(dto.r));
  }

  /** Takes over newer data: what is known on both sides stays the same object. The source is used up. */
  update(source: StrategyContext): void {
    this.updateInstruments(source.instruments, true);
    this.updateRates(source.riskFreeRates);
  }

  updateInstruments(source: InstrumentRegistry, withQuotes: boolean): void {
    this.instruments.update(source, withQuotes);
  }

  updateRates(curve: RateCalculator): void {
    this.riskFreeRates = curve;
    for (const chain of this.instruments.getChains().values()) chain.invalidate();
    for (const strategy of this.strategies) {
      if (strategy.options.length > 0) strategy.invalidate(StrategyUpdateReason.Rates);
    }
  }

  updateQuote(instrument: Instrument, quote: InstrumentQuote): void {
    instrument.updateQuote(quote);
    for (const strategy of this.strategies) {
      if (strategy.items.some((item) => item.instrument === instrument)) {
        strategy.invalidate(StrategyUpdateReason.Quote);
      }
    }
  }

  trackStrategy(strategy: TrackedStrategy): void {
    strategy.context = this;
    strategy.tracked = true;
    this.strategies.add(strategy);
  }

  untrackStrategy(strategy: TrackedStrategy): void {
    strategy.context = undefined;
    strategy.tracked = false;
    this.strategies.delete(strategy);
  }

  onStrategyUpdated(strategy: TrackedStrategy, reason: number): void {
    this.strategyUpdated.invoke({ strategy, reason });
  }
}
