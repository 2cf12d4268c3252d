import type { EquityItem } from '../strategy/equity-item';
import type { OptionItem } from '../strategy/option-item';
import { getSlopeAtTop } from '../strategy/profit-shape';
import type { StrategyItem } from '../strategy/strategy-item';
import type { StrategyView } from '../strategy/strategy-view';
import { getCalendarKind, matchCoveredLegs, matchLegs, matchUniformLegs } from './leg-patterns';
import type { StrategyKind } from './strategy-labels';

/** Everything that a strategy can be recognised as. */
export type DefinitionKey =
  | StrategyKind
  | 'empty'
  | 'custom'
  | 'longEquity'
  | 'shortEquity'
  | 'cashSecuredPut'
  | 'doubleDiagonal'
  | 'doubleCalendar';

interface Legs {
  /** All legs that count, the cash leg of a record included. */
  total: number;
  options: OptionItem[];
  equities: EquityItem[];
}

/** Names the strategy that the open legs form, or all legs when none is open. */
export function recognize(strategy: StrategyView): DefinitionKey {
  const onlyOpen = strategy.openItems.length > 0;
  const counts = (item: StrategyItem) => item.enabled && item.quantity !== 0 && (item.isOpen || !onlyOpen);
  const legs = {
    total: strategy.items.filter(counts).length,
    options: strategy.options.filter(counts).sort(compareLegs),
    equities: strategy.equities.filter(counts),
  };
  if (legs.total === 0) return 'empty';
  return (
    recognizeByCount(strategy, legs) ??
    (legs.equities.length === 0 ? matchUniformLegs(legs.options) : undefined) ??
    'custom'
  );
}

function recognizeByCount(strategy: StrategyView, legs: Legs): DefinitionKey | undefined {
  const { total, options } = legs;
  const [first, second] = options;
  const [equity] = legs.equities;
  const sameSeries = options.every((item) => item.instrument.series.value === first?.instrument.series.value);

  if (total === 1) {
    if (first) return recognizeSingle(first, strategy.isCashSecured);
    return equity && (equity.isLong ? 'longEquity' : 'shortEquity');
  }
  if (total === 2 && first && second) {
    if (strategy.series.length === 2) return recognizeCalendar(first, second, strategy.strikes.length);
    return sameSeries ? matchLegs(options) : undefined;
  }
  // Covered is only who can deliver whatever the sold calls ask for.
  const isCovered = equity?.isLong && getSlopeAtTop(strategy) >= 0;
  if (total === 2 && first && equity && equity.size >= first.instrument.series.spc) {
    if (isCovered && first.isCall && first.isShort) return 'coveredCall';
    if (equity.isLong && first.isPut && first.isLong) return 'protectivePut';
    if (equity.isShort && first.isCall && first.isLong) return 'syntheticPut';
  }
  if (total === 3 && sameSeries && options.length >= 2) {
    if (options.length === 3) return matchLegs(options);
    return isCovered ? matchCoveredLegs(options) : undefined;
  }
  if (total === 4 && options.length === 4) {
    return sameSeries ? matchLegs(options) : recognizeDouble(options);
  }
  return undefined;
}

/** By strike, then expiry, then the bought leg first, then the call first. */
function compareLegs(a: OptionItem, b: OptionItem): number {
  return a.strike - b.strike || a.dte - b.dte || b.quantity - a.quantity || a.type - b.type;
}

function recognizeSingle(item: OptionItem, isCashSecured: boolean): DefinitionKey {
  if (item.isCall) return item.isLong ? 'longCall' : 'shortCall';
  if (item.isLong) return 'longPut';
  return isCashSecured ? 'cashSecuredPut' : 'shortPut';
}

function recognizeCalendar(
  first: OptionItem,
  second: OptionItem,
  strikes: number,
): DefinitionKey | undefined {
  if (first.isCall !== second.isCall || first.isLong === second.isLong) return undefined;
  const front = first.dte < second.dte ? first : second;
  return getCalendarKind(first.isCall, strikes === 1, front.isShort);
}

/** A short strangle inside a later long one, or two calendar spreads side by side. */
function recognizeDouble(options: OptionItem[]): DefinitionKey | undefined {
  const [a, b, c, d] = options as [OptionItem, OptionItem, OptionItem, OptionItem];
  const isPutsThenCalls = a.isPut && b.isPut && c.isCall && d.isCall;
  if (!isPutsThenCalls || options.some((item) => item.size !== a.size)) return undefined;
  const sides = options.map((item) => (item.isLong ? 'L' : 'S')).join('');
  if (
    sides === 'LSSL' &&
    a.strike < b.strike &&
    b.strike < c.strike &&
    c.strike < d.strike &&
    a.dte > b.dte &&
    a.dte === d.dte &&
    b.dte === c.dte
  ) {
    return 'doubleDiagonal';
  }
  if (
    sides === 'SLSL' &&
    a.strike === b.strike &&
    b.strike < c.strike &&
    c.strike === d.strike &&
    a.dte < b.dte &&
    a.dte === c.dte &&
    b.dte === d.dte
  ) {
    return 'doubleCalendar';
  }
  return undefined;
}
