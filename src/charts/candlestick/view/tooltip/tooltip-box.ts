import { clamp } from '@/shared-core/format/numbers';
import type { Bounding, Coordinate } from '../../bar';
import type { CandleTooltipStyle, Font, Margin } from '../../styles/style-types';
import { calcTextWidth } from '../../utils/fonts';
import type { Legend } from './tooltip-data';

/** Lines of a box that are written alike. */
export type LineGroup = { legends: Legend[]; styles: Font & Margin };
type BoxStyle = CandleTooltipStyle['rect'];
type Size = { width: number; height: number };

const lineWidth = (
  { title, value }: Legend,
  { size, weight, family, marginLeft, marginRight }: Font & Margin,
) => calcTextWidth(title.text + value.text, size, weight, family) + marginLeft + marginRight;

/** Null when there is nothing to show. */
export function measureBox(groups: readonly LineGroup[], rect: BoxStyle): Size | null {
  let width = 0;
  let height = 0;
  for (const { legends, styles } of groups) {
    for (const legend of legends) {
      width = Math.max(width, lineWidth(legend, styles));
      height += styles.marginTop + styles.size + styles.marginBottom;
    }
  }
  if (width === 0 || height === 0) return null;
  return {
    width: width + 2 * rect.borderSize + rect.paddingLeft + rect.paddingRight,
    height: height + 2 * rect.borderSize + rect.paddingTop + rect.paddingBottom,
  };
}

type BoxSurroundings = {
  box: Size;
  bounding: Pick<Bounding, 'width' | 'height'>;
  tooltip: CandleTooltipStyle;
  top: number;
  /** Where the pointer is; its height only when the box follows it. */
  pointer: { x: number; y: number | null };
  /** Widths of a y-axis drawn inside the pane. */
  insideAxis: { left: number; right: number };
};

/** The box stands on the side away from the pointer, or beside it. */
export function placeBox({ box, bounding, tooltip, top, pointer, insideAxis }: BoxSurroundings): Coordinate {
  const { rect } = tooltip;
  const isLeft = pointer.x > bounding.width / 2;
  const least = top + rect.offsetTop;
  if (pointer.y === null) {
    const x = isLeft
      ? rect.offsetLeft + tooltip.offsetLeft + insideAxis.left
      : bounding.width - rect.offsetRight - box.width - tooltip.offsetRight - insideAxis.right;
    return { x, y: least };
  }
  const lowest = bounding.height - rect.offsetBottom - tooltip.offsetBottom - box.height;
  return {
    x: isLeft ? pointer.x - rect.offsetRight - box.width : pointer.x + rect.offsetLeft,
    y: clamp(pointer.y - box.height / 2, least, lowest),
  };
}
