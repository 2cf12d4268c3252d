type Point = { x: number; y: number };

export function distanceToSegment(point: Point, start: Point, end: Point): number {
  const x = end.x - start.x;
  const y = end.y - start.y;
  const length = x * x + y * y;
  const along = length === 0 ? 0 : ((point.x - start.x) * x + (point.y - start.y) * y) / length;
  const at = Math.min(1, Math.max(0, along));
  return Math.hypot(point.x - (start.x + at * x), point.y - (start.y + at * y));
}

/** By the even-odd rule. */
export function isInsidePolygon(point: Point, polygon: readonly Point[]): boolean {
  let inside = false;
  let previous = polygon.at(-1);
  for (const vertex of polygon) {
    if (previous && vertex.y > point.y !== previous.y > point.y) {
      const crossing = ((previous.x - vertex.x) * (point.y - vertex.y)) / (previous.y - vertex.y) + vertex.x;
      if (point.x < crossing) inside = !inside;
    }
    previous = vertex;
  }
  return inside;
}
