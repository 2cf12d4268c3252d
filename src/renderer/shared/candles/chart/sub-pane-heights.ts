import type { ChartImp } from '@/charts/candlestick/chart';
import { PaneIdConstants } from '@/charts/candlestick/constants';
import { LOW_CANDLES } from './chart-constants';
import type { IndicatorPane } from './sync-indicators';

interface Wish {
  readonly height: number;
  readonly minHeight: number;
}

const LINE_PANE: Wish = { height: 48, minHeight: 32 };
const OSCILLATOR_PANE: Wish = { height: 88, minHeight: 56 };
/** Room for the name, and for the word that there is no more. */
export const FOLDED_HEIGHT = 20;

/** An indicator's pane below the candles: open, folded to its name, or gone where even the names have no room. */
export type SubPaneState = 'open' | 'folded' | 'gone';

/**
 * The panes below the candles share half of the room at most, and leave the candles their least height. Where their
 * own least heights don't fit, the last ones are folded away: no height of their own.
 */
export function shareSubPaneHeights(room: number, wishes: readonly Wish[]): (number | null)[] {
  const half = Math.min(room / 2, room - LOW_CANDLES);
  const leastOf = (open: number) =>
    wishes.reduce((sum, { minHeight }, at) => sum + (at < open ? minHeight : FOLDED_HEIGHT), 0);
  let open = wishes.length;
  while (open > 0 && leastOf(open) > half) open--;
  // What is left over the least heights goes to the panes as far as they wish for it.
  const spare = Math.max(0, half - leastOf(open));
  const wished = wishes.slice(0, open).reduce((sum, { height, minHeight }) => sum + height - minHeight, 0);
  const share = wished > 0 ? Math.min(1, spare / wished) : 0;
  return wishes.map(({ height, minHeight }, at) =>
    at < open ? Math.floor(minHeight + (height - minHeight) * share) : null,
  );
}

/** Above the lines of a pane, in pixels, for the text that tells their values. */
const LEGEND_HEIGHT = 20;
const BELOW_LINES = 0.1;

/** An axis counts the room above its values as a share of theirs: in a low pane the legend asks for a larger one. */
export function keepLinesBelowLegend(chart: ChartImp, paneId: string, height: number): void {
  const share = (LEGEND_HEIGHT * (1 + BELOW_LINES)) / (height - LEGEND_HEIGHT);
  chart.overrideYAxis({ paneId, gap: { top: share * height, bottom: BELOW_LINES } });
}

/** `chosen` are the heights that the user has given to panes. */
export function fitSubPanes(
  chart: ChartImp,
  panes: readonly IndicatorPane[],
  chosen: Readonly<Record<string, number>>,
): SubPaneState[] {
  const total = chart.getSize()?.height ?? 0;
  if (total <= 0) return panes.map(() => 'open');
  const room = total - (chart.getSize(PaneIdConstants.X_AXIS)?.height ?? 0);
  const wishes = panes.map(({ id }) => {
    const { height, minHeight } = id === 'OI' ? LINE_PANE : OSCILLATOR_PANE;
    return { height: Math.max(chosen[id] ?? height, minHeight), minHeight };
  });
  const heights = shareSubPaneHeights(room, wishes);
  const foldedHeight = room - panes.length * FOLDED_HEIGHT < LOW_CANDLES ? 0 : FOLDED_HEIGHT;
  return panes.map(({ indicator }, at) => {
    const height = heights[at] ?? null;
    chart.setPaneOptions({
      id: indicator.paneId,
      ...(height === null
        ? { state: 'minimize', minHeight: foldedHeight }
        : { state: 'normal', height, minHeight: Math.min(height, wishes[at]!.minHeight) }),
    });
    if (height !== null) keepLinesBelowLegend(chart, indicator.paneId, height);
    return height !== null ? 'open' : foldedHeight > 0 ? 'folded' : 'gone';
  });
}
