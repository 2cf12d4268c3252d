/*
 * Places a tooltip 16 to the right of its anchor and 16 above it, then moves it inwards to keep a
 * margin of 10 from the container's edges.
 */
import { clamp } from '@/shared-core/format/numbers';

const TOOLTIP_OFFSET = 16;
const TOOLTIP_EDGE_MARGIN = 10;

interface Sizes {
  anchorX: number;
  anchorY: number;
  tooltipWidth: number;
  tooltipHeight: number;
  containerWidth: number;
  containerHeight: number;
}

/** To the right of the pointer and above it, as far as the view reaches. */
export function resolveHoverTooltipPosition(sizes: Sizes): { left: number; top: number } {
  const { anchorX, anchorY, tooltipWidth, tooltipHeight, containerWidth, containerHeight } = sizes;
  // If the tooltip hardly fits, the lower bound wins: 200 - 190 - 10 = 0 still gives 10.
  const within = (place: number, size: number, room: number) =>
    clamp(place, TOOLTIP_EDGE_MARGIN, room - size - TOOLTIP_EDGE_MARGIN);
  return {
    left: within(anchorX + TOOLTIP_OFFSET, tooltipWidth, containerWidth),
    top: within(anchorY - tooltipHeight - TOOLTIP_OFFSET, tooltipHeight, containerHeight),
  };
}
