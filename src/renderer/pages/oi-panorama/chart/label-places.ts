interface Rect {
  left: number;
  top: number;
  width: number;
  height: number;
}

/** Pixels between a bubble and its label. */
const SCATTER_LABEL_GAP = 4;
const SHIFTS = [0, -3, 3, -6, 6];
/** A label that is cut off is worse than two that touch. */
const OVERFLOW_WEIGHT = 1000;
const OBSTACLE_MARGIN = 2;

function overlapArea(label: Rect, obstacle: Rect): number {
  const width =
    Math.min(label.left + label.width, obstacle.left + obstacle.width + OBSTACLE_MARGIN) -
    Math.max(label.left, obstacle.left - OBSTACLE_MARGIN);
  const height =
    Math.min(label.top + label.height, obstacle.top + obstacle.height + OBSTACLE_MARGIN) -
    Math.max(label.top, obstacle.top - OBSTACLE_MARGIN);
  return width > 0 && height > 0 ? width * height : 0;
}

const beyond = (start: number, length: number, room: number) =>
  Math.max(0, -start) + Math.max(0, start + length - room);

/** Right of the bubble if it can be, else above, below, or left of it. */
function* candidates(bubble: Rect, width: number, height: number): Generator<Rect> {
  const middle = {
    x: bubble.left + bubble.width / 2 - width / 2,
    y: bubble.top + bubble.height / 2 - height / 2,
  };
  const right = bubble.left + bubble.width + SCATTER_LABEL_GAP;
  const above = bubble.top - height - SCATTER_LABEL_GAP;
  const below = bubble.top + bubble.height + SCATTER_LABEL_GAP;
  const left = bubble.left - width - SCATTER_LABEL_GAP;
  for (const shift of SHIFTS) yield { left: right, top: middle.y + shift, width, height };
  for (const shift of SHIFTS) yield { left: middle.x + shift, top: above, width, height };
  for (const shift of SHIFTS) yield { left: middle.x + shift, top: below, width, height };
  for (const shift of SHIFTS) yield { left, top: middle.y + shift, width, height };
}

interface Labelled {
  bubble: Rect;
  width: number;
  height: number;
}

export interface Label extends Rect {
  /** Lies on another label, so that neither could be read. */
  isCovered: boolean;
}

/** So much of a label may lie under others. */
const READABLE = 0.3;

/**
 * A place for every label, clear of the bubbles and of the labels before it as far as there is room. Those that would
 * lie on others give way to them.
 */
export function placeLabels(items: readonly Labelled[], room: { width: number; height: number }): Label[] {
  const bubbles = items.map(({ bubble }) => bubble);
  const readable: Rect[] = [];
  return items.map(({ bubble, width, height }) => {
    let best: Label | undefined;
    let lowest = Number.POSITIVE_INFINITY;
    for (const label of candidates(bubble, width, height)) {
      let overlap = 0;
      for (const other of readable) overlap += overlapArea(label, other);
      let score =
        overlap +
        OVERFLOW_WEIGHT *
          (beyond(label.left, width, room.width) * height + beyond(label.top, height, room.height) * width);
      for (const other of bubbles) if (other !== bubble) score += overlapArea(label, other);
      if (best && score >= lowest) continue;
      best = { ...label, isCovered: overlap > READABLE * width * height };
      lowest = score;
      if (score === 0) break;
    }
    if (!best!.isCovered) readable.push(best!);
    return best!;
  });
}
