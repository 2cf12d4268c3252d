/*
 * Builds the fixed frame around the volatility surface: floor edges, two upright axes, their
 * titles and the tick labels. Strikes and expiries are thinned to a few evenly spread values,
 * while volatility ticks divide the dataset's range into quarters. Values reach the scene through
 * the dataset's own mappings. Everything ends up in one group, which the caller has to add to a
 * scene.
 */
import { BufferGeometry, Float32BufferAttribute, Group, LineBasicMaterial, LineSegments } from 'three';
import { formatNumber } from '@/shared-core/format/numbers';
import { createAxisLabel, createTickLabel } from './labels';
import type { SceneStyles } from './scene-styles';
import type { SurfaceDataset } from './surface-dataset';
import { OI_AXIS_X, SURFACE_LAYOUT, VOL_AXIS_TOP, VOL_AXIS_X } from './surface-mappings';

const MOST_STRIKES = 5;
const MOST_DAYS = 4;
const VOL_TICKS = [0, 0.25, 0.5, 0.75, 1];

/** Evenly spread over a list, both ends included. */
export function buildSampleIndexes(length: number, maxCount: number): number[] {
  // A short list is taken whole; a length of zero or less gives no indexes.
  if (length <= maxCount) return Array.from({ length: Math.max(length, 0) }, (_, index) => index);
  // Twelve values and a maximum of 5 give 0, 2.75, 5.5, 8.25 and 11, rounded to 0, 3, 6, 8 and 11.
  // The maximum must be at least 2, since it is divided by one less.
  const picked = Array.from({ length: maxCount }, (_, index) =>
    Math.round((index * (length - 1)) / (maxCount - 1)),
  );
  return [...new Set(picked)];
}

/** The volatilities written on their axis; none while all are the same. */
export const volTicks = ({ domain: { minVol, maxVol } }: SurfaceDataset): number[] =>
  minVol === maxVol ? [] : VOL_TICKS.map((share) => minVol + share * (maxVol - minVol));

export function createAxisLayer(dataset: SurfaceDataset, styles: SceneStyles): Group {
  const { palette, oiAxisColor, axisTitleTextStyle, volAxisTextStyle } = styles;
  const { volAxisBaseHeight, volAxisHeight, oiAxisMaxHeight } = SURFACE_LAYOUT;
  const { strikes, days, mappings } = dataset;
  // A list with a single value gets no tick at all, only the axis and its title.
  const sampled = (values: readonly number[], most: number) =>
    values.length < 2 ? [] : buildSampleIndexes(values.length, most).map((index) => values[index]!);
  return new Group().add(
    createLine(palette.axisLine, [-1, 0, -1, 1, 0, -1, -1, 0, -1, -1, 0, 1]),
    createLine(palette.volAxisLine, [VOL_AXIS_X, 0, -1, VOL_AXIS_X, VOL_AXIS_TOP, -1]),
    createLine(oiAxisColor, [OI_AXIS_X, 0, -1, OI_AXIS_X, oiAxisMaxHeight, -1]),
    createAxisLabel('行权价', [0, -0.1, -1.45], axisTitleTextStyle, 0.13),
    createAxisLabel('期限', [-1.45, -0.1, 0], axisTitleTextStyle),
    createAxisLabel('隐波', [1.28, volAxisBaseHeight + volAxisHeight * 0.56, -1.2], volAxisTextStyle),
    createAxisLabel('昨持仓', [-1.32, oiAxisMaxHeight * 0.65, -1.2], { fillColor: oiAxisColor }),
    ...sampled(strikes, MOST_STRIKES).map((strike) =>
      createTickLabel(String(strike), [mappings.strikeToX(strike), -0.1, -1.22], axisTitleTextStyle),
    ),
    ...sampled(days, MOST_DAYS).map((day) =>
      createTickLabel(`${day}天`, [-1.22, -0.1, mappings.daysToZ(day)], axisTitleTextStyle),
    ),
    ...volTicks(dataset).map((vol) =>
      createTickLabel(`${formatNumber(vol, 0)}%`, [1.38, mappings.volToY(vol), -1.13], volAxisTextStyle),
    ),
  );
}

/**
 * Each six numbers are one separate stroke from point to point, so a corner shared by two strokes
 * must be listed twice.
 */
const createLine = (color: string, points: number[]) =>
  new LineSegments(
    new BufferGeometry().setAttribute('position', new Float32BufferAttribute(points, 3)),
    new LineBasicMaterial({ color }),
  );
