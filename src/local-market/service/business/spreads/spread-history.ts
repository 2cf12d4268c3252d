import type { SpreadReference } from '@/http/spreads/spreads-contract';
import { addDays, DAY_MS, dayCode, parseDay, shanghaiTime, wallClock } from '@/shared-core/clock';
import { dayOfCode } from '../../../market/calendar/trading-days';
import { isListed } from '../../../market/futures/contracts';
import { figure, sumOf } from '../../figures';
import type { MarketView } from '../../market-view';
import { type CalendarFamily, contractsOf, type SpreadFamily } from './spread-families';

export interface SpreadSample {
  /** YYYYMMDD */
  day: string;
  /** Days since the first one of the delivery month; negative before it. */
  relativeDay: number;
  spread: number;
}

const FIRST_YEAR = 2019;
/** Products that have not been listed for long. */
const LISTED_SINCE: Readonly<Record<string, number>> = { PS: 2025, LC: 2025 };

const firstYearOf = ({ first, second }: SpreadFamily): number =>
  Math.max(...[first, second].map(({ product }) => LISTED_SINCE[product.code] ?? FIRST_YEAR));
/** Days this far apart count as the same time of the year. */
export const SAME_PERIOD_DAYS = 7;
const FEWEST_YEARS = 3;
export const RECENT_YEARS = 5;

const deliveryStart = ({ first }: SpreadFamily, year: number) => shanghaiTime(year, first.month, 1);

/** The closing spreads of a year, between two days counted from the delivery month. */
export function samplesOf(
  { market, at }: MarketView,
  family: SpreadFamily,
  year: number,
  [fromDay, toDay]: readonly [number, number],
): SpreadSample[] {
  const contracts = contractsOf(market, family, year);
  if (!contracts) return [];
  const start = deliveryStart(family, year);
  const span = { from: addDays(start, fromDay), to: addDays(start, toDay) };
  const [near, far] = contracts.map((contract) => market.underlyingBars(contract, '1D', span, at));
  const farCloses = new Map(far?.map(({ tradingDay, close }) => [tradingDay, close]));
  return (near ?? []).flatMap(({ tradingDay, close }) => {
    const other = farCloses.get(tradingDay);
    if (other === undefined) return [];
    const relativeDay = Math.round(((parseDay(tradingDay) ?? 0) - start) / DAY_MS);
    return [{ day: tradingDay, relativeDay, spread: figure(close - other) }];
  });
}

/** The year whose contracts trade now, or will be the next to do so. */
export function currentYear({ market, at }: MarketView, family: SpreadFamily): number {
  const year = wallClock(at).year;
  const listed = market.underlyings(family.first.product, at).map(({ id }) => id);
  const isListed = (candidate: number) => {
    const [near] = contractsOf(market, family, candidate) ?? [];
    return near !== undefined && listed.includes(near.id);
  };
  return [year, year + 1].find(isListed) ?? year;
}

/** The year that a family's row tells of: what is history alone ended with the last one. */
export const shownYear = (view: MarketView, family: CalendarFamily): number =>
  currentYear(view, family) - Number(family.tier === 'historical_only');

export const yearsOf = (view: MarketView, family: SpreadFamily): number[] => {
  const last = currentYear(view, family);
  return Array.from({ length: last - firstYearOf(family) + 1 }, (_, i) => last - i);
};

/** The closing spreads of a year around one of its days, as long as both contracts traded. */
function spreadsAround({ market }: MarketView, family: SpreadFamily, year: number, relativeDay: number) {
  const [near, far] = contractsOf(market, family, year) ?? [];
  const middle = addDays(deliveryStart(family, year), relativeDay);
  const spreads: number[] = [];
  for (let distance = -SAME_PERIOD_DAYS; near && far && distance <= SAME_PERIOD_DAYS; distance++) {
    const day = dayCode(addDays(middle, distance));
    const number = dayOfCode(day);
    if (number === undefined || !isListed(near, number) || !isListed(far, number)) continue;
    const [first, second] = [market.closeOn(near, day), market.closeOn(far, day)];
    if (first !== undefined && second !== undefined) spreads.push(figure(first - second));
  }
  return spreads;
}

/** The share of earlier years' spreads at that time of the year that lie below; every year weighs the same. */
export function positionOf(
  view: MarketView,
  family: SpreadFamily,
  year: number,
  { relativeDay, spread }: Pick<SpreadSample, 'relativeDay' | 'spread'>,
  mostYears = Number.POSITIVE_INFINITY,
): SpreadReference {
  const earlier = Array.from(
    { length: Math.max(0, Math.min(mostYears, year - firstYearOf(family))) },
    (_, i) => year - 1 - i,
  );
  const years = earlier
    .map((past) => spreadsAround(view, family, past, relativeDay))
    .filter(({ length }) => length > 0);
  const shares = years.map((spreads) => spreads.filter((past) => past < spread).length / spreads.length);
  return {
    percentile:
      years.length < FEWEST_YEARS ? null : figure((100 * sumOf(shares, (share) => share)) / years.length),
    n_years: years.length,
    n_days: sumOf(years, ({ length }) => length),
  };
}

/** A value below which that share of the others lies. */
export function quantile(values: readonly number[], share: number): number {
  const sorted = [...values].sort((a, b) => a - b);
  const position = share * (sorted.length - 1);
  const [low, high] = [sorted[Math.floor(position)] ?? 0, sorted[Math.ceil(position)] ?? 0];
  return figure(low + (high - low) * (position % 1));
}
