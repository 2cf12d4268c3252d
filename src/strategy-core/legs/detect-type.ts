import {
  getCalendarKind,
  matchCoveredLegs,
  matchLegs,
  matchUniformLegs,
  type PatternLeg,
} from '../definitions/leg-patterns';
import type { StrategyKind } from '../definitions/strategy-labels';
import type { OptionLeg, UnderlyingLeg } from './leg-types';

type TypedLeg = Pick<OptionLeg, 'optionType' | 'orderSide' | 'strike' | 'expiration' | 'quantity'>;
type UnderlyingSide = Pick<UnderlyingLeg, 'orderSide' | 'quantity'>;

const isCount = (quantity: number) => Number.isInteger(quantity) && quantity > 0;

const isLong = (leg: Pick<OptionLeg, 'orderSide'>) => leg.orderSide === 'buy';
const isShort = (leg: Pick<OptionLeg, 'orderSide'>) => leg.orderSide === 'sell';

function isSameExpiration(legs: readonly Pick<OptionLeg, 'expiration'>[]): boolean {
  return legs.length > 0 && legs.every((leg) => String(leg.expiration) === String(legs[0]!.expiration));
}

/** The usable legs by strike, expiration, falling quantity and type. */
export function sortLegs<T extends TypedLeg>(legs: readonly T[]): T[] {
  return legs
    .filter((leg) => Number.isFinite(leg.strike) && isCount(leg.quantity))
    .sort(
      (a, b) =>
        a.strike - b.strike ||
        String(a.expiration).localeCompare(String(b.expiration)) ||
        b.quantity - a.quantity ||
        a.optionType.localeCompare(b.optionType),
    );
}

/** Names the strategy that the legs of an order form; none for anything unknown or unusable. */
export function detectOptionStrategyType(
  optionLegs: readonly TypedLeg[],
  underlyingLegs: readonly UnderlyingSide[] = [],
): StrategyKind | undefined {
  const legs = sortLegs(optionLegs);
  const [first, second] = legs;
  if (!first || legs.length !== optionLegs.length) return undefined;
  if (underlyingLegs.length > 0) return detectCovered(legs, underlyingLegs);

  const patternLegs = legs.map(toPatternLeg);
  if (!second) return detectSingle(first);
  if (isSameExpiration(legs)) {
    const kind = legs.length <= 4 ? matchLegs(patternLegs) : undefined;
    if (kind) return kind;
  } else if (
    legs.length === 2 &&
    first.optionType === second.optionType &&
    first.orderSide !== second.orderSide
  ) {
    const front = String(first.expiration) < String(second.expiration) ? first : second;
    return getCalendarKind(first.optionType === 'C', first.strike === second.strike, isShort(front));
  }
  return matchUniformLegs(patternLegs);
}

function toPatternLeg(leg: TypedLeg): PatternLeg {
  return { isCall: leg.optionType === 'C', isLong: isLong(leg), strike: leg.strike, size: leg.quantity };
}

function detectSingle(leg: TypedLeg): StrategyKind {
  if (leg.optionType === 'C') return isLong(leg) ? 'longCall' : 'shortCall';
  return isLong(leg) ? 'longPut' : 'shortPut';
}

/** Options beside one leg on the underlying, which must be as large as they are. */
function detectCovered(
  legs: readonly TypedLeg[],
  underlyingLegs: readonly UnderlyingSide[],
): StrategyKind | undefined {
  const [underlying] = underlyingLegs;
  const [first] = legs;
  if (!underlying || !first || underlyingLegs.length > 1 || !isCount(underlying.quantity)) return undefined;
  if (underlying.quantity < first.quantity) return undefined;
  if (legs.length === 2 && isLong(underlying) && isSameExpiration(legs)) {
    return matchCoveredLegs(legs.map(toPatternLeg));
  }
  if (legs.length !== 1) return undefined;
  const isCall = first.optionType === 'C';
  if (isLong(underlying)) {
    if (isCall && isShort(first)) return 'coveredCall';
    return !isCall && isLong(first) ? 'protectivePut' : undefined;
  }
  return isCall && isLong(first) ? 'syntheticPut' : undefined;
}
