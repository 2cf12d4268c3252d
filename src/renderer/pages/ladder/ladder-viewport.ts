import { clamp } from '@/shared-core/format/numbers';
import { roundPriceToTick } from '@/shared-core/format/prices';

interface LadderViewport {
  /** The price of the middle row. */
  readonly alignedAnchor: number;
  readonly firstRow: number;
  readonly lastRow: number;
  readonly topPrice: number;
  readonly bottomPrice: number;
}

interface LadderScroll {
  anchorPrice: number;
  tick: number;
  /** Pixels, like the two heights. */
  scroll: number;
  viewHeight: number;
  rowHeight: number;
  rowCount: number;
}

/** Row 0 is the highest price, each row below one step lower, the centre in the middle row. */
export const ladderRowPrice = (center: number, tick: number, rowCount: number, row: number): number =>
  Number((center + (Math.floor(rowCount / 2) - row) * tick).toFixed(10));

/** The rows of a ladder that can be seen, and their prices. */
export function resolveLadderViewport(place: LadderScroll): LadderViewport | null {
  const { anchorPrice, tick, scroll, viewHeight, rowHeight } = place;
  const rowCount = Math.floor(place.rowCount);
  if (![anchorPrice, scroll, tick, viewHeight, rowHeight, rowCount].every(Number.isFinite)) return null;
  if (Math.min(tick, viewHeight, rowHeight, rowCount) <= 0) return null;

  const top = clamp(scroll, 0, Math.max(0, rowCount * rowHeight - viewHeight));
  const firstRow = clamp(Math.floor(top / rowHeight), 0, rowCount - 1);
  const lastRow = clamp(Math.ceil((top + viewHeight) / rowHeight) - 1, firstRow, rowCount - 1);
  const alignedAnchor = roundPriceToTick(anchorPrice, tick);
  return {
    alignedAnchor,
    firstRow,
    lastRow,
    topPrice: ladderRowPrice(alignedAnchor, tick, rowCount, firstRow),
    bottomPrice: ladderRowPrice(alignedAnchor, tick, rowCount, lastRow),
  };
}

/** Whether the market has come so close to the edge of the view, or gone beyond it, that the ladder should follow. */
export function isLadderPriceNearViewportEdge(
  viewport: LadderViewport | null,
  latestPrice: number,
  tick: number,
  marginRows: number,
): boolean {
  if (!viewport || ![latestPrice, tick, marginRows].every(Number.isFinite) || tick <= 0) return false;
  const price = roundPriceToTick(latestPrice, tick);
  const margin = Math.max(0, Math.trunc(marginRows)) * tick;
  const tolerance = tick * 1e-6;
  return (
    price >= viewport.topPrice - margin - tolerance || price <= viewport.bottomPrice + margin + tolerance
  );
}
