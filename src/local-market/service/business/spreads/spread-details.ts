import type { SpreadBandPoint, SpreadMinutePoint, SpreadSeasonPoint } from '@/http/spreads/spreads-contract';
import { figure } from '../../figures';
import type { MarketView } from '../../market-view';
import { dateText, zonedTime } from '../../times';
import { contractsOf, type SpreadFamily } from './spread-families';
import { quantile, SAME_PERIOD_DAYS, samplesOf, yearsOf } from './spread-history';
import { currentSpread, quoteTimes } from './spread-quote';

/** How far before the delivery month, and into it, the curves of the years reach. */
const SHOWN_DAYS = [-240, 20] as const;

/** A family in one year, as its address names it. */
export interface Detail {
  view: MarketView;
  family: SpreadFamily;
  year: number;
  query: URLSearchParams;
}

/** The present day is always among them, with all the days that it is compared with. */
function shownDays({ view, family, year }: Detail): readonly [number, number] {
  const today = currentSpread(view, family, year)?.relativeDay ?? 0;
  const [first, last] = SHOWN_DAYS;
  return [Math.min(first, today - SAME_PERIOD_DAYS), Math.max(last, today + SAME_PERIOD_DAYS)];
}

export const bandsOf = (detail: Detail): SpreadBandPoint[] => {
  const { view, family, year } = detail;
  const shown = shownDays(detail);
  const past = yearsOf(view, family)
    .filter((other) => other < year)
    .map((other) => samplesOf(view, family, other, shown));
  return samplesOf(view, family, year, shown).flatMap(({ day, relativeDay, spread }) => {
    const same = past
      .flat()
      .filter((sample) => Math.abs(sample.relativeDay - relativeDay) <= SAME_PERIOD_DAYS);
    if (same.length === 0) return [];
    const spreads = same.map((sample) => sample.spread);
    const closing = view.market.sessionsOn(day, family.first.product)?.segments.at(-1)?.end ?? view.at;
    const time = Math.min(closing, view.at);
    return [
      {
        relative_day: relativeDay,
        band: [quantile(spreads, 0.1), quantile(spreads, 0.9)],
        historical_median: quantile(spreads, 0.5),
        spread,
        trading_day: dateText(day),
        sample_ts: zonedTime(time),
        ...quoteTimes({ time }),
      },
    ];
  });
};

export function minutesOf({ view, family, year }: Detail): SpreadMinutePoint[] {
  const { market, at } = view;
  const contracts = contractsOf(market, family, year);
  const { product } = family.first;
  const day = market.tradingDayAt(at, product);
  const from = market.sessionsOn(day, product)?.segments[0]?.start ?? at;
  const [near, far] = (contracts ?? []).map((contract) =>
    market.underlyingBars(contract, 1, { from, to: at }, at).filter(({ tradingDay }) => tradingDay === day),
  );
  const farCloses = new Map(far?.map(({ time, close }) => [time, close]));
  return (near ?? []).flatMap(({ time, close }) => {
    const other = farCloses.get(time);
    if (other === undefined) return [];
    return [{ sample_ts: zonedTime(time), spread: figure(close - other), ...quoteTimes({ time }) }];
  });
}

export const seasonsOf = (detail: Detail): SpreadSeasonPoint[] => {
  const { view, family, year } = detail;
  const shown = shownDays(detail);
  return yearsOf(view, family).flatMap((other) =>
    samplesOf(view, family, other, shown).map(({ day, relativeDay, spread }) => ({
      year: other,
      selected: other === year,
      relative_day: relativeDay,
      spread,
      trading_day: dateText(day),
    })),
  );
};

/** The change since five samples ago. */
export function recentChange(detail: Detail) {
  const samples = samplesOf(detail.view, detail.family, detail.year, shownDays(detail));
  const [before, now] = [samples.at(-6), samples.at(-1)];
  return before && now
    ? { value: figure(now.spread - before.spread), from_date: dateText(before.day) }
    : null;
}
