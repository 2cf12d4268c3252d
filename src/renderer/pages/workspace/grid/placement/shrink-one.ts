import { type Cell, type CellRect, type Size, toPlaced } from './cells';
import { findEmptyLayout, occupy } from './occupancy';
import { type Candidate, leastHeight, leastWidth, type PlanningWidget } from './placement-types';

/** Room made by one widget that gives up a strip; the new place may then lie anywhere. */
export function shrinkOne(
  widgets: readonly PlanningWidget[],
  size: Size,
  desiredCell?: Cell,
): Candidate | null {
  let best: Candidate | null = null;
  for (const widget of widgets) {
    for (const shrunk of shrinkBy(widget, size)) {
      const cost = widget.layout.w * widget.layout.h - shrunk.w * shrunk.h;
      if (best && best.cost <= cost) continue;
      const others = widgets.map((other) => (other === widget ? shrunk : other.layout));
      const rect = findEmptyLayout(occupy(others), size, desiredCell);
      if (rect) best = { rect, resized: [toPlaced(widget.id, shrunk)], cost };
    }
  }
  return best;
}

function shrinkBy({ layout }: PlanningWidget, { w, h }: Size): readonly CellRect[] {
  const narrower = { ...layout, w: layout.w - w };
  const lower = { ...layout, h: layout.h - h };
  return [
    ...(narrower.w >= leastWidth(layout) && layout.h >= h ? [narrower] : []),
    ...(lower.h >= leastHeight(layout) && layout.w >= w ? [lower] : []),
  ];
}
