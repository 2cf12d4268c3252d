type Point = { x: number; y: number };

/** The two Bézier control points between a point and the next. */
export function getControlPoints(
  points: readonly Point[],
  fromIndex: number,
  toIndex: number,
  smoothFactor: number,
): [Point, Point] {
  const from = points[fromIndex]!;
  const to = points[toIndex]!;
  const before = points[fromIndex - 1] ?? from;
  const after = points[toIndex + 1] ?? to;
  const width = Math.abs(to.x - from.x);
  // After a gap a curve would swing out beyond the other end, and come back.
  const reachOf = (run: number) => Math.min(smoothFactor / 3, run === 0 ? 1 : width / Math.abs(run));
  const [start, end] = [reachOf(to.x - before.x), reachOf(after.x - from.x)];
  return [
    { x: from.x + (to.x - before.x) * start, y: from.y + (to.y - before.y) * start },
    { x: to.x - (after.x - from.x) * end, y: to.y - (after.y - from.y) * end },
  ];
}

/** Appends a run of points to the current path; factor 0 is straight, 1 fully rounded. */
export function walkLinePath(
  context: CanvasRenderingContext2D,
  points: readonly Point[],
  smoothFactor: number,
  moveToFirst = true,
): void {
  const first = points[0];
  if (!first) return;
  if (moveToFirst) context.moveTo(first.x, first.y);
  else context.lineTo(first.x, first.y);
  const straight = smoothFactor === 0 || points.length === 2;
  for (let at = 1; at < points.length; at++) {
    const { x, y } = points[at]!;
    if (straight) {
      context.lineTo(x, y);
      continue;
    }
    const [one, two] = getControlPoints(points, at - 1, at, smoothFactor);
    context.bezierCurveTo(one.x, one.y, two.x, two.y, x, y);
  }
}
