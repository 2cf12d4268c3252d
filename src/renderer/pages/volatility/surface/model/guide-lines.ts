import { BufferAttribute, BufferGeometry, Line, LineDashedMaterial, type Vector3Tuple } from 'three';
import { Line2 } from 'three/addons/lines/Line2.js';
import { LineGeometry } from 'three/addons/lines/LineGeometry.js';
import { LineMaterial } from 'three/addons/lines/LineMaterial.js';
import type { SmoothVolGrid } from './smooth-grid';
import type { SurfaceDataset } from './surface-dataset';
import { appendSurfacePoint, mergeSortedUnique } from './surface-sampling';

const SURFACE_MARK_LINE_WIDTH_PX = 1.5;
/** Keeps a line on the surface from sinking into it. */
const SURFACE_MARK_LINE_LIFT = 0.016;

/** A straight dashed line from a point to an axis. */
export function createGuideLine(color: string): Line {
  const geometry = new BufferGeometry();
  geometry.setAttribute('position', new BufferAttribute(new Float32Array(6), 3));
  geometry.setAttribute('lineDistance', new BufferAttribute(new Float32Array(2), 1));
  const material = new LineDashedMaterial({
    color,
    dashSize: 0.04,
    gapSize: 0.03,
    transparent: true,
    opacity: 0.9,
  });
  const line = new Line(geometry, material);
  line.frustumCulled = false;
  return line;
}

export function updateGuideLine(line: Line, start: Vector3Tuple, end: Vector3Tuple): void {
  const position = line.geometry.getAttribute('position') as BufferAttribute;
  const distance = line.geometry.getAttribute('lineDistance') as BufferAttribute;
  position.set([...start, ...end]);
  distance.setX(1, Math.hypot(...end.map((value, index) => value - start[index]!)));
  position.needsUpdate = true;
  distance.needsUpdate = true;
}

/** A dashed line along the surface, equally wide at any distance. */
export function createSurfaceMarkLine(color: string): Line2 {
  const material = new LineMaterial({
    color,
    linewidth: SURFACE_MARK_LINE_WIDTH_PX,
    dashed: true,
    dashSize: 0.018,
    gapSize: 0.018,
    transparent: true,
    opacity: 0.95,
    depthWrite: false,
    polygonOffset: true,
    polygonOffsetFactor: -2,
    polygonOffsetUnits: -2,
  });
  const line = new Line2(new LineGeometry(), material);
  line.frustumCulled = false;
  line.renderOrder = 10;
  line.visible = false;
  return line;
}

export function updateSurfaceMarkLine(line: Line2, coords: number[]): void {
  line.visible = coords.length >= 6;
  if (!line.visible) return;
  // The points move to new memory: the old one is given back first.
  line.geometry.dispose();
  line.geometry.setPositions(coords);
  line.computeLineDistances();
}

/** The surface's curve through a point: along the strikes on its day, or along the days at its strike. */
export function buildMarkLineCoords(
  dataset: SurfaceDataset,
  grid: SmoothVolGrid,
  hoverStrike: number,
  hoverDays: number,
  along: 'strike' | 'days',
): number[] {
  const coords: number[] = [];
  const append = (strike: number, days: number) =>
    appendSurfacePoint(coords, dataset, grid, strike, days, SURFACE_MARK_LINE_LIFT);
  if (along === 'strike') {
    for (const strike of mergeSortedUnique(grid.strikes, hoverStrike)) append(strike, hoverDays);
  } else {
    for (const days of mergeSortedUnique(grid.days, hoverDays)) append(hoverStrike, days);
  }
  return coords;
}
