import { WORKSPACE_GRID } from '../../../../ground/desk/tabs/workspace-tab';
import { ACROSS, type Axis, type CellRect, isInside, overlaps, SIZE, type Size, toPlaced } from './cells';
import { type Candidate, leastHeight, leastWidth, type PlanningWidget } from './placement-types';

/** Room made at the seam between two touching widgets, each of which gives up a part. */
export function shrinkNeighbours(widgets: readonly PlanningWidget[], size: Size): Candidate | null {
  let best: Candidate | null = null;
  for (const first of widgets) {
    for (const second of widgets) {
      for (const axis of ['x', 'y'] as const) {
        const seam = openSeam(axis, first, second, size);
        if (seam && (!best || seam.cost < best.cost) && isPlanValid(widgets, seam)) best = seam;
      }
    }
  }
  return best;
}

/** `first` ends where `second` begins: left and right along x, upper and lower along y. */
function openSeam(
  axis: Axis,
  { id: firstId, layout: first }: PlanningWidget,
  { id: secondId, layout: second }: PlanningWidget,
  size: Size,
): Candidate | null {
  const [across, along, side] = [ACROSS[axis], SIZE[axis], SIZE[ACROSS[axis]]];
  const start = Math.max(first[across], second[across]);
  const end = Math.min(first[across] + first[side], second[across] + second[side]);
  if (first[axis] + first[along] !== second[axis] || end - start < size[side]) return null;

  const spare = (layout: PlanningWidget['layout']) =>
    Math.max(0, layout[along] - (axis === 'x' ? leastWidth(layout) : leastHeight(layout)));
  const need = size[along];
  if (spare(first) + spare(second) < need) return null;
  // Each cell given up costs the whole side of the widget: the one with the shorter side gives what it can.
  const fromFirst =
    first[side] <= second[side] ? Math.min(need, spare(first)) : need - Math.min(need, spare(second));
  const fromSecond = need - fromFirst;
  const opening = second[axis] - fromFirst;

  const smallerFirst = { ...first, [along]: first[along] - fromFirst };
  const smallerSecond = {
    ...second,
    [axis]: second[axis] + fromSecond,
    [along]: second[along] - fromSecond,
  };
  return {
    rect: axis === 'x' ? { x: opening, y: start, ...size } : { x: start, y: opening, ...size },
    resized: [
      ...(fromFirst > 0 ? [toPlaced(firstId, smallerFirst)] : []),
      ...(fromSecond > 0 ? [toPlaced(secondId, smallerSecond)] : []),
    ],
    cost: fromFirst * first[side] + fromSecond * second[side],
  };
}

/** Neighbours give up only what they have, but a damaged layout may hold overlapping widgets. */
function isPlanValid(widgets: readonly PlanningWidget[], { rect, resized }: Candidate): boolean {
  const changed = new Map(resized.map((place) => [place.id, place]));
  const places: readonly CellRect[] = [rect, ...widgets.map(({ id, layout }) => changed.get(id) ?? layout)];
  return places.every(
    (place, index) =>
      isInside(place, WORKSPACE_GRID) && !places.slice(index + 1).some((other) => overlaps(place, other)),
  );
}
