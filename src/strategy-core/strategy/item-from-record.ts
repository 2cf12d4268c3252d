import { isFiniteNumber } from '@/shared-core/format/numbers';
import { Equity } from '../instruments/equity';
import { CashInstrument } from '../instruments/instrument';
import { Option } from '../instruments/option';
import type { StrategyContext } from '../instruments/strategy-context';
import { OptionPricingCalculator } from '../pricing/option-pricing-calculator';
import { BaseStrategyItem } from './base-strategy-item';
import { EquityItem } from './equity-item';
import { isOptionItem } from './item-kinds';
import { OptionItem } from './option-item';
import type { StrategyItemRecord } from './strategy-dto';
import type { StrategyItem } from './strategy-item';

/** The leg that a record describes. An option that has expired since is closed. */
export function createItemFromRecord(context: StrategyContext, record: StrategyItemRecord): StrategyItem {
  const { symbol, quantity, basis, close } = record;
  if (!Number.isFinite(quantity)) throw new Error(`Invalid quantity of ${symbol}`);
  const item = createItem(context, symbol, quantity);
  if (isFiniteNumber(basis)) item.basis = basis;
  if (isFiniteNumber(close)) item.close = close;
  item.enabled = record.enabled ?? true;
  item.revision = record.revision ?? 0;
  if (isOptionItem(item) && item.isOpen && item.instrument.series.expired) {
    item.close = getExpiredValue(item.instrument);
  }
  return item;
}

function createItem(context: StrategyContext, symbol: string, quantity: number): StrategyItem {
  const instrument = context.instruments.getSymbol(symbol);
  if (!instrument) throw new Error(`Symbol ${symbol} not found in context`);
  if (instrument instanceof Option) return new OptionItem(instrument, quantity);
  if (instrument instanceof Equity) return new EquityItem(instrument, quantity);
  if (instrument instanceof CashInstrument) return new BaseStrategyItem(instrument, quantity);
  throw new Error('Invalid instrument type');
}

/** What an expired option went for: its last quote, or what it is worth against the underlying. */
function getExpiredValue(option: Option): number {
  const { type, strike } = option.profile;
  return Number.isFinite(option.quote.mark)
    ? option.quote.mark
    : OptionPricingCalculator.getIntrinsicValue(type, option.requireUnderlying().quote.last, strike);
}
