import type { Display, Point, Rect } from './types';

/** The display that shares the largest area with the rectangle, else the nearest one. */
export function displayMatching(displays: readonly Display[], bounds: Rect): Display {
  const best = displays.reduce((a, b) =>
    sharedArea(b.bounds, bounds) > sharedArea(a.bounds, bounds) ? b : a,
  );
  if (sharedArea(best.bounds, bounds) > 0) return best;
  return displayNearest(displays, {
    x: bounds.x + bounds.width / 2,
    y: bounds.y + bounds.height / 2,
  });
}

export function displayNearest(displays: readonly Display[], point: Point): Display {
  return displays.reduce((a, b) => (distance(b.bounds, point) < distance(a.bounds, point) ? b : a));
}

function sharedArea(a: Rect, b: Rect): number {
  const width = Math.min(a.x + a.width, b.x + b.width) - Math.max(a.x, b.x);
  const height = Math.min(a.y + a.height, b.y + b.height) - Math.max(a.y, b.y);
  return width > 0 && height > 0 ? width * height : 0;
}

function distance({ x, y, width, height }: Rect, point: Point): number {
  const dx = Math.max(x - point.x, 0, point.x - (x + width - 1));
  const dy = Math.max(y - point.y, 0, point.y - (y + height - 1));
  return Math.hypot(dx, dy);
}
