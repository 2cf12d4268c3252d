/** The longest that systems wait for the second half of a double click. */
export const DOUBLE_CLICK_MS = 500;

/** Some people double-click everything: where a click switches something, the second half would undo the first. */
export const isSecondHalf = ({ detail: count }: { readonly detail: number }): boolean =>
  count > 0 && count % 2 === 0;
