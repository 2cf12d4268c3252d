import { clamp } from '@/shared-core/format/numbers';
import type { PriceScale } from '../price-scale';
import { layOutLabels, OPEN_ORDER_LABEL_HALF_HEIGHT } from './label-layout';
import type { OpenOrderGroup } from './order-groups';

/** A group's place on the chart. */
export interface OpenOrderAnchor {
  readonly group: OpenOrderGroup;
  /** Where its price stands. */
  readonly lineY: number;
  /** The middle of its label, which may have made way for others. */
  readonly labelY: number;
}

/**
 * Of the groups whose prices are in sight. Labels may stand on an older scale than the lines; `reserved` is the height
 * of the position's on it.
 */
function getOpenOrderAnchors(
  groups: readonly OpenOrderGroup[],
  scale: PriceScale | null,
  labelScale: PriceScale | null,
  reserved: number | undefined,
): readonly OpenOrderAnchor[] {
  if (!scale || !labelScale) return [];
  const band = {
    top: scale.top + OPEN_ORDER_LABEL_HALF_HEIGHT,
    bottom: scale.bottom - OPEN_ORDER_LABEL_HALF_HEIGHT,
  };
  const shown = groups
    .map((group) => ({ group, lineY: scale.yOf(group.price) }))
    .filter(({ lineY }) => lineY >= band.top && lineY <= band.bottom)
    .sort((one, other) => one.lineY - other.lineY || (one.group.id < other.group.id ? -1 : 1));
  const labels = layOutLabels(
    shown.map(({ group }) => clamp(labelScale.yOf(group.price), band.top, band.bottom)),
    band,
    reserved,
  );
  return shown.map((anchor, at) => ({ ...anchor, labelY: labels[at] ?? anchor.lineY }));
}

/** The same list until something in it moves: the position's label goes with every price. */
export function createAnchorSelector(groups: readonly OpenOrderGroup[]) {
  let anchors: readonly OpenOrderAnchor[] = [];
  return (
    scale: PriceScale | null,
    labelScale: PriceScale | null,
    reserved: number | undefined,
  ): readonly OpenOrderAnchor[] => {
    const next = getOpenOrderAnchors(groups, scale, labelScale, reserved);
    const isSame =
      next.length === anchors.length &&
      next.every(({ group, lineY, labelY }, at) => {
        const shown = anchors[at];
        // On a moved axis another price can stand where this one stood.
        return group === shown?.group && lineY === shown.lineY && labelY === shown.labelY;
      });
    if (!isSame) anchors = next;
    return anchors;
  };
}
