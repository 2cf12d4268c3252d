/*
 * Builds the volatility surface as a group of two objects over the same smooth grid: a mesh
 * coloured per vertex and a set of thin lines. The mesh has one vertex for each value of the grid,
 * stored row by row, with days as rows and strikes as columns. The lines run at the dataset's own
 * days and strikes but take their points from the finer steps of the grid, so they follow the
 * surface's curves.
 */
import {
  BufferAttribute,
  BufferGeometry,
  DoubleSide,
  Float32BufferAttribute,
  Group,
  LineBasicMaterial,
  LineSegments,
  Mesh,
  MeshLambertMaterial,
} from 'three';
import type { SmoothVolGrid } from '../model/smooth-grid';
import type { SurfaceDataset } from '../model/surface-dataset';
import type { SurfaceModel } from '../model/surface-model';
import { appendSurfacePoint } from '../model/surface-sampling';
import { type LinearColor, writeVolColor } from '../model/vol-colors';
import type { SceneStyles } from './scene-styles';

const WIRE_OPACITY = 0.2;

/** The coloured surface, with lines where the market has expiries and strikes. */
export function createSurfaceLayer({ dataset, smoothGrid }: SurfaceModel, styles: SceneStyles): Group {
  const group = new Group();
  // Without a grid the group stays empty, so callers can add, remove and dispose it as usual.
  if (!smoothGrid) return group;
  const mesh = new Mesh(
    buildSurfaceGeometry(dataset, smoothGrid, styles.volatilityStops),
    new MeshLambertMaterial({ vertexColors: true, side: DoubleSide }),
  );
  const wires = new LineSegments(
    buildStructuralWireframeGeometry(dataset, smoothGrid),
    new LineBasicMaterial({ color: styles.wireColor, transparent: true, opacity: WIRE_OPACITY }),
  );
  return group.add(mesh, wires);
}

/** Cuts every cell of the grid into the two triangles on which `sampleSmoothVol` reads volatilities. */
function buildSurfaceGeometry(
  { colorDomain, mappings }: SurfaceDataset,
  { strikes, days, vols, columnCount }: SmoothVolGrid,
  stops: readonly LinearColor[],
): BufferGeometry {
  const positions = new Float32Array(vols.length * 3);
  const colors = new Float32Array(vols.length * 3);
  // Columns and rows are mapped once here and looked up for each vertex below.
  const xs = strikes.map(mappings.strikeToX);
  const zs = days.map(mappings.daysToZ);
  vols.forEach((vol, at) => {
    // With 4 columns, value 6 lies in column 2 (6 % 4) of row 1 (6 / 4, rounded down).
    positions[at * 3] = xs[at % columnCount]!;
    positions[at * 3 + 1] = mappings.volToY(vol);
    positions[at * 3 + 2] = zs[Math.floor(at / columnCount)]!;
    writeVolColor(colors, at * 3, stops, vol, colorDomain);
  });
  const geometry = new BufferGeometry();
  geometry.setAttribute('position', new BufferAttribute(positions, 3));
  geometry.setAttribute('color', new BufferAttribute(colors, 3));
  geometry.setIndex(new BufferAttribute(cutIntoTriangles(days.length, columnCount), 1));
  // Needs positions and index in place. Triangles share their vertices, so the normals are
  // averaged across neighbours and the light runs smoothly over the edges.
  geometry.computeVertexNormals();
  return geometry;
}

function cutIntoTriangles(rowCount: number, columnCount: number): Uint32Array {
  // Two triangles of three corners for each cell: 3 rows of 4 points have 2 * 3 cells and take 36
  // entries.
  const corners = new Uint32Array((rowCount - 1) * (columnCount - 1) * 6);
  let next = 0;
  for (let row = 0; row < rowCount - 1; row++) {
    for (let column = 0; column < columnCount - 1; column++) {
      const at = row * columnCount + column;
      const below = at + columnCount;
      // With 4 columns the first cell gives 0, 1, 4 and 1, 5, 4. Both triangles share the diagonal
      // from 1 to 4 and turn the same way round, which keeps their normals on one side. Another
      // diagonal would part the drawn surface from the sampled volatilities.
      corners[next++] = at;
      corners[next++] = at + 1;
      corners[next++] = below;
      corners[next++] = at + 1;
      corners[next++] = below + 1;
      corners[next++] = below;
    }
  }
  return corners;
}

function buildStructuralWireframeGeometry(dataset: SurfaceDataset, grid: SmoothVolGrid): BufferGeometry {
  const segments: number[] = [];
  const appendCurve = (points: readonly (readonly [strike: number, days: number])[]) => {
    // A fresh list for each curve, so that the end of one is not joined to the start of the next.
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
  // Three points, 9 numbers, become two segments of 6 numbers, the middle point being written
  // twice. A single point has no neighbour and adds nothing.
  for (let at = 0; at + 6 <= polyline.length; at += 3) target.push(...polyline.slice(at, at + 6));
}
