const MAX_TAB_WIDTH_REM = 7;
const TAB_GAP_REM = 0.25;

/** Of one tab: as wide as it may be while all fit, else its equal share of the strip. */
export function getWorkspaceTabWidth(count: number): string {
  const tabs = Math.max(count, 1);
  return `min(${MAX_TAB_WIDTH_REM}rem, calc(${100 / tabs}% - ${((tabs - 1) * TAB_GAP_REM) / tabs}rem))`;
}

/** Of the strip. */
export function getWorkspaceTabsTrackWidth(count: number): string {
  const tabs = Math.max(count, 1);
  return `min(100%, ${tabs * MAX_TAB_WIDTH_REM + (tabs - 1) * TAB_GAP_REM}rem)`;
}
