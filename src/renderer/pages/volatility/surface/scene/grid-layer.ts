/*
 * Draws the floor grid and two upright walls at the far ends of x and z. The walls take their
 * heights from the ticks of the volatility axis, mapped as the surface is, and fall back to even
 * heights when there are none. Both share the theme's minor line colour, with the walls fainter
 * than the floor.
 */
import {
  BufferGeometry,
  Float32BufferAttribute,
  GridHelper,
  Group,
  LineBasicMaterial,
  LineSegments,
} from 'three';
import type { SurfaceDataset } from '../model/surface-dataset';
import { VOL_AXIS_TOP } from '../model/surface-mappings';
import { volTicks } from './axis-layer';
import { mixColors, type SceneStyles } from './scene-styles';

const DIVISIONS = 10;
const GRID_OPACITY = { dark: 0.46, light: 1 };
const WALL_SHARE = 0.72;

/** The floor, and the two walls behind the surface. */
export function createGridLayer(dataset: SurfaceDataset, { isDark, palette }: SceneStyles): Group {
  const mainColor = isDark ? palette.gridMain : mixColors(palette.gridMain, palette.axisLine, 0.65);
  const subColor = isDark ? palette.gridSub : mixColors(palette.gridSub, mainColor, 0.4);
  const opacity = GRID_OPACITY[isDark ? 'dark' : 'light'];
  // Two units wide around the origin, so it spans -1 to 1 like the axes.
  const floor = new GridHelper(2, DIVISIONS, mainColor, subColor);
  Object.assign(floor.material, { transparent: true, opacity });
  return new Group().add(floor, createCoordinateWalls(dataset, subColor, opacity * WALL_SHARE));
}

/** Lines at the heights of the volatilities on the axis. */
function createCoordinateWalls(dataset: SurfaceDataset, color: string, opacity: number): LineSegments {
  const ticks = volTicks(dataset).map(dataset.mappings.volToY);
  // Ticks are missing when all volatilities are the same; the walls then keep four lines at even
  // heights.
  const heights = [
    0,
    ...(ticks.length > 0 ? ticks : [0.25, 0.5, 0.75, 1].map((share) => share * VOL_AXIS_TOP)),
  ];
  // Eleven places 0.2 apart, both ends included, so the upright lines meet those of the floor.
  const across = Array.from({ length: DIVISIONS + 1 }, (_, index) => -1 + (2 * index) / DIVISIONS);
  const lines = [
    ...heights.flatMap((y) => [-1, y, 1, 1, y, 1, 1, y, -1, 1, y, 1]),
    ...across.flatMap((at) => [at, 0, 1, at, VOL_AXIS_TOP, 1, 1, 0, at, 1, VOL_AXIS_TOP, at]),
  ];
  // Without depth writing, these see-through lines do not hide what is drawn behind them later.
  return new LineSegments(
    new BufferGeometry().setAttribute('position', new Float32BufferAttribute(lines, 3)),
    new LineBasicMaterial({ color, transparent: true, opacity, depthWrite: false }),
  );
}
