import { gcd } from '../math/strategy-math';
import type { StrategyKind } from './strategy-labels';

/** An option leg as the patterns see it. */
export interface PatternLeg {
  isCall: boolean;
  isLong: boolean;
  strike: number;
  size: number;
}

/** Wing widths closer than this are equal: differences of fractional strikes are not exact. */
const SAME_WIDTH = 1e-9;

/**
 * Strategies of one expiration by their legs in order of strike: sides and types, how each strike compares with
 * the next, the ratio of the sizes, and for butterflies the wider wing. An empty field admits anything; the first
 * match counts. At one strike a call and a put may come in either order.
 */
const PATTERNS: readonly (readonly [
  legs: string,
  strikes: string,
  sizes: string,
  kind: StrategyKind,
  widerWing?: string,
])[] = [
  ['+C -C', '', '1:1', 'bullCallSpread'],
  ['-C +C', '', '1:1', 'bearCallSpread'],
  ['-P +P', '', '1:1', 'bearPutSpread'],
  ['+P -P', '', '1:1', 'bullPutSpread'],
  ['+P -C', '<', '1:1', 'shortCombo'],
  ['-P +C', '<', '1:1', 'longCombo'],
  ['+P -C', '=', '1:1', 'shortSyntheticFuture'],
  ['-C +P', '=', '1:1', 'shortSyntheticFuture'],
  ['+C -P', '=', '1:1', 'longSyntheticFuture'],
  ['+C -C', '', '1:2', 'ratioCallSpread'],
  ['-C +C', '', '1:2', 'callRatioBackspread'],
  ['-P +P', '', '2:1', 'ratioPutSpread'],
  ['+P -P', '', '2:1', 'putRatioBackspread'],
  ['+C +P', '<', '1:1', 'guts'],
  ['-C -P', '<', '1:1', 'shortGuts'],
  ['+P +C', '<', '1:1', 'strangle'],
  ['-P -C', '<', '1:1', 'shortStrangle'],
  ['+C +P', '=', '2:1', 'strap'],
  ['+C +P', '=', '1:1', 'straddle'],
  ['-C -P', '=', '', 'shortStraddle'],
  ['+P +C', '=', '2:1', 'strip'],

  ['+C -C +C', '<<', '1:2:1', 'brokenWingCalls', 'upper'],
  ['-C +C -C', '<<', '1:2:1', 'inverseBrokenWingCalls', 'upper'],
  ['+C -C +C', '<<', '1:2:1', 'longCallButterfly'],
  ['-C +C -C', '<<', '1:2:1', 'shortCallButterfly'],
  ['+P -P +P', '<<', '1:2:1', 'brokenWingPuts', 'lower'],
  ['-P +P -P', '<<', '1:2:1', 'inverseBrokenWingPuts', 'lower'],
  ['+P -P +P', '<<', '1:2:1', 'longPutButterfly'],
  ['-P +P -P', '<<', '1:2:1', 'shortPutButterfly'],
  ['-C +C +C', '<<', '1:1:1', 'bearCallLadder'],
  ['+C -C -C', '<<', '1:1:1', 'bullCallLadder'],
  ['-P -P +P', '<<', '1:1:1', 'bearPutLadder'],
  ['+P +P -P', '<<', '1:1:1', 'bullPutLadder'],
  ['-P -C +C', '<<', '1:1:1', 'jadeLizard'],
  ['+P -P -C', '<<', '1:1:1', 'reverseJadeLizard'],

  ['+P -P -C +C', '<<<', '1:1:1:1', 'ironCondor'],
  ['-P +P +C -C', '<<<', '1:1:1:1', 'inverseIronCondor'],
  ['+C -C -C +C', '<<<', '1:1:1:1', 'longCallCondor'],
  ['-C +C +C -C', '<<<', '1:1:1:1', 'shortCallCondor'],
  ['+P -P -P +P', '<<<', '1:1:1:1', 'longPutCondor'],
  ['-P +P +P -P', '<<<', '1:1:1:1', 'shortPutCondor'],
  ['+P -C -P +C', '<=<', '1:1:1:1', 'ironButterfly'],
  ['-P +C +P -C', '<=<', '1:1:1:1', 'inverseIronButterfly'],
];

/** Two options of equal size beside the underlying that they are written against. */
const COVERED: readonly (readonly [legs: string, strikes: string, kind: StrategyKind])[] = [
  ['-P -C', '<', 'coveredShortStrangle'],
  ['-C -P', '=', 'coveredShortStraddle'],
  ['+P -C', '<', 'collar'],
];

export function matchLegs(legs: readonly PatternLeg[]): StrategyKind | undefined {
  const shape = describe(legs);
  return PATTERNS.find(
    ([sides, strikes, sizes, , widerWing]) =>
      sides === shape.sides &&
      (!strikes || strikes === shape.strikes) &&
      (!sizes || sizes === shape.sizes) &&
      (!widerWing || widerWing === shape.widerWing),
  )?.[3];
}

export function matchCoveredLegs(legs: readonly PatternLeg[]): StrategyKind | undefined {
  const shape = describe(legs);
  if (shape.sizes !== '1:1') return undefined;
  return COVERED.find(([sides, strikes]) => sides === shape.sides && strikes === shape.strikes)?.[2];
}

/** Any number of legs that are all the same. */
export function matchUniformLegs(legs: readonly PatternLeg[]): StrategyKind | undefined {
  const [first] = legs;
  if (!first || legs.some((leg) => leg.isCall !== first.isCall || leg.isLong !== first.isLong))
    return undefined;
  if (first.isLong) return first.isCall ? 'longCalls' : 'longPuts';
  return first.isCall ? 'shortCalls' : 'shortPuts';
}

/** Two legs of one type and opposite sides in two expirations. */
export function getCalendarKind(isCall: boolean, sameStrike: boolean, isFrontShort: boolean): StrategyKind {
  if (sameStrike) {
    if (isFrontShort) return isCall ? 'calendarCallSpread' : 'calendarPutSpread';
    return isCall ? 'reverseCalendarCallSpread' : 'reverseCalendarPutSpread';
  }
  if (isFrontShort) return isCall ? 'diagonalCallSpread' : 'diagonalPutSpread';
  return isCall ? 'reverseDiagonalCallSpread' : 'reverseDiagonalPutSpread';
}

function describe(legs: readonly PatternLeg[]) {
  const sides = legs.map((leg) => `${leg.isLong ? '+' : '-'}${leg.isCall ? 'C' : 'P'}`).join(' ');
  const gaps = legs.slice(1).map((leg, index) => leg.strike - legs[index]!.strike);
  const unit = legs.length > 0 ? gcd(legs.map((leg) => leg.size)) : 1;
  const [lower = 0, upper = 0] = gaps;
  return {
    sides,
    strikes: gaps.map((gap) => (gap === 0 ? '=' : '<')).join(''),
    sizes: legs.map((leg) => leg.size / unit).join(':'),
    widerWing: Math.abs(lower - upper) < SAME_WIDTH ? undefined : lower > upper ? 'lower' : 'upper',
  };
}
