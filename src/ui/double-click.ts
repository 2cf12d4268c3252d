/** The longest that systems wait for the second half of a double click. */
export const DOUBLE_CLICK_MS = 500;
