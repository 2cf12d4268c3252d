import type { GexStrikeRow } from '@/http/gamma/gamma-contract';
import { clamp } from '@/shared-core/format/numbers';
import { gexBnToYiYuan } from '../records/gex-values';

/*
 * Calls and puts of a month as bars beside the chart, each strike level with its price. The colour of a bar names its
 * leg, its side the sign.
 */

export type OptionRight = 'C' | 'P';

/** Where the bars have room: from the chart's top, in its pixels. */
export interface LadderArea {
  width: number;
  top: number;
  /** Below it the panel has its own axis, level with the chart's times. */
  bottom: number;
  axisHeight: number;
}

export interface LadderBar {
  right: OptionRight;
  bn: number;
  /** Its share of the largest one. */
  intensity: number;
  middle: number;
  /** From the zero axis outwards; negative to the left. */
  length: number;
}

export interface LadderStrike {
  row: GexStrikeRow;
  y: number;
  bars: LadderBar[];
}

export interface LadderScene {
  area: LadderArea;
  zeroX: number;
  pxPerBn: number;
  /** The largest exposure, in billions. */
  peak: number;
  barHeight: number;
  strikes: LadderStrike[];
}

/** Room beside the longest bar: for the edge, for a figure with one digit before the point, for each further digit. */
const [EDGE, FIGURE, DIGIT] = [4, 34, 6];
const EDGE_MARGIN = 4;
const LEAST_LENGTH = 0.5;
const HIT_PAD = 3;
export const ZERO_GAP = 1;

export const frameMaxAbsBn = (rows: readonly GexStrikeRow[]): number =>
  rows.reduce(
    (peak, row) => Math.max(peak, Math.abs(row.call_gamma_bn) || 0, Math.abs(row.put_gamma_bn) || 0),
    0,
  );

/** `peak` may be larger than all rows: while there are strikes, their scale never shrinks. */
export function layoutLadder(
  rows: readonly GexStrikeRow[],
  peak: number,
  area: LadderArea,
  yOf: (price: number) => number | undefined,
): LadderScene {
  const { width, top, bottom } = area;
  const zeroX = width / 2;
  const digits = Math.trunc(gexBnToYiYuan(peak)).toString().length;
  const longest = zeroX - EDGE - FIGURE - (digits - 1) * DIGIT;
  const pxPerBn = peak > 0 ? Math.max(1, longest) / peak : 0;
  const placed = rows
    .flatMap((row) => {
      const y = yOf(row.k);
      return y === undefined ? [] : [{ row, y }];
    })
    .sort((one, other) => one.y - other.y);
  const distances = placed.slice(1).map(({ y }, index) => y - placed[index]!.y);
  const barHeight = clamp(0.36 * Math.min(...distances, 25), 3, 9);
  const barOf = (right: OptionRight, bn: number, y: number): LadderBar => ({
    right,
    bn,
    intensity: peak > 0 ? Math.min(1, Math.abs(bn) / peak) : 0,
    middle: y + ((right === 'C' ? -1 : 1) * (barHeight + 1)) / 2,
    length: bn * pxPerBn,
  });
  const strikes = placed
    .filter(({ y }) => y >= top + EDGE_MARGIN && y <= bottom - EDGE_MARGIN)
    .map(({ row, y }) => ({
      row,
      y,
      bars: [barOf('C', row.call_gamma_bn, y), barOf('P', row.put_gamma_bn, y)].filter(
        ({ length }) => Math.abs(length) > LEAST_LENGTH,
      ),
    }));
  return { area, zeroX, pxPerBn, peak, barHeight, strikes };
}

/** The strike level with a place; of two that are equally near the later one. */
export function nearestStrikeHover(
  { area, barHeight, strikes }: LadderScene,
  y: number,
): LadderStrike | undefined {
  if (y < area.top || y > area.bottom) return undefined;
  let reach = barHeight / 2 + HIT_PAD;
  let nearest: LadderStrike | undefined;
  for (const strike of strikes) {
    const distance = Math.abs(strike.y - y);
    if (distance > reach) continue;
    [nearest, reach] = [strike, distance];
  }
  return nearest;
}

/** The option whose bar is on the pointer's side of the zero axis, however long it is. */
export function strikeLegAt(scene: LadderScene, { x, y }: { x: number; y: number }): OptionRight | undefined {
  const strike = nearestStrikeHover(scene, y);
  const onSide = strike?.bars.filter(({ length }) => length > 0 === x >= scene.zeroX) ?? [];
  if (onSide.length === 2) return strike && y < strike.y ? 'C' : 'P';
  return onSide[0]?.right;
}
