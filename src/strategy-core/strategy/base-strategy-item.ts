import type { CashInstrument } from '../instruments/instrument';
import { StrategyItem } from './strategy-item';

/** The cash that a strategy's record may name: it is carried along, but neither gains nor costs anything. */
export class BaseStrategyItem extends StrategyItem<CashInstrument> {
  constructor(cash: CashInstrument, quantity: number) {
    super(cash, 0, quantity);
  }

  get multiplier(): number {
    return 1;
  }

  getCommission(): number {
    return 0;
  }

  protected getInstrumentPrice(): number {
    return 0;
  }

  protected getQuotedPrice(): number {
    return 0;
  }
}
