import { StrategyDefinition as Kind } from '../definitions/strategy-definition';
import type { OptionItem } from './option-item';
import type { StrategyView } from './strategy-view';

const sumOf = (items: readonly OptionItem[], value: (item: OptionItem) => number) =>
  items.reduce((sum, item) => sum + value(item), 0);

/** What a sold option ties up, per unit. */
export function getOptionRequirement(item: OptionItem): number {
  const { last } = item.instrument.requireUnderlying().quote;
  const outOfTheMoney = Math.max(item.isCall ? item.strike - last : last - item.strike, 0);
  return Math.max(item.basis + 0.2 * last - outOfTheMoney, item.basis + 0.1 * item.strike);
}

/** An estimate of the margin of strategies that sell options; none for kinds without a rule. */
export function getCollateral(strategy: StrategyView): number | undefined {
  const options = strategy.openOptions;
  const [first] = options;
  if (!first) return undefined;
  const long = options.find((item) => item.isLong);
  const short = options.find((item) => item.isShort);
  const excess = (item: OptionItem) => getOptionRequirement(item) - item.basis;

  switch (strategy.definition) {
    case Kind.shortCall:
    case Kind.shortCalls:
    case Kind.shortPut:
    case Kind.shortPuts:
      return sumOf(options, (item) => excess(item) * item.multiplier * item.size);

    case Kind.cashSecuredPut:
      return first.strike * first.multiplier * first.size;

    case Kind.bearCallSpread:
    case Kind.bullPutSpread: {
      const worth = (item?: OptionItem) => (item ? item.strike * item.multiplier * item.size : 0);
      return Math.abs(worth(long) - worth(short));
    }

    case Kind.shortStraddle:
    case Kind.shortStrangle: {
      const call = options.find((item) => item.isCall);
      const put = options.find((item) => item.isPut);
      if (!call || !put) return undefined;
      const ofCall = getOptionRequirement(call) * call.size;
      const ofPut = getOptionRequirement(put) * put.size;
      const required = ofCall > ofPut ? ofCall + put.basis * put.size : ofPut + call.basis * call.size;
      return (required - sumOf(options, (item) => item.basis * item.size)) * call.multiplier;
    }

    case Kind.ratioCallSpread:
    case Kind.ratioPutSpread:
      return long && short && excess(short) * (short.size - long.size) * long.multiplier;

    case Kind.longSyntheticFuture:
    case Kind.shortSyntheticFuture:
    case Kind.longCombo:
    case Kind.shortCombo:
      return short && excess(short) * short.multiplier * short.size;

    default:
      return undefined;
  }
}
