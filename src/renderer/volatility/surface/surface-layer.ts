/*
 * Turns the smoothed volatility grid into a coloured mesh and lays thin lines over it at the
 * dataset's own strikes and expiries. Mesh and lines use the same dataset and grid, so both have
 * to be rebuilt together when either changes. The mesh is also returned by itself, apart from the
 * group that holds both.
 */
import {
  BufferGeometry,
  DoubleSide,
  Float32BufferAttribute,
  Group,
  LineBasicMaterial,
  LineSegments,
  Mesh,
  MeshLambertMaterial,
} from 'three';
import type { SceneStyles } from './scene-styles';
import type { SmoothVolGrid } from './smooth-grid';
import type { SurfaceDataset } from './surface-dataset';
import type { SurfaceModel } from './surface-model';
import { appendSurfacePoint } from './surface-sampling';
import { appendVolColor, type LinearColor } from './vol-colors';

const WIRE_OPACITY = 0.2;

/**
 * `mesh` is undefined when there is no smooth grid; the group is then empty but can still be added
 * to a scene.
 */
export interface SurfaceLayer {
  readonly group: Group;
  readonly mesh: Mesh | undefined;
}

/** The coloured surface, with lines where the market has expiries and strikes. */
export function createSurfaceLayer({ dataset, smoothGrid }: SurfaceModel, styles: SceneStyles): SurfaceLayer {
  const group = new Group();
  if (!smoothGrid) return { group, mesh: undefined };
  // The colours come from the vertices, not from the material. Both sides are drawn, as the camera
  // may look at the surface from below.
  const mesh = new Mesh(
    buildSurfaceGeometry(dataset, smoothGrid, styles.volatilityStops),
    new MeshLambertMaterial({ vertexColors: true, side: DoubleSide }),
  );
  const wires = new LineSegments(
    buildStructuralWireframeGeometry(dataset, smoothGrid),
    new LineBasicMaterial({ color: styles.wireColor, transparent: true, opacity: WIRE_OPACITY }),
  );
  group.add(mesh, wires);
  return { group, mesh };
}

/** Cuts every cell of the grid into the two triangles on which `sampleSmoothVol` reads volatilities. */
function buildSurfaceGeometry(
  { colorDomain, mappings }: SurfaceDataset,
  { strikes, days, vols, columnCount }: SmoothVolGrid,
  stops: readonly LinearColor[],
): BufferGeometry {
  const positions: number[] = [];
  const colors: number[] = [];
  const triangles: number[] = [];
  // The mapping is passed on bare, so it must work without `this` and ignore the index that `map`
  // adds.
  const xs = strikes.map(mappings.strikeToX);
  days.forEach((day, row) => {
    const z = mappings.daysToZ(day);
    xs.forEach((x, column) => {
      // Volatilities lie row by row, one row for each expiry. With 4 columns, row 1 and column 2
      // give index 6, and the point below it is 10. The cell becomes the triangles 6, 7, 10 and 7,
      // 11, 10.
      const at = row * columnCount + column;
      const vol = vols[at]!;
      positions.push(x, mappings.volToY(vol), z);
      appendVolColor(colors, stops, vol, colorDomain);
      // Points of the last row and column have a position and a colour but start no cell, as they
      // lack a neighbour.
      if (row === days.length - 1 || column === columnCount - 1) return;
      const below = at + columnCount;
      triangles.push(at, at + 1, below, at + 1, below + 1, below);
    });
  });
  const geometry = new BufferGeometry();
  geometry.setAttribute('position', new Float32BufferAttribute(positions, 3));
  geometry.setAttribute('color', new Float32BufferAttribute(colors, 3));
  geometry.setIndex(triangles);
  // The lit material needs normals, and these are computed from positions and index, so both must
  // be set before.
  geometry.computeVertexNormals();
  return geometry;
}

/**
 * Each market expiry is followed across all strikes of the grid, and each market strike across all
 * its days. The lines therefore bend with the surface between market points instead of cutting
 * straight through it.
 */
function buildStructuralWireframeGeometry(dataset: SurfaceDataset, grid: SmoothVolGrid): BufferGeometry {
  const segments: number[] = [];
  const appendCurve = (points: readonly (readonly [strike: number, days: number])[]) => {
    const polyline: number[] = [];
    for (const [strike, days] of points) appendSurfacePoint(polyline, dataset, grid, strike, days);
    appendPolylineSegments(segments, polyline);
  };
  for (const day of dataset.days) appendCurve(grid.strikes.map((strike) => [strike, day]));
  for (const strike of dataset.strikes) appendCurve(grid.days.map((day) => [strike, day]));
  return new BufferGeometry().setAttribute('position', new Float32BufferAttribute(segments, 3));
}

/** Turns a line through points into pairs of neighbours. */
function appendPolylineSegments(target: number[], polyline: readonly number[]): void {
  // Three points are nine numbers and give two strokes, from 0 and from 3, with the middle point
  // written twice. A single point gives none.
  for (let at = 0; at + 6 <= polyline.length; at += 3) target.push(...polyline.slice(at, at + 6));
}
