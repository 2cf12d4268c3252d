import type { PositionRankSeries } from '@/http/seats/seats-contract';
import { toFiniteNumber } from '@/shared-core/format/numbers';

export interface SeatRow {
  readonly broker: string;
  /** Lots that are held, and what came and went since the day before. */
  readonly current: number;
  readonly increase: number;
  readonly decrease: number;
  readonly change: number | null;
  readonly total: number;
}

/** The largest first. */
export const buildRows = ({ brokers, current, increase, decrease, change }: PositionRankSeries): SeatRow[] =>
  brokers
    .map((broker, index) => {
      const lots = toFiniteNumber(current[index]);
      const added = toFiniteNumber(increase[index]);
      return {
        broker,
        current: lots,
        increase: added,
        decrease: toFiniteNumber(decrease[index]),
        change: change[index] ?? null,
        total: lots + added,
      };
    })
    .reverse();

const TARGET_TICK_COUNT = 5;

const longestOf = (rows: readonly SeatRow[]) => Math.max(0, ...rows.map(({ total }) => total));

/** From one mark of the axis to the next. */
export function computeStep(rows: readonly SeatRow[]): number {
  const maxTotal = longestOf(rows);
  if (maxTotal === 0) return 1;
  const rawStep = maxTotal / TARGET_TICK_COUNT;
  const magnitude = 10 ** Math.floor(Math.log10(rawStep));
  const fraction = rawStep / magnitude;
  const niceFraction = fraction < 1.5 ? 1 : fraction < 3 ? 2 : fraction < 7 ? 5 : 10;
  return niceFraction * magnitude;
}

/** A round end of the axis, a little beyond the longest bar. */
export function computeMaxScale(rows: readonly SeatRow[]): number {
  const step = computeStep(rows);
  return Math.max(1, Math.ceil(longestOf(rows) / step)) * step;
}

export const formatChange = (change: number | null): string =>
  change === null ? '—' : change > 0 ? `+${change}` : String(change);
