/** Half of a label's height; none stands nearer than that to the edges of the candles. */
export const OPEN_ORDER_LABEL_HALF_HEIGHT = 12;
/** Least distance between the middles of two labels. */
export const OPEN_ORDER_LABEL_GAP = 26;

/**
 * Moves labels apart that would lie over each other, or over the position's at `reserved`. The lines come from top to
 * bottom; each label stays as near to its own as the others let it.
 */
export function layOutLabels(
  lines: readonly number[],
  { top, bottom }: { readonly top: number; readonly bottom: number },
  reserved?: number,
): number[] {
  if (reserved !== undefined) {
    const above = roomFor(reserved - top);
    const below = roomFor(bottom - reserved);
    if (lines.length <= above + below) {
      const wanted = lines.filter((line) => line < reserved).length;
      const count = Math.max(lines.length - below, Math.min(wanted, above));
      const upwards = stack(lines.slice(0, count).reverse(), reserved - OPEN_ORDER_LABEL_GAP, -1);
      return [...upwards.reverse(), ...stack(lines.slice(count), reserved + OPEN_ORDER_LABEL_GAP, 1)];
    }
  }
  const labels = stack(lines, top, 1);
  const excess = Math.max(0, (labels.at(-1) ?? bottom) - bottom);
  const shortfall = Math.max(0, top - ((labels[0] ?? top) - excess));
  return labels.map((label) => label - excess + shortfall);
}

const roomFor = (height: number) => Math.max(0, Math.floor(height / OPEN_ORDER_LABEL_GAP));

/** Each at its own line or at the next free place, whichever is further on. */
function stack(lines: readonly number[], start: number, step: 1 | -1): number[] {
  let free = start;
  return lines.map((line) => {
    const label = step > 0 ? Math.max(line, free) : Math.min(line, free);
    free = label + step * OPEN_ORDER_LABEL_GAP;
    return label;
  });
}
