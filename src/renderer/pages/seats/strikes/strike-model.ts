import type { OptionRight } from '@/shared-core/instruments/instrument-id';
import type { StrikePositionFutureItem, StrikePositionItem } from './strike-items';

/** How strong the colour of a month is, in per cent: it fades over four months, and anew over the next four. */
const SHADE_WEIGHTS = [100, 48, 22, 10, 72, 34, 16, 6] as const;

/** Puts stand to the left of calls. */
const RIGHT_ORDER: readonly OptionRight[] = ['P', 'C'];

export interface StrikeExpiry {
  /** As the items name it. */
  readonly exp: string;
  readonly expLabel: string;
  readonly shade: number;
  readonly hasOption: boolean;
  readonly hasFuture: boolean;
}

/** The bars of one month and side. */
export interface StrikeSeries {
  readonly key: string;
  readonly expLabel: string;
  readonly stackId: OptionRight | 'future';
  readonly shade: number;
}

interface FutureLots {
  readonly expLabel: string;
  readonly long: number;
  readonly short: number;
}

export interface StrikeRow {
  /** The strike, or "期货" for all futures. */
  readonly strikeLabel: string;
  /** The lots of each series that has any here. */
  readonly lots: ReadonlyMap<string, number>;
  /** Only in the row of the futures: both sides of every month. */
  readonly futureDetails?: readonly FutureLots[];
}

export interface StrikePositionModel {
  readonly expiries: readonly StrikeExpiry[];
  readonly series: readonly StrikeSeries[];
  readonly rows: readonly StrikeRow[];
}

const seriesKey = (side: StrikeSeries['stackId'], exp: string) => `${side}_${exp}`;

const formatStrikeLabel = (strike: number): string => String(Number(strike.toFixed(4)));

const ascending = <T extends string | number>(values: Iterable<T>): T[] =>
  [...new Set(values)].sort((a, b) => (a < b ? -1 : 1));

/** The account's options by strike, with their months one upon the other, and its futures beside them. */
export function buildStrikePositionModel(
  options: readonly StrikePositionItem[],
  futures: readonly StrikePositionFutureItem[],
): StrikePositionModel {
  const byStrike = new Map<number, Map<string, number>>();
  const optionKeys = new Set<string>();
  for (const { expiration, quantity, right, strike } of options) {
    const key = seriesKey(right, expiration);
    const lots = byStrike.get(strike) ?? new Map<string, number>();
    byStrike.set(strike, lots.set(key, (lots.get(key) ?? 0) + quantity));
    optionKeys.add(key);
  }

  const sides = new Map<string, { long: number; short: number }>();
  for (const { expiration: exp, quantity } of futures) {
    const { long, short } = sides.get(exp) ?? { long: 0, short: 0 };
    sides.set(exp, { long: long + Math.max(0, quantity), short: short + Math.max(0, -quantity) });
  }

  const optionMonths = options.map(({ expiration }) => expiration);
  const expiries = ascending([...optionMonths, ...sides.keys()]).map(
    (exp, index): StrikeExpiry => ({
      exp,
      expLabel: exp.slice(2),
      shade: SHADE_WEIGHTS[index % SHADE_WEIGHTS.length]!,
      hasOption: optionMonths.includes(exp),
      hasFuture: sides.has(exp),
    }),
  );

  const nets = new Map([...sides].map(([exp, { long, short }]) => [seriesKey('future', exp), long - short]));
  const seriesOf = (stackId: StrikeSeries['stackId'], isShown: (key: string) => boolean): StrikeSeries[] =>
    expiries
      .map(({ exp, expLabel, shade }) => ({
        key: seriesKey(stackId, exp),
        expLabel,
        stackId,
        // The futures of all months stand in one place of their own.
        shade: stackId === 'future' ? 100 : shade,
      }))
      .filter(({ key }) => isShown(key));
  const futureSeries = seriesOf('future', (key) => (nets.get(key) ?? 0) !== 0);

  const rows: StrikeRow[] = ascending(byStrike.keys()).map((strike) => ({
    strikeLabel: formatStrikeLabel(strike),
    lots: byStrike.get(strike)!,
  }));
  if (futureSeries.length > 0) {
    const futureDetails = expiries.flatMap(({ exp, expLabel }) => {
      const held = sides.get(exp);
      return held ? { expLabel, ...held } : [];
    });
    rows.push({ strikeLabel: '期货', lots: nets, futureDetails });
  }
  const optionSeries = RIGHT_ORDER.flatMap((right) => seriesOf(right, (key) => optionKeys.has(key)));
  return { expiries, series: [...optionSeries, ...futureSeries], rows };
}
