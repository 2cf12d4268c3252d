import { distanceToSegment, isInsidePolygon } from '@/charts/surface/hits';
import { clamp } from '@/shared-core/format/numbers';
import type { Point } from '../contract';

/** All that lies further away shares the last cells: a line may reach far beyond the chart. */
const FURTHEST_CELL = 100;

export type DrawingHitGeometry = {
  id: string;
  /** The outline; for a filled one the polygon. */
  points: readonly Point[];
  /** Several lines instead of the one through `points`. */
  paths?: readonly (readonly Point[])[];
  /** `points` when absent. */
  handles?: readonly Point[];
  closed?: boolean;
  /** Its inside is hit, too. */
  filled?: boolean;
  zOrder?: number;
};

export type DrawingHit = { drawingId: string; distance: number } & (
  | { kind: 'handle'; pointIndex: number }
  | { kind: 'body' }
);

function checkGeometry({ points, paths = [], handles = [], closed, filled }: DrawingHitGeometry): void {
  if (points.length === 0) throw new RangeError('Drawing hit geometry must contain at least one point');
  if (paths.some((path) => path.length === 0)) {
    throw new RangeError('Drawing hit geometry paths must not be empty');
  }
  for (const point of [...points, ...paths.flat(), ...handles]) checkPoint(point);
  if (filled && !(closed && points.length >= 3)) {
    throw new RangeError('Filled drawing hit geometry must be a closed polygon');
  }
}

function checkPoint({ x, y }: Point): void {
  if (!Number.isFinite(x) || !Number.isFinite(y)) {
    throw new RangeError('Drawing screen coordinates must be finite');
  }
}

function hitGeometry(geometry: DrawingHitGeometry, at: Point, tolerance: number): DrawingHit | undefined {
  const { id: drawingId, points, handles = points, paths = [points], closed, filled } = geometry;
  let nearest = { distance: Number.POSITIVE_INFINITY, pointIndex: 0 };
  handles.forEach(({ x, y }, pointIndex) => {
    const distance = Math.hypot(x - at.x, y - at.y);
    if (distance < nearest.distance) nearest = { distance, pointIndex };
  });
  if (nearest.distance <= tolerance) return { drawingId, kind: 'handle', ...nearest };

  let distance = filled && isInsidePolygon(at, points) ? 0 : Number.POSITIVE_INFINITY;
  const measure = (from: Point, to: Point) => {
    distance = Math.min(distance, distanceToSegment(at, from, to));
  };
  for (const path of paths) for (let at = 1; at < path.length; at++) measure(path[at - 1]!, path[at]!);
  if (closed && points.length > 2) measure(points.at(-1)!, points[0]!);
  return distance <= tolerance ? { drawingId, kind: 'body', distance } : undefined;
}

type Ranked = { hit: DrawingHit; zOrder: number };
const compareHits = (a: Ranked, b: Ranked) =>
  Number(b.hit.kind === 'handle') - Number(a.hit.kind === 'handle') ||
  b.zOrder - a.zOrder ||
  a.hit.distance - b.hit.distance;

/** Finds drawings under a pointer. The chart is divided into cells, so that only those nearby are looked at. */
export class DrawingHitTestIndex {
  readonly #cellSize: number;
  readonly #cells = new Map<string, Set<string>>();
  readonly #entries = new Map<string, { geometry: DrawingHitGeometry; cells: string[] }>();
  #candidateCount = 0;

  constructor(cellSize = 64) {
    if (!(Number.isFinite(cellSize) && cellSize > 0)) {
      throw new RangeError('Drawing hit-test cell size must be positive and finite');
    }
    this.#cellSize = cellSize;
  }

  get size(): number {
    return this.#entries.size;
  }
  /** How many drawings the last question had to look at. */
  get lastQueryCandidateCount(): number {
    return this.#candidateCount;
  }

  upsert(geometry: DrawingHitGeometry): void {
    checkGeometry(geometry);
    this.remove(geometry.id);
    const { points, paths = [points], handles = points } = geometry;
    const cells = this.#cellsAround([...paths.flat(), ...handles]);
    for (const cell of cells) {
      const ids = this.#cells.get(cell);
      if (ids) ids.add(geometry.id);
      else this.#cells.set(cell, new Set([geometry.id]));
    }
    this.#entries.set(geometry.id, { geometry: structuredClone(geometry), cells });
  }

  remove(id: string): boolean {
    const entry = this.#entries.get(id);
    for (const cell of entry?.cells ?? []) {
      const ids = this.#cells.get(cell);
      ids?.delete(id);
      if (ids?.size === 0) this.#cells.delete(cell);
    }
    return this.#entries.delete(id);
  }

  clear(): void {
    this.#cells.clear();
    this.#entries.clear();
    this.#candidateCount = 0;
  }

  hitTest(point: Point, tolerance?: number): DrawingHit | undefined {
    return this.hitTestAll(point, tolerance)[0];
  }

  /** Handles before bodies, upper drawings before lower ones. */
  hitTestAll(point: Point, tolerance = 6): DrawingHit[] {
    checkPoint(point);
    if (!(Number.isFinite(tolerance) && tolerance >= 0)) {
      throw new RangeError('Drawing hit-test tolerance must be non-negative and finite');
    }
    const ids = new Set(
      this.#cellsAround([point], tolerance).flatMap((cell) => [...(this.#cells.get(cell) ?? [])]),
    );
    this.#candidateCount = ids.size;
    return [...ids]
      .flatMap((id): Ranked[] => {
        const { geometry } = this.#entries.get(id)!;
        const hit = hitGeometry(geometry, point, tolerance);
        return hit ? [{ hit, zOrder: geometry.zOrder ?? 0 }] : [];
      })
      .sort(compareHits)
      .map(({ hit }) => hit);
  }

  #cellsAround(points: readonly Point[], padding = 0): string[] {
    const cellOf = (place: number) =>
      clamp(Math.floor(place / this.#cellSize), -FURTHEST_CELL, FURTHEST_CELL);
    const range = (values: number[]) => [
      cellOf(Math.min(...values) - padding),
      cellOf(Math.max(...values) + padding),
    ];
    const [left, right] = range(points.map(({ x }) => x)) as [number, number];
    const [top, bottom] = range(points.map(({ y }) => y)) as [number, number];
    const cells: string[] = [];
    for (let column = left; column <= right; column++) {
      for (let row = top; row <= bottom; row++) cells.push(`${column}:${row}`);
    }
    return cells;
  }
}
