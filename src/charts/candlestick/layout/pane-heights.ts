import type { PaneOptions } from '../options';

type Wish = Pick<PaneOptions, 'height' | 'minHeight' | 'state'> & { isCandle: boolean };

/**
 * Heights of the panes above the time axis. One pane, that of the candles while it is open, takes what the
 * others leave; a collapsed one keeps its least height whatever remains.
 */
export function paneHeights(
  available: number,
  separatorSize: number,
  panes: readonly Wish[],
): { heights: number[]; separatorHeight: number } {
  const maximized = panes.findIndex(({ state }) => state === 'maximize');
  if (maximized >= 0) {
    return { heights: panes.map((_, at) => (at === maximized ? available : 0)), separatorHeight: 0 };
  }
  let remaining = Math.max(available - Math.max(0, panes.length - 1) * separatorSize, 0);
  const isOpen = ({ state }: Wish) => state === 'normal';
  const candle = panes.findIndex((pane) => pane.isCandle && isOpen(pane));
  const flexible = candle >= 0 ? candle : panes.findIndex(isOpen);
  const heights = panes.map((pane, at) => {
    if (at === flexible) return 0;
    const height = isOpen(pane)
      ? Math.min(Math.max(pane.minHeight, pane.height), Math.max(remaining, 0))
      : pane.minHeight;
    remaining -= height;
    return height;
  });
  if (flexible >= 0) heights[flexible] = Math.max(remaining, 0);
  return { heights, separatorHeight: separatorSize };
}
