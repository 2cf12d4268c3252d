import type { MouseEvent } from 'react';

const CONTROLS = 'button, a, input, textarea, select, [role="button"]';

/** Whether a click was meant for a control inside the row, and not for the row. */
export const isRowChromeTarget = (target: EventTarget | null): boolean =>
  target instanceof Element && target.closest(CONTROLS) !== null;

/**
 * Tells double clicks on rows from two clicks that only look like one: when a new row comes in between, the second
 * lies on the row's neighbour.
 */
export function createDoubleClickReader(): (event: MouseEvent, rowId: string) => boolean {
  let previous: string | undefined;
  return ({ detail, target }, rowId) => {
    const isDouble = detail === 2 && previous === rowId && !isRowChromeTarget(target);
    previous = detail === 1 ? rowId : undefined;
    return isDouble;
  };
}
