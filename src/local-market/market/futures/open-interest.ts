import type { DayNumber } from '../calendar/trading-days';
import { driftAt, hashOf, type Key } from '../random-stream';
import { type Underlying, yearsLeft } from './contracts';

/** A month that does not carry the trade keeps this share of what it would have. */
const MINOR_MONTH = 0.04;

interface Season {
  /** Years before the end at which a month is at its busiest. */
  peak: number;
  /** How sharply it rises and falls. */
  power: number;
  /** Far months never stand empty. */
  floor: number;
  /** Sum over the months listed at one time. */
  total: number;
}

function seasonOf({ product: { months } }: Underlying): Season {
  if (months.isQuarterly) return { peak: 0.07, power: 1, floor: 0.14, total: 2.1 };
  const count = months.main.length;
  const peak = 0.05 + 0.85 / count;
  return { peak, power: 3, floor: 0.02, total: 1.49 * peak * count + 0.1 };
}

/** How busy a month is in its life, 1 at its height. */
export function activityOf(underlying: Underlying, day: DayNumber): number {
  if (underlying.product.isFund) return 1;
  const { peak, power, floor } = seasonOf(underlying);
  const years = yearsLeft(underlying, day) + 1 / 365;
  const rise = (years / peak) ** power * Math.exp(power * (1 - years / peak));
  const ending = Math.min(1, years / (0.5 * peak));
  const isMain = underlying.product.months.main.includes(Number(underlying.exp.slice(4)));
  return (rise + floor * ending) * (isMain ? 1 : MINOR_MONTH);
}

/** What is known of a finished day. */
export interface DayInterest {
  previousInterest: number;
  interest: number;
  volume: number;
}

/**
 * Lots open when so many have been traded since the day began. Some positions are closed again before its end; no
 * trade moves the open interest by more than its lots.
 */
export function interestAfter({ previousInterest, interest, volume }: DayInterest, lots: number): number {
  if (volume === 0) return interest;
  const part = lots / volume;
  const change = interest - previousInterest;
  const passing = Math.min(0.05 * interest, volume - Math.abs(change)) * part * (1 - part);
  return Math.round(previousInterest + change * part + passing);
}

/** Lots open at the end of a day. */
export function openInterestAt(seed: Key, underlying: Underlying, day: DayNumber): number {
  const { product } = underlying;
  if (product.isFund || day < underlying.firstDay) return 0;
  const mood = 0.12 * driftAt(hashOf(seed, 'interest', product.code), day, 25);
  const own = hashOf(seed, 'interest', underlying.id);
  const noise = 0.05 * driftAt(own, day, 8) + 0.012 * driftAt(own + 1, day, 2);
  const share = activityOf(underlying, day) / seasonOf(underlying).total;
  return Math.round(product.openInterest * share * Math.exp(mood + noise));
}
