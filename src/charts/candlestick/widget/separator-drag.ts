export type Resizable = { height: number; minHeight: number };

/** The heights of the panes above and below a separator that was dragged so far since the press. */
export function draggedHeights(
  upper: Resizable,
  lower: Resizable,
  distance: number,
): [number, number] | null {
  const [shrinking, growing] = distance < 0 ? [upper, lower] : [lower, upper];
  if (shrinking.height <= shrinking.minHeight) return null;
  const shrunk = Math.round(Math.max(shrinking.height - Math.abs(distance), shrinking.minHeight));
  const grown = Math.round(growing.height + shrinking.height - shrunk);
  return distance < 0 ? [shrunk, grown] : [grown, shrunk];
}
