import type { GridStackNode } from 'gridstack';
import type { PlacedRect } from '../placement/cells';
import type { RoomRect } from '../placement/pack-resize';

/** An item as the kit holds it, with what it keeps there during a gesture. */
export interface KitNode extends GridStackNode {
  /** Where the item stood when the gesture began. */
  _orig?: { x?: number; y?: number; w?: number; h?: number };
  /** Has to be drawn in another place. */
  _dirty?: boolean;
  /** Is being dragged. */
  _moving?: boolean;
  /** The pointer event of the latest step. */
  _event?: Pick<MouseEvent, 'ctrlKey' | 'metaKey'>;
}

/** Where an item stands, if it has a name and a whole place. */
export function placeOf({ id, x, y, w, h }: KitNode): PlacedRect | null {
  if (id === undefined || x === undefined || y === undefined || w === undefined || h === undefined)
    return null;
  return { id, x, y, w, h };
}

/** The item as it was when the gesture began, for the planners. */
export function startOf({ id, w, h, minW, minH, locked, _orig }: KitNode): RoomRect | null {
  const start = placeOf({ id, w, h, ..._orig });
  if (!start || !_orig) return null;
  return { ...start, minW: minW ?? 1, minH: minH ?? 1, locked: locked === true };
}

export const isRect = <Value>(value: Value | null): value is Value => value !== null;
