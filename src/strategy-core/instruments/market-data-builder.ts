import type { MarketDataDto } from './market-data';
import { StrategyContext } from './strategy-context';

/**
 * Turns a market data object into a context, or brings an existing context up to date. The fresh one is built
 * to the end first: data that cannot be read leaves the existing one as it was.
 */
export class MarketDataBuilder {
  readonly context: StrategyContext;

  constructor(data: MarketDataDto, existing?: StrategyContext) {
    const fresh = StrategyContext.fromDto(data.context);
    this.context = existing ?? fresh;
    existing?.update(fresh);
  }
}
