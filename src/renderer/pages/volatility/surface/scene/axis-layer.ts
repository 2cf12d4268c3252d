/*
 * Builds the axis lines, their titles and their tick texts as one group. Strikes and days are
 * thinned in two passes, first evenly by their place in the list and then by their distance in the
 * scene, since neighbours in a list may stand close together on the axis. Volatilities are not
 * picked from data but spread evenly over the range, and the walls of the grid take the same
 * ticks, so that lines and texts stand at one height.
 */
import { BufferGeometry, Float32BufferAttribute, Group, LineBasicMaterial, LineSegments } from 'three';
import { formatNumber } from '@/shared-core/format/numbers';
import type { SurfaceDataset } from '../model/surface-dataset';
import { OI_AXIS_X, SURFACE_LAYOUT, VOL_AXIS_TOP, VOL_AXIS_X } from '../model/surface-mappings';
import { createAxisLabel, createTickLabel } from './labels';
import type { SceneStyles } from './scene-styles';

const MOST_STRIKES = 5;
const MOST_DAYS = 4;
/** Whole numbers would stand beside the wrong lines. */
const SMALL_VOL_RANGE = 20;
/**
 * In units of the scene: a floor axis runs from -1 to 1, so this is a fifth of its length.
 */
const LEAST_GAP = 0.4;
/**
 * Shares of the way from the lowest to the highest volatility: from 20 to 28 they give 20, 22, 24,
 * 26 and 28.
 */
const VOL_TICKS = [0, 0.25, 0.5, 0.75, 1];

/** Evenly spread over a list, both ends included. */
export function buildSampleIndexes(length: number, maxCount: number): number[] {
  if (length <= maxCount) return Array.from({ length: Math.max(length, 0) }, (_, index) => index);
  // Seven values and five places make steps of 1.5, which round to 0, 2, 3, 5 and 6. The divisor
  // needs a `maxCount` of at least 2.
  const picked = Array.from({ length: maxCount }, (_, index) =>
    Math.round((index * (length - 1)) / (maxCount - 1)),
  );
  return [...new Set(picked)];
}

/** Leaves out values whose texts would run into each other. The first and the last stay. */
function leaveRoom(values: readonly number[], toPlace: (value: number) => number): number[] {
  const kept = values.slice(0, 1);
  // Needs a list that is not empty, and places that rise along it, as the gaps below are taken
  // without their sign.
  const last = toPlace(values.at(-1)!);
  for (const value of values.slice(1, -1)) {
    const place = toPlace(value);
    // Measured from the last value kept, not from the neighbour. Of places -1, -0.8, -0.5, 0.7 and
    // 1, the second is too near the first and the fourth too near the end, so -1, -0.5 and 1 stay.
    if (place - toPlace(kept.at(-1)!) >= LEAST_GAP && last - place >= LEAST_GAP) kept.push(value);
  }
  return [...kept, ...values.slice(-1)];
}

/** The volatilities written on their axis; none while all are the same. */
export const volTicks = ({ domain: { minVol, maxVol } }: SurfaceDataset): number[] =>
  minVol === maxVol ? [] : VOL_TICKS.map((share) => minVol + share * (maxVol - minVol));

export function createAxisLayer(dataset: SurfaceDataset, styles: SceneStyles): Group {
  const { palette, oiAxisColor, axisTitleTextStyle, volAxisTextStyle } = styles;
  const { oiAxisMaxHeight } = SURFACE_LAYOUT;
  const { strikes, days, domain, mappings } = dataset;
  const sampled = (values: readonly number[], most: number, toPlace: (value: number) => number) =>
    values.length < 2
      ? []
      : leaveRoom(
          buildSampleIndexes(values.length, most).map((index) => values[index]!),
          toPlace,
        );
  // Ticks lie a quarter of the range apart: from 20 to 30 that is 2.5, and 22.5 needs its decimal.
  const volDecimals = domain.maxVol - domain.minVol < SMALL_VOL_RANGE ? 1 : 0;
  return new Group().add(
    createLine(palette.axisLine, [-1, 0, -1, 1, 0, -1, -1, 0, -1, -1, 0, 1]),
    createLine(palette.volAxisLine, [VOL_AXIS_X, 0, -1, VOL_AXIS_X, VOL_AXIS_TOP, -1]),
    createLine(oiAxisColor, [OI_AXIS_X, 0, -1, OI_AXIS_X, oiAxisMaxHeight, -1]),
    createAxisLabel('行权价', [0, -0.1, -1.45], axisTitleTextStyle),
    createAxisLabel('期限', [-1.45, -0.1, 0], axisTitleTextStyle),
    createAxisLabel('隐波', [VOL_AXIS_X, VOL_AXIS_TOP + 0.07, -1], volAxisTextStyle),
    createTickLabel('昨持仓', [OI_AXIS_X - 0.22, oiAxisMaxHeight, -1.12], axisTitleTextStyle),
    ...sampled(strikes, MOST_STRIKES, mappings.strikeToX).map((strike) =>
      createTickLabel(String(strike), [mappings.strikeToX(strike), -0.1, -1.22], axisTitleTextStyle),
    ),
    ...sampled(days, MOST_DAYS, mappings.daysToZ).map((day) =>
      createTickLabel(`${day}天`, [-1.22, -0.1, mappings.daysToZ(day)], axisTitleTextStyle),
    ),
    ...volTicks(dataset).map((vol) =>
      createTickLabel(
        `${formatNumber(vol, volDecimals)}%`,
        [1.38, mappings.volToY(vol), -1.13],
        volAxisTextStyle,
      ),
    ),
  );
}

/**
 * Each line takes two points of three numbers, so a corner where two lines meet is given twice.
 */
const createLine = (color: string, points: number[]) =>
  new LineSegments(
    new BufferGeometry().setAttribute('position', new Float32BufferAttribute(points, 3)),
    new LineBasicMaterial({ color }),
  );
