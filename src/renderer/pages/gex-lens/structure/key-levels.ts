/*
 * Works out the figures shown beside the chart: key levels, net exposure with its call and put
 * legs, how fresh they are, and what is needed to express them as futures lots. Levels come from
 * one month, while net and legs come from all months with gamma once that sum is known. A replayed
 * frame yields the same shape with its legs left null. The display step then chooses between the
 * present figures and a value pointed at in the day's curve.
 */
import type { GexLiveStructure, GexReplayFrame } from '@/http/gamma/gamma-contract';
import { SECOND_MS } from '@/shared-core/clock';
import { isFiniteNumber } from '@/shared-core/format/numbers';
import { type GexLegs, positiveSpot, sumLegGex } from '../records/gex-values';
import {
  type GexLevels,
  levelsOf,
  pickExpiryBucket,
  resolveExpiryEntry,
  zonedInstant,
} from './live-structure';

export interface GexKeyLevels extends GexLevels, GexLegs {
  netGexBn: number | null;
  /** Net value and legs are those of all months together. */
  isSummed: boolean;
}

export interface GexSummedNet extends GexLegs {
  netGexBn: number | null;
  monthCount: number;
}

export function selectSummedNetGex(live: GexLiveStructure): GexSummedNet {
  const months = live.expiries.filter(({ has_gamma }) => has_gamma);
  // Months without a known net are left out of the sum rather than counted as 0. With none known
  // the sum is null, which callers must tell from a true 0.
  const nets = months.map(({ agg }) => agg?.net_gex_bn).filter(isFiniteNumber);
  return {
    netGexBn: nets.length === 0 ? null : nets.reduce((sum, net) => sum + net, 0),
    ...sumLegGex(months.flatMap(({ code }) => pickExpiryBucket(live.strikes, code))),
    monthCount: months.length,
  };
}

/** `allMonths`: the structure of all months, once it has come. */
export function selectKeyLevelsFromLive(
  live: GexLiveStructure,
  expiry: string,
  allMonths: GexLiveStructure | null,
): GexKeyLevels | null {
  // The levels belong to the chosen month, so without its entry there is nothing to show, even if
  // the sum over all months is known.
  const levels = resolveExpiryEntry(live.expiries, expiry)?.agg;
  if (!levels) return null;
  const summed = allMonths && selectSummedNetGex(allMonths);
  // Net and legs switch together, so the legs on show cover the same months as the net. A sum of 0
  // is a known value and passes this test.
  if (summed?.netGexBn != null) {
    const { callGexBn, putGexBn, netGexBn } = summed;
    return { ...levelsOf(levels), netGexBn, callGexBn, putGexBn, isSummed: true };
  }
  const legs = sumLegGex(pickExpiryBucket(live.strikes, expiry));
  return { ...levelsOf(levels), netGexBn: levels.net_gex_bn ?? null, ...legs, isSummed: false };
}

/** A frame doesn't tell its legs. */
export const selectKeyLevelsFromFrame = (frame: GexReplayFrame): GexKeyLevels => ({
  ...levelsOf(frame),
  netGexBn: frame.net_gex_bn ?? null,
  callGexBn: null,
  putGexBn: null,
  isSummed: false,
});

/** How far the figures can be relied on. */
export interface GexConfidence {
  label: string;
  note: string;
  tone: 'good' | 'warn' | 'muted';
}

/** In seconds. */
const [FUTURE, WRITTEN, CURRENT, GOOD] = [-5, 120, 300, 60];

/**
 * The order of the checks matters: a time in the future is reported whatever the market does, and
 * a closed market or a day's end is named before freshness can call the snapshot late.
 */
function judgeAge(live: GexLiveStructure, now: number): Omit<GexConfidence, 'note'> {
  const unknown = { label: '时效未知', tone: 'muted' } as const;
  const writtenAt = zonedInstant(live.updated_at);
  if (writtenAt === null) return unknown;
  const age = (now - writtenAt) / SECOND_MS;
  if (age < FUTURE) return { label: '快照时点异常', tone: 'warn' };
  const { market_state: market, freshness_sec: freshness } = live;
  if (market === 'closed') return { label: '休市 / 最近快照', tone: 'muted' };
  if (market === 'eod') return { label: '日终快照', tone: 'muted' };
  if (market !== 'open' || !isFiniteNumber(freshness) || freshness < 0) return unknown;
  // The data's age now is its age when written plus the time since. A slightly fast server clock
  // gives a negative age, which must not make the data look fresher. Written 11 seconds ago with a
  // freshness of 290, it is 301 seconds old and late.
  const current = freshness + Math.max(0, age);
  if (age > WRITTEN || current > CURRENT) return { label: '已延迟', tone: 'warn' };
  return current <= GOOD ? { label: '数据良好', tone: 'good' } : { label: '稍有延迟', tone: 'warn' };
}

export function selectKeyLevelsConfidence(live: GexLiveStructure, now: number): GexConfidence {
  const { strike_window: covered, updated_at: writtenAt } = live;
  // Parts that are missing or empty drop out, so no separator is left hanging.
  const note = [covered?.near_spot && `近现价 ${covered.near_spot} 档`, writtenAt]
    .filter(Boolean)
    .join(' · ');
  return { ...judgeAge(live, now), note };
}

/** What turns exposure into lots of a future. Funds have none. */
export interface GexHedge {
  spot: number;
  underlying: string;
  mult: number;
}

export function selectKeyLevelsHedge(live: GexLiveStructure, headerPrice: number | null): GexHedge | null {
  const { hedge_underlying: underlying, hedge_mult: mult } = live;
  // The header's price goes first; if it is null or not positive, the structure's own price steps
  // in.
  const spot = positiveSpot(headerPrice) ?? positiveSpot(live.spot);
  return underlying && mult && mult > 0 && spot !== null ? { spot, underlying, mult } : null;
}

interface NetGexDisplay extends Pick<GexKeyLevels, 'netGexBn' | 'callGexBn' | 'putGexBn' | 'isSummed'> {
  hedge: GexHedge | null;
}

/** The present value with all that belongs to it, or one of the day that is pointed at, which stands alone. */
export function selectNetGexDisplay(
  { netGexBn, callGexBn, putGexBn, isSummed }: GexKeyLevels,
  hedge: GexHedge | null,
  hovered: Pick<GexKeyLevels, 'netGexBn' | 'isSummed'> | undefined,
): NetGexDisplay {
  if (!hovered) return { netGexBn, callGexBn, putGexBn, isSummed, hedge };
  // Legs and hedge describe the present moment, so they are cleared and not paired with a value
  // from another time.
  return { ...hovered, callGexBn: null, putGexBn: null, hedge: null };
}
