import {
  drawWallLabelParts,
  flipLabelParts,
  type LabelPart,
  wallLabelParts,
  widthOfParts,
} from '../records/level-text';
import type { GexChartOverlay } from '../structure/live-structure';
import type { LadderLook } from './ladder-look';
import type { LadderArea } from './ladder-scene';
import { within } from './paint-ladder';

const LINE = 12;

/** The levels that lie beyond the prices in view, one line each. A wall is only named on its own side. */
export function offAxisEdgeParts(
  overlay: GexChartOverlay,
  look: LadderLook,
  isBeyond: (price: number) => boolean,
  edge: 'top' | 'bottom',
): LabelPart[][] {
  const { callWall, putWall, gammaFlip, strikes } = overlay;
  const neutral = look.axis.timeText;
  const wall = edge === 'top' ? callWall : putWall;
  const arrow = { text: edge === 'top' ? '↑ ' : '↓ ', color: neutral };
  const lines: LabelPart[][] = [];
  if (wall !== null && isBeyond(wall)) {
    lines.push(wallLabelParts(edge === 'top' ? 'C' : 'P', wall, strikes, look, neutral, ' '));
  }
  if (gammaFlip !== null && isBeyond(gammaFlip)) lines.push(flipLabelParts(gammaFlip, look));
  return lines.map((parts) => [arrow, ...parts]);
}

export function drawOffAxisKeyLevelHintsInGamma(
  context: CanvasRenderingContext2D,
  { width, top, bottom }: LadderArea,
  overlay: GexChartOverlay,
  look: LadderLook,
  yOf: (price: number) => number | undefined,
): void {
  const placeOf = (price: number) => yOf(price) ?? Number.NaN;
  const above = offAxisEdgeParts(overlay, look, (price) => placeOf(price) < top, 'top');
  const below = offAxisEdgeParts(overlay, look, (price) => placeOf(price) > bottom, 'bottom');
  within(context, top, bottom, width, () => {
    context.font = look.font(10.5, 700);
    context.textBaseline = 'alphabetic';
    const draw = (given: LabelPart[], y: number) => {
      // Without room for a wall's exposure its price stands alone.
      const parts = widthOfParts(context, given) > width - 8 ? given.slice(0, 2) : given;
      drawWallLabelParts(context, parts, Math.max(4, (width - widthOfParts(context, parts)) / 2), y, look);
    };
    above.forEach((parts, index) => {
      draw(parts, top + 11 + index * LINE);
    });
    below.forEach((parts, index) => {
      draw(parts, bottom - 6 - (below.length - 1 - index) * LINE);
    });
  });
}
