import type { MouseEvent } from 'react';

/** The longest that systems wait for the second half of a double click. */
export const DOUBLE_CLICK_MS = 500;

/** Some people double-click everything: where a click switches something, the second half would undo the first. */
export const isSecondHalf = ({ detail: count }: { readonly detail: number }): boolean =>
  count > 0 && count % 2 === 0;

/** A menu still takes clicks while it fades: the second half would choose once more. */
export function takeNoneWhileClosing(event: MouseEvent<HTMLElement>): void {
  if (event.currentTarget.dataset.state === 'closed') event.stopPropagation();
}
