import { getCellOverlap } from '../placement/cell-overlap';
import type { CellRect } from '../placement/cells';
import { type KitNode, startOf } from './kit-node';

const areaOf = ({ w, h }: CellRect) => w * h;

/** How much of the smaller one lies under or over the other, from 0 to 1. */
const coverage = (one: CellRect, other: CellRect) =>
  getCellOverlap(one, other) / Math.min(areaOf(one), areaOf(other));

/** Of the widgets under the wanted place the one that it covers most, counted from where the gesture began. */
export function pickSwapTarget(
  wanted: CellRect,
  covered: readonly KitNode[],
  minCoverage = 0,
): KitNode | null {
  let best: KitNode | null = null;
  let most = minCoverage;
  for (const node of covered) {
    const start = startOf(node);
    if (!start || start.locked) continue;
    const share = coverage(wanted, start);
    if (share > most) [best, most] = [node, share];
  }
  return best;
}
